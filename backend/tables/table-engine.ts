import { rm } from 'node:fs/promises';
import { totalmem } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import {
  BIGINT,
  BOOLEAN,
  DOUBLE,
  DuckDBInstance,
  type DuckDBConnection,
  type DuckDBPendingResult,
  type DuckDBResult,
  type DuckDBType,
  VARCHAR,
} from '@duckdb/node-api';
import bindings from '@duckdb/node-bindings';
import { errorMessage } from '#shared/error-message';
import type { CellValue } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';
import { makeScratchFolder } from '../scratch-folder.ts';
import { throwIfOutOfMemory } from './out-of-memory.ts';
import { allRows, portionsOf } from './portions.ts';
import type { Portions, QueryEngine } from './query-engine.ts';
import { quoteText, type BoundSql, type BoundValue } from './sql.ts';

/** Beyond this the engine works through its scratch directory, and the machine stays usable. */
const MAX_MEMORY_BYTES = 2 * 1024 ** 3;

const SPILL = 'spill';

const POLL_MS = 2;

/** The answer to every statement once a fault has ended the whole engine. Of a single file it says that otherwise. */
export const ENGINE_ENDED = 'has been invalidated because of a previous fatal error';

/**
 * The one DuckDB instance of the process: a database file that is opened twice is corrupted without a word. The first
 * statement opens it.
 */
export class TableEngine implements QueryEngine {
  #opening: Promise<DuckDBInstance> | undefined;
  #isStopped = false;
  readonly #scratchDir: string;
  readonly #busy = new Map<DuckDBConnection, Promise<unknown>>();
  #names = 0;
  /** How often every table was lost. */
  losses = 0;
  /** Told when every table and attached database is gone, because the instance had to be opened anew. */
  onLoss: () => void = () => {};

  private constructor(scratchDir: string) {
    this.#scratchDir = scratchDir;
  }

  /** The directory is the engine's own. */
  static async start(scratchDir: string): Promise<TableEngine> {
    makeScratchFolder(scratchDir);
    return new TableEngine(scratchDir);
  }

  /** A name for a table or database that is never given out again. */
  newName(prefix: string): string {
    return `${prefix}_${++this.#names}`;
  }

  newScratchPath(): string {
    makeScratchFolder(this.#scratchDir);
    return join(this.#scratchDir, this.newName('file'));
  }

  /** Lends a connection of its own; the signal interrupts what runs on it. */
  async withConnection<Result>(
    work: (connection: DuckDBConnection) => Promise<Result>,
    signal?: AbortSignal,
  ): Promise<Result> {
    // What finds no room in memory goes there, and the engine takes that folder for granted once it has used it.
    makeScratchFolder(join(this.#scratchDir, SPILL));
    const instance = await this.#open();
    const connection = await instance.connect();
    const interrupt = () => connection.interrupt();
    signal?.addEventListener('abort', interrupt);
    try {
      signal?.throwIfAborted();
      const running = work(connection);
      this.#busy.set(connection, running);
      return await running;
    } catch (error) {
      signal?.throwIfAborted();
      if (error instanceof HttpError) throw error;
      await this.#replaceIfEnded(instance);
      throwIfOutOfMemory(error);
      // The further lines quote the statement or the patient's data, and this text goes on to the screen and the log.
      throw new Error(errorMessage(error).split('\n')[0]);
    } finally {
      signal?.removeEventListener('abort', interrupt);
      this.#busy.delete(connection);
      connection.closeSync();
    }
  }

  /** The rows of one statement, as values that JSON can carry. */
  query(statement: BoundSql | string, signal?: AbortSignal): Promise<CellValue[][]> {
    const { text, values } = typeof statement === 'string' ? { text: statement, values: [] } : statement;
    return this.withConnection(async (connection) => {
      const result = await (values.length > 0
        ? connection.run(text, [...values], values.map(typeOf))
        : connection.run(text));
      return allRows(portionsOf(await result.fetchAllChunks()));
    }, signal);
  }

  stream(
    { text, values }: BoundSql,
    consume: (portions: Portions) => Promise<void>,
    signal?: AbortSignal,
  ): Promise<void> {
    return this.withConnection(async (connection) => {
      const result = await connection.stream(text, [...values], values.map(typeOf));
      await consume(portionsOf(result)).finally(() => result.closeSync());
    }, signal);
  }

  /** For reading. Returns the database's name. */
  attach(path: string): Promise<string> {
    return this.#attach(path, 'READ_ONLY');
  }

  /** The file is written without a log: it counts only once it has been checkpointed and detached. */
  attachNew(path: string, rowGroupRows: number): Promise<string> {
    return this.#attach(path, `ROW_GROUP_SIZE ${rowGroupRows}, RECOVERY_MODE no_wal_writes`);
  }

  async detach(name: string): Promise<void> {
    await this.query(`DETACH DATABASE IF EXISTS ${name}`);
  }

  async stop(): Promise<void> {
    this.#isStopped = true;
    for (const connection of this.#busy.keys()) connection.interrupt();
    await Promise.allSettled(this.#busy.values());
    (await this.#opening?.catch(() => undefined))?.closeSync();
    await rm(this.#scratchDir, { recursive: true, force: true });
  }

  async #open(): Promise<DuckDBInstance> {
    if (this.#isStopped) throw new HttpError(503, 'Mirevo is being closed.');
    const opening = (this.#opening ??= newInstance(this.#scratchDir));
    try {
      return await opening;
    } catch (error) {
      // The next statement tries again.
      if (this.#opening === opening) this.#opening = undefined;
      throw error;
    }
  }

  /** Asked after any error: what an error says does not tell whether it has ended the engine. */
  async #replaceIfEnded(instance: DuckDBInstance): Promise<void> {
    const opened = this.#opening;
    if (this.#isStopped || (await opened) !== instance) return;
    const fault = await faultOf(instance);
    if (!fault || this.#opening !== opened) return;
    console.error(`The table engine has failed, and is opened anew: ${fault}`);
    this.#opening = undefined;
    this.losses++;
    this.onLoss();
  }

  async #attach(path: string, options: string): Promise<string> {
    const name = this.newName('database');
    await this.query(`ATTACH ${quoteText(path)} AS ${name} (${options})`);
    return name;
  }
}

function newInstance(scratchDir: string): Promise<DuckDBInstance> {
  return DuckDBInstance.create(':memory:', {
    autoinstall_known_extensions: 'false',
    autoload_known_extensions: 'false',
    // A thread of its own for every core, even a single one: `resultOf` does none of the work.
    external_threads: '0',
    memory_limit: `${Math.min(Math.ceil(totalmem() / 4), MAX_MEMORY_BYTES)}B`,
    temp_directory: join(scratchDir, SPILL),
  });
}

/** What has ended it. Undefined while it answers. */
async function faultOf(instance: DuckDBInstance): Promise<string | undefined> {
  const connection = await instance.connect();
  try {
    await connection.run('SELECT 1');
    return undefined;
  } catch (error) {
    const message = errorMessage(error);
    return message.includes(ENGINE_ENDED) ? /Original error: "?(.*?)"?$/m.exec(message)?.[1] || message : undefined;
  } finally {
    connection.closeSync();
  }
}

/**
 * Of a statement that the engine's threads are working on. `getResult` alone keeps a core spinning until they are done,
 * and only the bindings can ask whether they are.
 */
export async function resultOf(pending: DuckDBPendingResult): Promise<DuckDBResult> {
  const { RESULT_NOT_READY, NO_TASKS_AVAILABLE } = bindings.PendingState;
  const state = () => bindings.pending_execute_check_state(pending['pending_result']);
  while ([RESULT_NOT_READY, NO_TASKS_AVAILABLE].includes(state())) await setTimeout(POLL_MS);
  return pending.getResult();
}

function typeOf(value: BoundValue): DuckDBType {
  if (typeof value === 'string') return VARCHAR;
  if (typeof value === 'boolean') return BOOLEAN;
  return typeof value === 'bigint' ? BIGINT : DOUBLE;
}
