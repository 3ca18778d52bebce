import { renameSync, statfsSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';
import { setTimeout } from 'node:timers/promises';
import { isRecord } from '#shared/json';
import { errorMessage } from '#shared/error-message';
import { HttpError, MEGABYTE } from '../http/http-error.ts';
import { atomically } from './atomically.ts';
import { refuseLostDatabase } from './lost-database.ts';
import { migrate, versionOf } from './migrate.ts';
import { MIGRATIONS } from './migrations.ts';
import { Sql, type SqlValue } from './sql.ts';

export const DATABASE_FILE = 'records.sqlite';

/** How long to wait for another process: at the start it may be migrating, later it only writes a record. */
const START_WAIT_MS = 60_000;
const WRITE_WAIT_MS = 5000;
const SQLITE_BUSY = 5;
const SQLITE_IOERR = 10;
const SQLITE_FULL = 13;
const CANNOT_BE_READ = {
  8: 'it is read-only',
  11: 'it is damaged',
  14: 'it cannot be opened',
  26: 'it is no database',
};

/**
 * Everything the users made, in one SQLite file that several processes may share. A write is on the disk when its
 * call returns. Statements are tagged templates, and a row comes without its NULL columns:
 * database.get<Sample>`SELECT name FROM samples WHERE publicId = ${id} AND ${ownedBy(caller)}`.
 */
export class Database {
  private readonly connection: DatabaseSync;
  private readonly path: string;
  /** Of the files that are open: another service may have begun a new log by now. */
  private readonly inode: bigint | undefined;
  private readonly logs: [path: string, inode: bigint | undefined][];
  private isGone = false;
  /** Not Node's tag store: its statements keep the file open after `close`, with the newest writes still beside it. */
  private readonly statements = new Map<string, StatementSync>();

  private constructor(connection: DatabaseSync, path: string) {
    this.connection = connection;
    this.path = path;
    this.inode = inodeAt(path);
    this.logs = [`${path}-wal`, `${path}-shm`].map((log) => [log, inodeAt(log)]);
  }

  static async open(dataDir: string): Promise<Database> {
    const path = join(dataDir, DATABASE_FILE);
    refuseLostDatabase(dataDir, path);
    const connection = openFile(path);
    try {
      await useWriteAheadLog(connection);
      connection.exec('PRAGMA synchronous = FULL');
      migrate(connection, MIGRATIONS);
      connection.exec(`PRAGMA busy_timeout = ${WRITE_WAIT_MS}`);
      return new Database(connection, path);
    } catch (error) {
      connection.close();
      throw explained(error, path);
    }
  }

  all<Row>(texts: TemplateStringsArray, ...values: SqlValue[]): Row[];
  all(texts: TemplateStringsArray, ...values: SqlValue[]): unknown[] {
    return this.execute(new Sql(texts, values), (statement, bound) => statement.all(...bound)).map((row) =>
      Object.fromEntries(Object.entries(row).filter(([, value]) => value !== null)),
    );
  }

  /** For a statement that finds one row at most. */
  get<Row>(texts: TemplateStringsArray, ...values: SqlValue[]): Row | undefined {
    return this.all<Row>(texts, ...values)[0];
  }

  /** For a statement that selects the JSON column `document`. */
  documents<Content>(texts: TemplateStringsArray, ...values: SqlValue[]): Content[] {
    return this.all<{ document: string }>(texts, ...values).map(({ document }) => JSON.parse(document));
  }

  /** How much such a statement would read, which takes no time. */
  bytes(texts: TemplateStringsArray, ...values: SqlValue[]): number {
    const selected = new Sql(texts, values);
    return this.get<{ size: number }>`SELECT total(octet_length(document)) AS size FROM (${selected})`?.size ?? 0;
  }

  run(texts: TemplateStringsArray, ...values: SqlValue[]): void {
    this.execute(new Sql(texts, values), (statement, bound) => statement.run(...bound));
  }

  /** Stores all of the writes or none. Whatever they depend on is read inside; the work must not wait for anything. */
  atomically<Result>(work: () => Result): Result {
    this.checkPlace();
    return atomically(this.connection, work);
  }

  close(): void {
    this.noticeMove();
    this.connection.close();
  }

  /** A sync program replaces a file by renaming another one over it. What is written after that is lost. */
  private checkPlace(): void {
    if (this.connection.isTransaction) return;
    this.refuseIfOutdated();
    this.noticeMove();
    if (!this.isGone) return;
    throw new HttpError(
      503,
      'The database was moved or replaced, and nothing is saved any more. Close Mirevo and start it again.',
    );
  }

  /** Desktop and portal share the data, and one of them may be updated while the other runs: it knows only the old rules. */
  private refuseIfOutdated(): void {
    if (versionOf(this.connection) > MIGRATIONS.length) throw new HttpError(503, 'Mirevo was updated. Start it again.');
  }

  private noticeMove(): void {
    if (this.isGone || inodeAt(this.path) === this.inode) return;
    this.isGone = true;
    try {
      // The newest writes are in the log alone, and the old file may be put back.
      this.connection.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    } catch (error) {
      console.error(`The log of the replaced database could not be emptied: ${errorMessage(error)}`);
    }
    // It would be laid over the new file at the next start.
    for (const [log, inode] of this.logs) {
      if (inode !== undefined && inodeAt(log) === inode) renameSync(log, `${log}-of-replaced-${this.inode}`);
    }
  }

  private execute<Result>(
    { text, values }: Sql,
    work: (statement: StatementSync, values: SQLInputValue[]) => Result,
  ): Result {
    if (!/^\s*SELECT/i.test(text)) this.checkPlace();
    try {
      const statement = this.statements.get(text) ?? this.connection.prepare(text);
      this.statements.set(text, statement);
      return work(statement, values);
    } catch (error) {
      this.refuseIfOutdated();
      throw error;
    }
  }
}

/** Those of network shares are too long for a number, which would take neighbours for one file. */
function inodeAt(path: string): bigint | undefined {
  return statSync(path, { throwIfNoEntry: false, bigint: true })?.ino;
}

function openFile(path: string): DatabaseSync {
  try {
    return new DatabaseSync(path, { timeout: START_WAIT_MS });
  } catch (error) {
    throw explained(error, path);
  }
}

function isFull(folder: string): boolean {
  const { bavail, bsize } = statfsSync(folder);
  return bavail * bsize < MEGABYTE;
}

function explained(error: unknown, path: string): unknown {
  const code = isRecord(error) ? Number(error['errcode']) & 0xff : 0;
  // Where even the index of its log finds no room, SQLite calls that an error of the disk.
  if (code === SQLITE_FULL || (code === SQLITE_IOERR && isFull(dirname(path)))) {
    return new Error(
      `The disk that holds "${path}" is full. Nothing was changed. Make room there, and start Mirevo again.`,
      { cause: error },
    );
  }
  const reason = Object.entries(CANNOT_BE_READ).find(([known]) => Number(known) === code)?.[1];
  if (!reason) return error;
  return new Error(
    `The database "${path}" cannot be used: ${reason} (${errorMessage(error)}). Nothing was changed. Put a backup in its place, or mend the access to it, and start Mirevo again.`,
    { cause: error },
  );
}

/** When two processes switch a new file at once, SQLite refuses one of them without waiting. */
async function useWriteAheadLog(connection: DatabaseSync): Promise<void> {
  const deadline = Date.now() + START_WAIT_MS;
  for (;;) {
    try {
      return connection.exec('PRAGMA journal_mode = WAL');
    } catch (error) {
      if (!isRecord(error) || error['errcode'] !== SQLITE_BUSY || Date.now() > deadline) throw error;
      await setTimeout(10);
    }
  }
}
