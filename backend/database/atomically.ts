import type { DatabaseSync } from 'node:sqlite';

// IMMEDIATE takes the lock first, so that no other process writes between what the work reads and what it writes.
const OUTERMOST = { begin: 'BEGIN IMMEDIATE', keep: 'COMMIT', undo: 'ROLLBACK' };
const NESTED = { begin: 'SAVEPOINT work', keep: 'RELEASE work', undo: 'ROLLBACK TO work; RELEASE work' };

export function atomically<Result>(connection: DatabaseSync, work: () => Result): Result {
  const { begin, keep, undo } = connection.isTransaction ? NESTED : OUTERMOST;
  connection.exec(begin);
  try {
    const result = work();
    connection.exec(keep);
    return result;
  } catch (error) {
    // After a full disk SQLite has rolled back by itself.
    if (connection.isTransaction) connection.exec(undo);
    throw error;
  }
}
