import type { DatabaseSync } from 'node:sqlite';
import { atomically } from './atomically.ts';

/** Counts the migrations that the database has seen. */
export function versionOf(connection: DatabaseSync): number {
  return Number(connection.prepare('PRAGMA user_version').get()?.['user_version']);
}

/** Applies the migrations that the database has not seen, all or none. */
export function migrate(connection: DatabaseSync, migrations: readonly string[]): void {
  // Checked once at the end instead, so that a migration can rebuild a table that others refer to.
  connection.exec('PRAGMA foreign_keys = OFF');
  atomically(connection, () => {
    // Read under the lock: a process that started at the same moment may just have done the work.
    const version = versionOf(connection);
    if (version > migrations.length) {
      throw new Error('Your data was saved by a newer version of Mirevo. Update Mirevo to open it.');
    }
    if (version === migrations.length) return;

    for (const migration of migrations.slice(version)) connection.exec(migration);
    const orphan = connection.prepare('PRAGMA foreign_key_check').get();
    if (orphan) {
      const table = String(orphan['table']);
      throw new Error(`Your data was left as it is: a record in "${table}" refers to one that is missing.`);
    }
    connection.exec(`PRAGMA user_version = ${migrations.length}`);
  });
  connection.exec('PRAGMA foreign_keys = ON');
}
