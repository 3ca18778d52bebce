import { randomBytes } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import type { Caller } from '../../http/caller.ts';
import { found, HttpError } from '../../http/http-error.ts';
import type { Readers, Sender } from '../../reader/readers.ts';
import type { Table } from '../../tables/table.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import { readFirst } from '../compression/read-content.ts';
import { inspectFile, type SourceFile } from '../compression/source-file.ts';
import type { AnnotatedFiles } from './annotated-files.ts';
import {
  claimCacheRoot,
  claimCacheFolder,
  findCounts,
  removeAllCaches,
  removeCachesOf,
  removeLeftOvers,
  type CacheRoot,
} from './cache-folder.ts';
import type { FileFormat, OpenedFile } from './file-format.ts';
import type { FileGenomes } from './file-genomes.ts';
import { fileJobs, type RunFileJob } from './file-jobs.ts';
import { fileIdIn } from './file-identity.ts';
import { cacheDamageText, FileImport } from './file-import.ts';
import { type FilePatients, isSettled, type Whose } from './file-patients.ts';
import type { TierBytes } from './import-status.ts';
import { Turns } from './turns.ts';

/** A file that is loaded within this time is never seen half loaded. */
const SMALL_FILE_WAIT_MS = 1000;
const SMALL_FILE_ROWS = 200_000;

/** A browser closes its tabs without a word, and a variant's page searches every table that is open. */
const UNUSED_MS = 24 * 60 * 60_000;
const UNUSED_CHECK_MS = UNUSED_MS / 24;

/** The name is what the user calls the file. */
export interface NamedPath {
  path: string;
  name: string;
}

export interface ImportsSetup {
  readers: Readers;
  engine: TableEngine;
  cacheDir: string;
  tierBytes: TierBytes;
  /** Asked in turn. */
  formats: readonly FileFormat[];
  /** A file of the caller's that was opened or listed before, also in an earlier run. */
  findFile: (caller: Caller, fileId: string) => NamedPath | undefined;
  genomes: FileGenomes;
  annotated: AnnotatedFiles;
  patients: FilePatients;
}

export interface IdentifiedFile extends Whose {
  opened: OpenedFile;
}

/**
 * The open files. Each opening gives a handle, and an import ends with its last one. A file's id is a handle too, taken
 * by whoever first asks with it: that is how the files of a folder are opened.
 */
export class Imports {
  readonly patients: FilePatients;
  readonly #setup: ImportsSetup;
  readonly #root: string;
  readonly #releaseRoot: CacheRoot['release'];
  readonly #live = new Map<string, FileImport>();
  /** The file id of each handle. */
  readonly #handles = new Map<string, string>();
  /** The handles and file ids whose import was ended under their tabs, and what those are told. */
  readonly #revoked = new Map<string, { fileId: string; reason: string }>();
  /** What the files were like whose tables were closed, for want of use, under their handles. */
  readonly #resting = new Map<string, SourceFile>();
  readonly #unusedCheck = setInterval(() => void this.#closeUnused(), UNUSED_CHECK_MS).unref();
  /** Each file starts and ends in turn: its cache must be detached before it is attached again or deleted. */
  readonly #turns = new Turns();

  private constructor(setup: ImportsSetup, { path, release }: CacheRoot) {
    this.patients = setup.patients;
    this.#setup = setup;
    this.#root = path;
    this.#releaseRoot = release;
  }

  static async start(setup: ImportsSetup): Promise<Imports> {
    const imports = new Imports(setup, await claimCacheRoot(setup.cacheDir));
    setup.annotated.keepNew(await removeLeftOvers(imports.#root));
    setup.engine.onLoss = () =>
      void imports.#turns.alone(() =>
        imports.#revokeAll('A fault has stopped all tables. Close this tab and open the file again.'),
      );
    return imports;
  }

  jobsOf(sender: Sender): RunFileJob {
    return fileJobs(this.#setup.readers, sender);
  }

  /** Starts nothing. Undefined for a file of none of the formats. */
  async identify(sender: Sender, path: string, name?: string): Promise<IdentifiedFile | undefined> {
    const file = await inspectFile(path, name);
    const start = await readFirst(file);
    for (const format of this.#setup.formats) {
      const opened = await format(file, start, this.jobsOf(sender));
      if (!opened) continue;
      const { sampleNames, calls } = opened;
      const whose = this.patients.whose({ ...file, sampleNames, calls });
      // Under this id an open table may still have the rows of another file.
      if (isSettled(whose)) this.#setup.genomes.settle(whose.fileId, opened);
      return { ...whose, opened };
    }
    return undefined;
  }

  /** Gives a new handle, once the first rows can be queried. */
  async open(identified: IdentifiedFile): Promise<string> {
    const importId = `${identified.fileId}-${randomBytes(6).toString('hex')}`;
    await waitIfSmall(await this.#turns.of(identified.fileId, () => this.#hold(importId, identified)));
    return importId;
  }

  /** By a handle or a file id; the latter starts the import when it is not running. */
  async get(caller: Caller, importId: string): Promise<FileImport> {
    const known = found(this.#fileOf(caller, importId), 'The import');
    const running = this.#running(importId);
    if (running) return running;
    const started = await this.#turns.of(fileIdOfHandle(importId), async () => {
      const meanwhile = this.#running(importId);
      if (meanwhile) return meanwhile;
      const fileId = fileIdOfHandle(importId);
      if (fileId !== importId && !this.#handles.has(importId)) throw new HttpError(404, 'The import was not found.');
      const identified = await this.#identifyAgain(caller, fileId, known);
      const before = this.#resting.get(fileId);
      if (before && isChanged(before, identified.opened.file)) {
        this.#revoke(fileId, changedText(before));
        this.#running(importId);
      }
      return this.#hold(importId, identified);
    });
    await waitIfSmall(started);
    return started;
  }

  /** As `get`, for a tab that follows the import: a file id is then held until it is released. */
  async follow(caller: Caller, importId: string): Promise<FileImport> {
    const followed = await this.get(caller, importId);
    if (this.#live.get(importId) === followed) this.#handles.set(importId, importId);
    return followed;
  }

  /** Keeps the file open while the work lasts, whatever its tabs do, and no longer. */
  async withFile(caller: Caller, fileId: string, work: (file: FileImport) => Promise<void>): Promise<void> {
    const known = found(this.#fileOf(caller, fileId), 'The import');
    const importId = await this.open(await this.#identifyAgain(caller, fileId, known));
    try {
      await work(await this.get(caller, importId));
    } finally {
      // Also when the caller has lost the right to the file meanwhile.
      await this.#turns.of(fileId, () => this.#letGo(importId));
    }
  }

  /** The format's counts, if the file as it is now was ever read whole. Starts nothing. */
  async cachedCounts(caller: Caller, fileId: string): Promise<ReadonlyMap<string, number> | undefined> {
    const known = this.#fileOf(caller, fileId);
    return known && findCounts(this.#root, fileId, known.path);
  }

  async table(caller: Caller, databaseId: string): Promise<Table> {
    return (await this.get(caller, found(fileIdIn(databaseId), 'The table'))).table(databaseId);
  }

  isReadable(caller: Caller, fileId: string): boolean {
    return this.#fileOf(caller, fileId) !== undefined;
  }

  /** Those that are open now. */
  readableBy(caller: Caller): FileImport[] {
    return [...this.#live.values()].filter(({ fileId }) => this.isReadable(caller, fileId));
  }

  release(caller: Caller, importId: string): Promise<void> {
    return this.#turns.of(fileIdOfHandle(importId), async () => {
      if (this.#fileOf(caller, importId)) await this.#letGo(importId);
    });
  }

  /** Ends the file's import and deletes what was cached of it. The file itself stays. Whose it is has been checked. */
  discard(fileId: string, name: string): Promise<void> {
    return this.#discard(fileId, `The table of "${name}" was removed. Close this tab and open the file again.`);
  }

  clearCache(): Promise<{ deletedFiles: number; deletedBytes: number }> {
    return this.#turns.alone(async () => {
      await this.#revokeAll('The cache was cleared. Close this tab and open the file again.');
      return removeAllCaches(this.#root);
    });
  }

  stop(): Promise<void> {
    clearInterval(this.#unusedCheck);
    return this.#turns.alone(async () => {
      await this.#endAll();
      await removeLeftOvers(this.#root);
      await this.#releaseRoot();
    });
  }

  /** Undefined for an import of somebody else's file. */
  #fileOf(caller: Caller, importId: string): NamedPath | undefined {
    return this.#setup.findFile(caller, fileIdOfHandle(importId));
  }

  async #identifyAgain(sender: Sender, fileId: string, { path, name }: NamedPath): Promise<IdentifiedFile> {
    const identified = await this.identify(sender, path, name);
    if (!identified) throw new HttpError(400, `"${name}" is not a VCF, BCF, BED, BigBed or Parquet file.`);
    if (identified.fileId !== fileId || identified.standing === 'unclear') {
      throw new HttpError(409, `"${name}" has been replaced by another file. Open it again.`);
    }
    if (isSettled(identified)) return identified;
    const { file, sampleNames, calls } = identified.opened;
    this.patients.settle({ ...file, sampleNames, calls });
    return this.#identifyAgain(sender, fileId, { path, name });
  }

  #running(importId: string): FileImport | undefined {
    const revoked = this.#revoked.get(importId);
    if (revoked) throw new HttpError(410, revoked.reason);
    const running = this.#live.get(this.#handles.get(importId) ?? importId);
    if (running) running.askedAt = Date.now();
    return running;
  }

  /** The next request opens the table again, from its cache. */
  async #closeUnused(): Promise<void> {
    for (const [fileId, { opened }] of this.#live) {
      await this.#turns.of(fileId, async () => {
        const live = this.#live.get(fileId);
        if (!live || live.holdsRegions || live.askedAt > Date.now() - UNUSED_MS) return;
        await this.#end(fileId);
        this.#resting.set(fileId, opened.file);
      });
    }
  }

  async #hold(importId: string, { fileId, opened }: IdentifiedFile): Promise<FileImport> {
    const { engine, tierBytes, genomes, annotated } = this.#setup;
    const known = this.#live.get(fileId)?.opened.file ?? this.#resting.get(fileId);
    if (known && isChanged(known, opened.file)) {
      // An open tab's row numbers mean other variants in the new file: the page replaces a tab that is told so.
      this.#revoke(fileId, changedText(known));
      await this.#end(fileId);
    }
    this.#resting.delete(fileId);

    const start = async () => {
      const folder = await claimCacheFolder(this.#root, fileId, opened);
      return FileImport.start(engine, fileId, opened, folder, tierBytes, genomes, annotated);
    };
    const held = this.#live.get(fileId) ?? (await start());
    held.onCacheDamaged = () => void this.#discard(fileId, cacheDamageText(opened.file.name));
    this.#live.set(fileId, held);
    this.#handles.set(importId, fileId);
    this.#revoked.delete(fileId);
    return held;
  }

  async #letGo(importId: string): Promise<void> {
    this.#revoked.delete(this.#revoked.get(importId)?.fileId ?? importId);
    this.#revoked.delete(importId);
    const fileId = this.#handles.get(importId);
    this.#handles.delete(importId);
    if (fileId && !this.#handles.values().some((other) => other === fileId)) await this.#end(fileId);
  }

  #revoke(fileId: string, reason: string): void {
    for (const [importId, held] of this.#handles) {
      if (held !== fileId) continue;
      this.#handles.delete(importId);
      this.#revoked.set(importId, { fileId, reason });
    }
    this.#revoked.set(fileId, { fileId, reason });
  }

  async #revokeAll(reason: string): Promise<void> {
    for (const fileId of [...this.#live.keys(), ...this.#resting.keys()]) this.#revoke(fileId, reason);
    await this.#endAll();
  }

  #discard(fileId: string, reason: string): Promise<void> {
    return this.#turns.of(fileId, async () => {
      if (this.#live.has(fileId) || this.#resting.has(fileId)) this.#revoke(fileId, reason);
      await this.#end(fileId);
      await removeCachesOf(this.#root, fileId);
    });
  }

  async #end(fileId: string): Promise<void> {
    const ending = this.#live.get(fileId);
    this.#live.delete(fileId);
    this.#resting.delete(fileId);
    await ending?.end();
  }

  async #endAll(): Promise<void> {
    this.#handles.clear();
    this.#resting.clear();
    await Promise.all([...this.#live.keys()].map((fileId) => this.#end(fileId)));
  }
}

const isChanged = (before: SourceFile, now: SourceFile) =>
  before.size !== now.size || before.modifiedMs !== now.modifiedMs;

const changedText = ({ name }: SourceFile) => `"${name}" has changed on disk. Close this tab and open the file again.`;

function fileIdOfHandle(importId: string): string {
  return importId.replace(/-[\da-f]{12}$/, '');
}

async function waitIfSmall(started: FileImport): Promise<void> {
  if (started.estimatedRows > SMALL_FILE_ROWS) return;
  await Promise.race([started.idle(), setTimeout(SMALL_FILE_WAIT_MS, undefined, { ref: false })]);
}
