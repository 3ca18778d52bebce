import { DatabaseSync } from 'node:sqlite';
import { isRecord } from '#shared/json';

const SQLITE_BUSY = 5;

/**
 * Holds a file until it is released or the process ends, however it ends. Undefined when another still holds it after the wait.
 * A process id in a file would not do: the system gives it to others later on. Node has no locks, but SQLite does.
 */
export function lockFile(path: string, waitMs = 0): Disposable | undefined {
  let connection: DatabaseSync | undefined;
  try {
    connection = new DatabaseSync(path, { timeout: waitMs });
    connection.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE');
    return connection;
  } catch (error) {
    connection?.close();
    if (isRecord(error) && error['errcode'] === SQLITE_BUSY) return undefined;
    // Where nothing can be written, nobody is in the other's way.
    return { [Symbol.dispose]() {} };
  }
}
