import { join } from 'node:path';
import { DatabaseSync, type StatementSync } from 'node:sqlite';
import { setTimeout } from 'node:timers/promises';
import { isRecord } from '#shared/json';
import { atomically } from './atomically.ts';
import { migrate } from './migrate.ts';
import { MIGRATIONS } from './migrations.ts';
import { Sql, type SqlValue } from './sql.ts';

export const DATABASE_FILE = 'records.sqlite';

/** How long to wait for another process: at the start it may be migrating, later it only writes a record. */
const START_WAIT_MS = 60_000;
const WRITE_WAIT_MS = 5000;
const SQLITE_BUSY = 5;

/**
 * Everything the users made, in one SQLite file that several processes may share. A write is on the disk when its
 * call returns. Statements are tagged templates, and a row comes without its NULL columns:
 * database.get<Sample>`SELECT name FROM samples WHERE publicId = ${id} AND ${ownedBy(caller)}`.
 */
export class Database {
  private readonly connection: DatabaseSync;
  /** Not Node's tag store: its statements keep the file open after `close`, with the newest writes still beside it. */
  private readonly statements = new Map<string, StatementSync>();

  private constructor(connection: DatabaseSync) {
    this.connection = connection;
  }

  static async open(dataDir: string): Promise<Database> {
    const connection = new DatabaseSync(join(dataDir, DATABASE_FILE), { timeout: START_WAIT_MS });
    try {
      await useWriteAheadLog(connection);
      connection.exec('PRAGMA synchronous = FULL');
      migrate(connection, MIGRATIONS);
      connection.exec(`PRAGMA busy_timeout = ${WRITE_WAIT_MS}`);
      return new Database(connection);
    } catch (error) {
      connection.close();
      throw error;
    }
  }

  all<Row>(texts: TemplateStringsArray, ...values: SqlValue[]): Row[];
  all(texts: TemplateStringsArray, ...values: SqlValue[]): unknown[] {
    const query = new Sql(texts, values);
    return this.prepared(query)
      .all(...query.values)
      .map((row) => Object.fromEntries(Object.entries(row).filter(([, value]) => value !== null)));
  }

  /** For a statement that finds one row at most. */
  get<Row>(texts: TemplateStringsArray, ...values: SqlValue[]): Row | undefined {
    return this.all<Row>(texts, ...values)[0];
  }

  /** For a statement that selects the JSON column `document`. */
  documents<Content>(texts: TemplateStringsArray, ...values: SqlValue[]): Content[] {
    return this.all<{ document: string }>(texts, ...values).map(({ document }) => JSON.parse(document));
  }

  run(texts: TemplateStringsArray, ...values: SqlValue[]): void {
    const change = new Sql(texts, values);
    this.prepared(change).run(...change.values);
  }

  /** Stores all of the writes or none. Whatever they depend on is read inside; the work must not wait for anything. */
  atomically<Result>(work: () => Result): Result {
    return atomically(this.connection, work);
  }

  close(): void {
    this.connection.close();
  }

  private prepared({ text }: Sql): StatementSync {
    const statement = this.statements.get(text) ?? this.connection.prepare(text);
    this.statements.set(text, statement);
    return statement;
  }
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
