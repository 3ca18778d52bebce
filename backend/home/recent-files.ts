/*
 * Keeps the recently opened files in a database table. Adding writes for the local owner, while
 * listing, removing and clearing touch only rows that `ownedBy` grants the caller. The column
 * `position` sets the order, with the newest highest.
 */
import { randomUUID } from 'node:crypto';
import type { RecentFileEntry } from '#shared/desktop-api';
import type { Database } from '../database/database.ts';
import { LOCAL_OWNER_ID, ownedBy } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';

const MAX_ENTRIES = 20;

/** Paths of this computer, and so the local user's, whoever opened them. */
export class RecentFiles {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  newestFirst(caller: Caller): RecentFileEntry[] {
    return this.database.all`
      SELECT id, kind, name, path, size, fileCount, lastOpened FROM recent_files
      WHERE ${ownedBy(caller)} ORDER BY position DESC`;
  }

  /** A path that is listed already moves to the top. */
  add({ kind, name, path, size, fileCount }: Omit<RecentFileEntry, 'id' | 'lastOpened'>): void {
    const now = new Date().toISOString();
    // Adding and trimming succeed or fail together, so a failure between them leaves no list that
    // is too long.
    this.database.atomically(() => {
      this.database.run`
        REPLACE INTO recent_files (id, ownerId, kind, name, path, size, fileCount, lastOpened)
        VALUES (${randomUUID()}, ${LOCAL_OWNER_ID}, ${kind}, ${name}, ${path}, ${size}, ${fileCount}, ${now})`;
      // LIMIT -1 sets no limit in SQLite, so the subquery skips the 20 newest and names the rest:
      // of 21 rows, one is deleted.
      this.database.run`
        DELETE FROM recent_files WHERE id IN (
          SELECT id FROM recent_files WHERE ownerId = ${LOCAL_OWNER_ID}
          ORDER BY position DESC LIMIT -1 OFFSET ${MAX_ENTRIES}
        )`;
    });
  }

  remove(caller: Caller, id: string): void {
    this.database.run`DELETE FROM recent_files WHERE id = ${id} AND ${ownedBy(caller)}`;
  }

  clear(caller: Caller): void {
    this.database.run`DELETE FROM recent_files WHERE ${ownedBy(caller)}`;
  }
}
