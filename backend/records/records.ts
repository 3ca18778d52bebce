import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';

/** Records of one kind, in the order in which they were first stored. */
export interface Collection<Item> {
  get(id: string): Item | undefined;
  /** All of them, or those stored under one parent. */
  list(parent?: string): Item[];
  put(id: string, item: Item, parent?: string): void;
  delete(id: string): void;
  clear(): void;
}

/** Everything the user made, in one SQLite file. A write is on the disk when its call returns. */
export class Records {
  private readonly database: DatabaseSync;

  constructor(dataDir: string) {
    this.database = new DatabaseSync(join(dataDir, 'records.sqlite'), { timeout: 5000 });
    this.database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = FULL;
      CREATE TABLE IF NOT EXISTS records (
        position INTEGER PRIMARY KEY, kind TEXT NOT NULL, id TEXT NOT NULL, parent TEXT, body TEXT NOT NULL,
        UNIQUE (kind, id)
      );
      CREATE INDEX IF NOT EXISTS records_by_parent ON records (kind, parent);
    `);
  }

  collection<Item>(kind: string): Collection<Item> {
    const read = (condition: string, ...values: string[]): Item[] =>
      this.database
        .prepare(`SELECT body FROM records WHERE kind = ? AND ${condition} ORDER BY position`)
        .all(kind, ...values)
        .map((row) => JSON.parse(String(row['body'])));
    const write = (sql: string, ...values: (string | null)[]) => void this.database.prepare(sql).run(kind, ...values);

    return {
      get: (id) => read('id = ?', id)[0],
      list: (parent) => (parent === undefined ? read('true') : read('parent = ?', parent)),
      put: (id, item, parent) =>
        write(
          `INSERT INTO records (kind, id, parent, body) VALUES (?, ?, ?, ?)
           ON CONFLICT (kind, id) DO UPDATE SET parent = excluded.parent, body = excluded.body`,
          id,
          parent ?? null,
          JSON.stringify(item),
        ),
      delete: (id) => write('DELETE FROM records WHERE kind = ? AND id = ?', id),
      clear: () => write('DELETE FROM records WHERE kind = ?'),
    };
  }

  /** Stores all of the writes or none. The work must not wait for anything. */
  atomically<Result>(work: () => Result): Result {
    this.database.exec('SAVEPOINT work');
    try {
      const result = work();
      this.database.exec('RELEASE work');
      return result;
    } catch (error) {
      // After a full disk SQLite has rolled back by itself.
      if (this.database.isTransaction) this.database.exec('ROLLBACK TO work; RELEASE work');
      throw error;
    }
  }

  close(): void {
    this.database.close();
  }
}
