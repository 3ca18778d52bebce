// A version of a database is the folder hub/OWNER/NAME/VERSION of the data directory, with its record and its rows.
// Whoever puts one there has published it, so the folders are read afresh for each request.
import { existsSync } from 'node:fs';
import { readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import * as v from 'valibot';
import { hubDescription, hubOwner, hubPart } from '#shared/api/hub';
import { AnnotationKeyType, UploadedFileState } from '#shared/enumerations';
import { errorMessage } from '#shared/error-message';
import { parseJson } from '#shared/json';
import { HttpError } from '../http/http-error.ts';
import { parseInput } from '../http/parse-input.ts';

const RECORD_FILE = 'database.json';
const ROWS_FILE = 'data.parquet';

const storedRecord = v.object({
  ...hubDescription.entries,
  publiclyAvailable: v.optional(v.boolean(), false),
  status: v.optional(v.enum(UploadedFileState), 'ACTIVE'),
  type: v.exactOptional(v.enum(AnnotationKeyType)),
  createdDate: v.exactOptional(v.string()),
});

export type StoredRecord = v.InferOutput<typeof storedRecord>;

export interface HubVersion {
  owner: string;
  name: string;
  version: string;
  record: StoredRecord;
  /** Why its record cannot be used. Then `record` is made up, and must never be saved. */
  fault?: string;
}

export class DatabaseFolders {
  readonly #root: string;

  constructor(root: string) {
    this.#root = root;
  }

  rowsPath(version: Omit<HubVersion, 'record'>): string {
    return join(this.#folderOf(version), ROWS_FILE);
  }

  /** Active ones first, and of each kind the newest first. */
  async versionsOf(owner: string, name: string): Promise<HubVersion[]> {
    const names = await this.#foldersIn(hubPart, owner, name);
    const versions = await Promise.all(names.map((version) => this.#read({ owner, name, version })));
    const isActive = ({ record }: HubVersion) => Number(record.status === 'ACTIVE');
    return versions
      .flatMap((version) => version ?? [])
      .sort((a, b) => isActive(b) - isActive(a) || newerFirst.compare(b.version, a.version));
  }

  /** One list of versions for each database. */
  async databasesOf(owner: string): Promise<HubVersion[][]> {
    const names = await this.#foldersIn(hubPart, owner);
    return Promise.all(names.sort(newerFirst.compare).map((name) => this.versionsOf(owner, name)));
  }

  async owners(): Promise<string[]> {
    return (await this.#foldersIn(hubOwner)).sort(newerFirst.compare);
  }

  async save(version: HubVersion, changes: Partial<StoredRecord>): Promise<void> {
    if (version.fault) throw new HttpError(409, `${version.fault} Mend the file first.`);
    const path = join(this.#folderOf(version), RECORD_FILE);
    // What its publisher wrote beside the known fields stays.
    const written = { ...Object(parseJson(await readFile(path, 'utf8'))), ...changes };
    // A record that is cut short would hide the whole database.
    await writeFile(`${path}.new`, JSON.stringify(written, null, 2));
    await rename(`${path}.new`, path);
  }

  async removeRows(version: HubVersion): Promise<void> {
    await rm(this.rowsPath(version), { force: true });
  }

  async #read(id: Omit<HubVersion, 'record'>): Promise<HubVersion | undefined> {
    const text = await readFile(join(this.#folderOf(id), RECORD_FILE), 'utf8').catch(() => undefined);
    if (text === undefined) return undefined;
    try {
      const stored = parseJson(text);
      if (stored === undefined) throw new Error('It is not valid JSON.');
      const record = parseInput(storedRecord, stored);
      if (record.status === 'ACTIVE' && !existsSync(this.rowsPath(id))) record.status = 'INVALID';
      return { ...id, record };
    } catch (error) {
      const fault = `The file ${RECORD_FILE} of this database cannot be used: ${errorMessage(error)}`;
      return { ...id, fault, record: { status: 'INVALID', publiclyAvailable: false, descriptionText: fault } };
    }
  }

  #folderOf({ owner, name, version }: Omit<HubVersion, 'record'>): string {
    return join(this.#root, owner, name, version);
  }

  /** Other names are no part of an id: they are left alone. */
  async #foldersIn(rule: typeof hubPart, ...path: string[]): Promise<string[]> {
    const entries = await readdir(join(this.#root, ...path), { withFileTypes: true }).catch(() => []);
    return entries.filter((entry) => !entry.isFile() && v.is(rule, entry.name)).map(({ name }) => name);
  }
}

/** "10" comes after "9", in versions as in names. */
const newerFirst = new Intl.Collator('en', { numeric: true });
