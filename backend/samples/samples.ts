import { hash } from 'node:crypto';
import { basename, dirname, resolve } from 'node:path';
import { MOST_NAMESAKES, type NamedSample } from '#shared/api/variants';
import type { AnalysisListItem } from '#shared/sample';
import type { Database } from '../database/database.ts';
import { isSharedWith, LOCAL_OWNER_ID, ofReadableSample, ownedBy, ownedWithin } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';
import { fileIdOf } from '../files/imports/file-identity.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { statusCode, type StatusCode } from './computational-status.ts';
import { placeBelow } from './file-places.ts';
import { holdsOneOf, IS_EMPTY } from './holdings.ts';
import type { LocalSample, SampleFile } from './local-sample.ts';
import { belongsTo, conditionOf, listItem, searchedOrder, type SampleSearch } from './sample-search.ts';

type SampleRow = Omit<LocalSample, 'sampleNames' | 'files'> & { sampleNames: string; files: string };

const COLUMNS = sql`publicId, name, path, createdDate, sampleNames, files`;

const readableBy = (caller: Caller) => ofReadableSample(caller, sql`samples.position`);

/** What is opened from this computer's disk is the local user's, whoever opens it. What is submitted is its sender's. */
export class Samples {
  private readonly database: Database;
  /** Where the copies lie. Records hold only their names, so that the data directory can move. */
  private readonly folder: string;

  constructor(database: Database, folder: string) {
    this.database = database;
    this.folder = folder;
  }

  /** By its number or by its public id, which never consists of digits alone. */
  find(caller: Caller, id: string | number): LocalSample | undefined {
    const named = /^\d+$/.test(String(id)) ? sql`position = ${Number(id)}` : sql`publicId = ${id}`;
    return this.select(sql`${named} AND ${readableBy(caller)}`)[0];
  }

  get(caller: Caller, id: string | number): LocalSample {
    return found(this.find(caller, id), 'The sample');
  }

  /**
   * Those of that name, in any case, or with that public id. The caller's own come first, then what each of their
   * organisations has: anybody can share a sample that is named as one of their patients. Removed ones only if alone.
   */
  named(caller: Caller, name: string): NamedSample[] {
    const organizations = JSON.stringify(caller.organizations.map(({ id }) => id));
    const samples = this.database.all<
      Omit<NamedSample, 'shared'> & { deletedDate?: string; owner?: string; place?: number }
    >`
      SELECT publicId, name, createdDate, deletedDate,
        (SELECT login FROM accounts WHERE id = samples.ownerId) AS owner,
        iif(${ownedWithin(caller, undefined)}, NULL,
          (SELECT min(key) FROM json_each(${organizations}) WHERE ${belongsTo(sql`value`)})) AS place
      FROM samples WHERE (name = ${name} COLLATE NOCASE OR publicId = ${name}) AND ${readableBy(caller)}
      ORDER BY deletedDate NOT NULL, place, position DESC LIMIT ${MOST_NAMESAKES}`;
    const kept = samples.filter(({ deletedDate }) => !deletedDate);
    return (kept.length ? kept : samples).map(({ publicId, name, createdDate, owner, place }) => ({
      publicId,
      name,
      createdDate,
      shared: place === undefined ? undefined : { owner, organization: caller.organizations[place]?.name },
    }));
  }

  /** Of those that the caller may open, by their numbers. */
  namesOf(caller: Caller, ids: string[]): Map<string, string> {
    const rows = this.database.all<{ id: string; name: string }>`
      SELECT CAST(position AS TEXT) AS id, name FROM samples
      WHERE position IN (SELECT CAST(value AS INTEGER) FROM json_each(${JSON.stringify([...new Set(ids)])}))
        AND ${readableBy(caller)}`;
    return new Map(rows.map(({ id, name }) => [id, name]));
  }

  /** The others of exactly that name. */
  namesakesOf(caller: Caller, { id, name }: LocalSample): { name: string; path: string }[] {
    return this.database.all`
      SELECT name, path FROM samples
      WHERE name = ${name} AND position <> ${id} AND deletedDate IS NULL AND ${readableBy(caller)}`;
  }

  /** All but the removed, newest first. */
  all(caller: Caller): LocalSample[] {
    return this.select(sql`deletedDate IS NULL AND ${readableBy(caller)}`);
  }

  /** The newest that holds the file: it may have been opened alone and with its folder. A family's only if no member's does. */
  holding(caller: Caller, fileId: string): LocalSample | undefined {
    const holders = this.select(sql`${holdsOneOf([fileId])} AND ${readableBy(caller)}`);
    const isMembers = ({ files }: LocalSample) => files.find(({ id }) => id === fileId)?.place?.includes('/');
    return bestOf(holders.filter((one) => !isMembers(one))) ?? bestOf(holders);
  }

  /** One page of the samples that the caller may read. Their status comes from the open files. */
  list(caller: Caller, { page = 1, pageSize = 20, ...search }: Partial<SampleSearch> = {}, open: FileImport[] = []) {
    const status = statusCode(caller, open);
    const order = sql`ORDER BY ${searchedOrder(search)}`;
    // Searched once, for both the page and the count. Read backwards, the rows are all but sorted already.
    const { size = 0, ids } =
      this.database.get<{ size: number; ids: string }>`
      WITH matching AS MATERIALIZED (
        SELECT position, createdDate FROM samples WHERE ${conditionOf(search, status)} AND ${readableBy(caller)}
        ORDER BY position DESC)
      SELECT (SELECT count(*) FROM matching) AS size, json_group_array(position) AS ids
      FROM (SELECT position FROM matching ${order} LIMIT ${pageSize} OFFSET ${(page - 1) * pageSize})` ?? {};
    const analysis = this.database.documents<AnalysisListItem & { status?: StatusCode }>`
      SELECT ${listItem(status)} AS document FROM samples
      WHERE position IN (SELECT value FROM json_each(${ids})) ${order}`;
    return { analysis, size, page };
  }

  statusOf(caller: Caller, { id }: LocalSample, open: FileImport[]): StatusCode | undefined {
    const row = this.database.get<{ status?: StatusCode }>`
      SELECT ${statusCode(caller, open)} AS status FROM samples WHERE position = ${id}`;
    return found(row, 'The sample').status;
  }

  /** Those that have no file, and none on its way. */
  emptyOnes(ids: number[]): number[] {
    const rows = this.database.all<{ id: number }>`
      SELECT position AS id FROM samples
      WHERE position IN (SELECT value FROM json_each(${JSON.stringify(ids)})) AND ${IS_EMPTY}`;
    return rows.map(({ id }) => id);
  }

  findFile(caller: Caller, fileId: string): SampleFile | undefined {
    const isShared = sql`EXISTS (SELECT 1 FROM sample_holdings CROSS JOIN samples ON position = sampleId
      WHERE fileId = ${fileId} AND samples.ownerId = sample_files.ownerId
        AND ${isSharedWith(caller, sql`samples.position`)})`;
    return this.selectFile(sql`id = ${fileId} AND (${ownedBy(caller)} OR ${isShared})`);
  }

  registerFile(name: string, file: SampleFile): LocalSample {
    return this.register(publicIdOf(name, file.id), name, file.path, [file]);
  }

  /** The files of other people that were opened from the same place. */
  othersAt({ path, sampleNames }: SampleFile): string[] {
    return this.select(sql`ownerId = ${LOCAL_OWNER_ID} AND path = ${path}`)
      .flatMap(({ files }) => files)
      .filter((one) => one.path === path && one.sampleNames.length > 0)
      .filter((one) => !one.sampleNames.some((name) => sampleNames.includes(name)))
      .map(({ id }) => id);
  }

  /** A folder stays the same sample while people come or go, but not once one has taken another's place. */
  folderAt(path: string, files: SampleFile[]): LocalSample | undefined {
    const names = namesIn(files);
    const within = (some: string[], all: string[]) => some.every((person) => all.includes(person));
    // Several patients' files may have lain there, one after the other, and all under one name.
    const isOthers = ({ files: held }: LocalSample) =>
      files.some((file) => held.some((other) => other.id !== file.id && isAtOnePlace(file, other)));
    const fit = ({ files: held }: LocalSample) => files.filter((file) => held.some(({ id }) => id === file.id)).length;
    const earlier = this.select(sql`ownerId = ${LOCAL_OWNER_ID} AND path = ${path}`)
      .filter((one) => !isOthers(one))
      .sort((a, b) => fit(b) - fit(a));
    return (
      earlier.find(({ sampleNames }) => within(names, sampleNames)) ??
      earlier.find(({ sampleNames }) => within(sampleNames, names))
    );
  }

  registerFolder(name: string, path: string, files: SampleFile[], isNewPatient = false): LocalSample {
    return this.database.atomically(() => {
      const same = isNewPatient ? undefined : this.folderAt(path, files);
      const identity = [path, namesIn(files)];
      const publicId = publicIdOf(name, JSON.stringify(identity));
      const isTaken = this.select(sql`publicId = ${publicId}`).length > 0;
      const ownId = () => publicIdOf(name, JSON.stringify([...identity, ...files.map(({ id }) => id)]));
      return this.register(same?.publicId ?? (isTaken ? ownId() : publicId), name, path, files);
    });
  }

  private register(publicId: string, fileName: string, path: string, opened: SampleFile[]): LocalSample {
    return this.database.atomically(() => {
      const [known] = this.select(sql`publicId = ${publicId}`);
      const name = known?.name ?? this.freeName(fileName, path);
      const sent = known?.files.filter(({ place }) => place) ?? [];
      const files = [...opened, ...sent];
      const createdDate = known?.createdDate ?? new Date().toISOString();
      const sampleNames = namesIn(known ? [known, ...files] : files);
      const experimentType = opened.some(({ fileType }) => fileType === 'VCF') ? 'VCF' : 'OTHER';
      const stored = this.database.get<{ id: number }>`
        INSERT INTO samples (ownerId, ${COLUMNS}, experimentType)
        VALUES (${LOCAL_OWNER_ID}, ${publicId}, ${name}, ${path}, ${createdDate}, ${JSON.stringify(sampleNames)},
          ${this.listOf(files)}, ${experimentType})
        ON CONFLICT (publicId) DO UPDATE SET sampleNames = excluded.sampleNames, files = excluded.files,
          experimentType = iif(experimentType = 'OTHER', excluded.experimentType, experimentType)
        RETURNING position AS id`;
      for (const file of opened) this.storeFile(LOCAL_OWNER_ID, file);
      // A name that the user has given it since stays.
      return { name, ...known, id: Number(stored?.id), publicId, path, createdDate, sampleNames, files };
    });
  }

  /** Neither name nor path would tell apart two patients whose files have lain at one place. */
  private freeName(name: string, path: string): string {
    const taken = new Set(this.select(sql`ownerId = ${LOCAL_OWNER_ID} AND path = ${path}`).map((one) => one.name));
    let free = name;
    for (let number = 2; taken.has(free); number++) free = `${name}_${number}`;
    return free;
  }

  /** Call it in a transaction that also enters the sample's facts. */
  create(ownerId: number, publicId: string, name: string, files: SampleFile[] = []): LocalSample {
    this.database.run`
      INSERT INTO samples (ownerId, ${COLUMNS})
      VALUES (${ownerId}, ${publicId}, ${name}, '', ${new Date().toISOString()}, ${JSON.stringify(namesIn(files))},
        ${this.listOf(files)})`;
    return found(this.select(sql`publicId = ${publicId}`)[0], 'The sample');
  }

  /** The sample's new file belongs to the sample's owner, whoever sends it. */
  addFile(sample: { id: number }, file: SampleFile): void {
    this.enterFile(sample, file);
    this.storeFile(this.ownerOf(sample), file);
  }

  /** From now on the sample also lists what the member gets. */
  follow(sample: { id: number }, member: { id: number }, folder: string): void {
    this.database.run`
      INSERT INTO sample_links (memberId, sampleId, folder) VALUES (${member.id}, ${sample.id}, ${folder})`;
  }

  /** Also in the samples that link this one, unless it is no longer shared with their owners. */
  private enterFile({ id }: { id: number }, file: SampleFile): void {
    const [sample] = this.select(sql`position = ${id}`);
    const { files, ...row } = found(sample, 'The sample');
    this.database.run`
      UPDATE samples SET files = ${this.listOf([...files, file])}, sampleNames = ${JSON.stringify(namesIn([row, file]))}
      WHERE position = ${id}`;
    const links = this.database.all<{ id: number; folder: string }>`
      SELECT sampleId AS id, folder FROM sample_links JOIN samples ON position = sampleId
      WHERE memberId = ${id} AND (ownerId = ${this.ownerOf({ id })} OR ownerId IN (
        SELECT accountId FROM memberships JOIN sample_shares USING (organizationId) WHERE sample_shares.sampleId = ${id}))`;
    for (const { folder, ...link } of links) this.enterFile(link, { ...file, place: placeBelow(folder, row, file) });
  }

  /** The file stays known, since notebooks refer to it. */
  removeFile({ id }: LocalSample, fileId: string): void {
    this.database.run`
      UPDATE samples SET files =
        (SELECT json_group_array(json(value) ORDER BY key) FROM json_each(files) WHERE value ->> 'id' <> ${fileId})
      WHERE position = ${id}`;
  }

  /** Whoever owns them: only for what has already been checked. */
  allHolding(fileId: string): LocalSample[] {
    return this.select(holdsOneOf([fileId]));
  }

  ownerOf({ id }: { id: number }): number {
    return found(
      this.database.get<{ ownerId: number }>`SELECT ownerId FROM samples WHERE position = ${id}`,
      'The sample',
    ).ownerId;
  }

  /** Newest first. */
  private select(condition: Sql): LocalSample[] {
    const rows = this.database.all<SampleRow>`
      SELECT position AS id, deletedDate, ${COLUMNS} FROM samples WHERE ${condition} ORDER BY position DESC`;
    return rows.map((row) => ({
      ...row,
      sampleNames: JSON.parse(row.sampleNames),
      files: JSON.parse(row.files).map((file: SampleFile) => this.located(file)),
    }));
  }

  private selectFile(condition: Sql): SampleFile | undefined {
    const [file] = this.database.documents<SampleFile>`SELECT document FROM sample_files WHERE ${condition}`;
    return file && this.located(file);
  }

  private storeFile(ownerId: number, file: SampleFile): void {
    const document = JSON.stringify(this.recorded(file));
    this.database.run`
      INSERT INTO sample_files (id, ownerId, document) VALUES (${file.id}, ${ownerId}, ${document})
      ON CONFLICT (id) DO UPDATE SET document = excluded.document`;
  }

  private listOf(files: SampleFile[]): string {
    return JSON.stringify(files.map((file) => this.recorded(file)));
  }

  private located(file: SampleFile): SampleFile {
    return { ...file, path: resolve(this.folder, file.path) };
  }

  private recorded(file: SampleFile): SampleFile {
    return dirname(file.path) === this.folder ? { ...file, path: basename(file.path) } : file;
  }
}

/** A removed sample answers only where no other does. */
function bestOf(samples: LocalSample[]): LocalSample | undefined {
  return samples.find(({ deletedDate }) => !deletedDate) ?? samples[0];
}

/** Only another patient's file has another id there. */
const isAtOnePlace = (one: SampleFile, other: SampleFile) =>
  one.path === other.path && fileIdOf(one.path, one.sampleNames) === fileIdOf(other.path, other.sampleNames);

function namesIn(holders: { sampleNames: string[] }[]): string[] {
  return [...new Set(holders.flatMap(({ sampleNames }) => sampleNames))];
}

/** The page makes a tab's title from what stands between "local-" and the eight digits. */
function publicIdOf(name: string, identity: string): string {
  const safeName = name
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .replace(/[^\w.-]+/g, '_');
  return `local-${safeName}-${hash('sha256', identity).slice(0, 8)}`;
}
