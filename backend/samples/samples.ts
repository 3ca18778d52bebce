import { hash } from 'node:crypto';
import type { FileType } from '#shared/enumerations';
import type { AnalysisListItem } from '#shared/sample';
import type { Database } from '../database/database.ts';
import { isSharedWith, LOCAL_OWNER_ID, ofReadableSample, ownedBy } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { statusCode, type StatusCode } from './computational-status.ts';
import { holdsOneOf } from './holdings.ts';
import { conditionOf, listItem, type SampleSearch } from './sample-search.ts';

export interface SampleFile {
  /** Fixed for one path and one patient: notebook variants are stored under it. */
  id: string;
  path: string;
  fileType: FileType;
  /** A table's database id, or the address of any other file's content. */
  location: string;
  /** Only for a file that opens as a table. */
  statusUrl?: string;
  /** Whom the file's own header names. */
  sampleNames: string[];
}

/** One opened file, or one opened folder. */
export interface LocalSample {
  /** Never given to another sample, since no sample's row is ever deleted. */
  id: number;
  publicId: string;
  name: string;
  path: string;
  createdDate: string;
  /** Of one that is removed. */
  deletedDate?: string;
  /** Everybody whom its files have ever named. */
  sampleNames: string[];
  files: SampleFile[];
}

type SampleRow = Omit<LocalSample, 'sampleNames' | 'files'> & { sampleNames: string; files: string };

const COLUMNS = sql`publicId, name, path, createdDate, sampleNames, files`;

const readableBy = (caller: Caller) => ofReadableSample(caller, sql`samples.position`);

/** What is opened from this computer's disk is the local user's, whoever opens it. */
export class Samples {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  /** By its number or by its public id, which never consists of digits alone. */
  find(caller: Caller, id: string | number): LocalSample | undefined {
    const named = /^\d+$/.test(String(id)) ? sql`position = ${Number(id)}` : sql`publicId = ${id}`;
    return this.select(sql`${named} AND ${readableBy(caller)}`)[0];
  }

  get(caller: Caller, id: string | number): LocalSample {
    return found(this.find(caller, id), 'The sample');
  }

  /** The newest of that name, in any case, or the one with that public id. */
  named(caller: Caller, name: string): LocalSample | undefined {
    return bestOf(this.select(sql`(name = ${name} COLLATE NOCASE OR publicId = ${name}) AND ${readableBy(caller)}`));
  }

  /** All but the removed, newest first. */
  all(caller: Caller): LocalSample[] {
    return this.select(sql`deletedDate IS NULL AND ${readableBy(caller)}`);
  }

  /** The newest that holds the file: one file may have been opened alone, and with its folder. */
  holding(caller: Caller, fileId: string): LocalSample | undefined {
    return bestOf(this.select(sql`${holdsOneOf([fileId])} AND ${readableBy(caller)}`));
  }

  /** One page of the samples that the caller may read, newest first. Their status comes from the open files. */
  list(caller: Caller, { page = 1, pageSize = 20, ...search }: Partial<SampleSearch> = {}, open: FileImport[] = []) {
    const status = statusCode(open);
    const newestFirst = sql`ORDER BY createdDate DESC, position DESC`;
    // Searched once, for both the page and the count. Read backwards, the rows are all but sorted already.
    const { size = 0, ids } =
      this.database.get<{ size: number; ids: string }>`
      WITH matching AS MATERIALIZED (
        SELECT position, createdDate FROM samples WHERE ${conditionOf(search, status)} AND ${readableBy(caller)}
        ORDER BY position DESC)
      SELECT (SELECT count(*) FROM matching) AS size, json_group_array(position) AS ids
      FROM (SELECT position FROM matching ${newestFirst} LIMIT ${pageSize} OFFSET ${(page - 1) * pageSize})` ?? {};
    const analysis = this.database.documents<AnalysisListItem & { status: StatusCode }>`
      SELECT ${listItem(status)} AS document FROM samples
      WHERE position IN (SELECT value FROM json_each(${ids})) ${newestFirst}`;
    return { analysis, size, page };
  }

  statusOf({ id }: LocalSample, open: FileImport[]): StatusCode {
    const row = this.database.get<{ status: StatusCode }>`
      SELECT ${statusCode(open)} AS status FROM samples WHERE position = ${id}`;
    return found(row, 'The sample').status;
  }

  findFile(caller: Caller, fileId: string): SampleFile | undefined {
    const isShared = sql`EXISTS (SELECT 1 FROM sample_holdings CROSS JOIN samples ON position = sampleId
      WHERE fileId = ${fileId} AND samples.ownerId = sample_files.ownerId
        AND ${isSharedWith(caller, sql`samples.position`)})`;
    return this.database.documents<SampleFile>`
      SELECT document FROM sample_files WHERE id = ${fileId} AND (${ownedBy(caller)} OR ${isShared})`[0];
  }

  /** Whoever owns it: only for an address that the service has signed. */
  findSignedFile(fileId: string): SampleFile | undefined {
    return this.database.documents<SampleFile>`SELECT document FROM sample_files WHERE id = ${fileId}`[0];
  }

  registerFile(name: string, file: SampleFile): LocalSample {
    return this.register(publicIdOf(name, file.id), name, file.path, [file]);
  }

  /** A folder stays the same sample while people come or go, but not once one has taken another's place. */
  registerFolder(name: string, path: string, files: SampleFile[]): LocalSample {
    const names = namesIn(files);
    const within = (some: string[], all: string[]) => some.every((person) => all.includes(person));
    return this.database.atomically(() => {
      const earlier = this.select(sql`ownerId = ${LOCAL_OWNER_ID} AND path = ${path}`);
      const same =
        earlier.find(({ sampleNames }) => within(names, sampleNames)) ??
        earlier.find(({ sampleNames }) => within(sampleNames, names));
      return this.register(same?.publicId ?? publicIdOf(name, JSON.stringify([path, names])), name, path, files);
    });
  }

  private register(publicId: string, name: string, path: string, files: SampleFile[]): LocalSample {
    return this.database.atomically(() => {
      const [known] = this.select(sql`publicId = ${publicId}`);
      const createdDate = known?.createdDate ?? new Date().toISOString();
      const sampleNames = namesIn(known ? [known, ...files] : files);
      const experimentType = files.some(({ fileType }) => fileType === 'VCF') ? 'VCF' : 'OTHER';
      const stored = this.database.get<{ id: number }>`
        INSERT INTO samples (ownerId, ${COLUMNS}, experimentType)
        VALUES (${LOCAL_OWNER_ID}, ${publicId}, ${name}, ${path}, ${createdDate}, ${JSON.stringify(sampleNames)},
          ${JSON.stringify(files)}, ${experimentType})
        ON CONFLICT (publicId) DO UPDATE SET sampleNames = excluded.sampleNames, files = excluded.files,
          experimentType = iif(experimentType = 'OTHER', excluded.experimentType, experimentType)
        RETURNING position AS id`;
      for (const file of files) {
        this.database.run`
          INSERT INTO sample_files (id, ownerId, document) VALUES (${file.id}, ${LOCAL_OWNER_ID}, ${JSON.stringify(file)})
          ON CONFLICT (id) DO UPDATE SET document = excluded.document`;
      }
      // A name that the user has given it since stays.
      return { name, ...known, id: Number(stored?.id), publicId, path, createdDate, sampleNames, files };
    });
  }

  /** Newest first. */
  private select(condition: Sql): LocalSample[] {
    const rows = this.database.all<SampleRow>`
      SELECT position AS id, deletedDate, ${COLUMNS} FROM samples WHERE ${condition} ORDER BY position DESC`;
    return rows.map((row) => ({ ...row, sampleNames: JSON.parse(row.sampleNames), files: JSON.parse(row.files) }));
  }
}

/** A removed sample answers only where no other does. */
function bestOf(samples: LocalSample[]): LocalSample | undefined {
  return samples.find(({ deletedDate }) => !deletedDate) ?? samples[0];
}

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
