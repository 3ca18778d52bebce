import { fork, type ChildProcess } from 'node:child_process';
import { inTurn } from '#shared/in-turn';
import type { CellValue } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';
import { allRows } from './portions.ts';
import type { Portions, QueryEngine } from './query-engine.ts';
import type { BoundSql } from './sql.ts';
import { ENGINE_ENDED } from './table-engine.ts';

export type ApartTask =
  | { kind: 'run'; id: number; statement: BoundSql }
  /** The last portion has been used: the next one, please. */
  | { kind: 'next'; id: number }
  | { kind: 'cancel'; id: number };

export type ApartAnswer =
  | { kind: 'rows'; id: number; rows: CellValue[][] }
  | { kind: 'end'; id: number }
  | { kind: 'failed'; id: number; message: string; status?: number };

class EngineEnded extends Error {
  constructor() {
    super('reading it ended the engine');
  }
}

/**
 * An engine in a process of its own, for files that others have written: a damaged one can end the engine that reads it,
 * or the whole process. It starts with the first statement, and anew after such an end.
 */
export class EngineApart implements QueryEngine {
  readonly #scratchDir: string;
  readonly #oneByOne = inTurn();
  #running: EngineProcess | undefined;
  #alone: EngineProcess | undefined;
  #count = 0;
  #isStopped = false;

  constructor(scratchDir: string) {
    this.#scratchDir = scratchDir;
  }

  newName(prefix: string): string {
    return `${prefix}_${++this.#count}`;
  }

  async query(statement: BoundSql | string, signal?: AbortSignal): Promise<CellValue[][]> {
    const bound = typeof statement === 'string' ? { text: statement, values: [] } : statement;
    const read = (engine: EngineProcess) => allRows(this.#portions(engine, bound, signal));
    try {
      return await read(this.#shared());
    } catch (error) {
      if (!(error instanceof EngineEnded)) throw error;
    }
    // Another statement's file may have been the one, and may be again: this one gets a process to itself.
    return this.#oneByOne(async () => {
      signal?.throwIfAborted();
      this.#alone = this.#start(`${this.#scratchDir}-alone`);
      return read(this.#alone).finally(() => this.#alone?.end());
    });
  }

  async stream(
    statement: BoundSql,
    consume: (portions: Portions) => Promise<void>,
    signal?: AbortSignal,
  ): Promise<void> {
    try {
      await consume(this.#portions(this.#shared(), statement, signal));
    } catch (error) {
      if (!(error instanceof EngineEnded)) throw error;
      throw new HttpError(503, 'Reading was broken off, by damage in this file or in another one. Try again.');
    }
  }

  stop(): void {
    // What was running asks again, and would start a process that nobody ends.
    this.#isStopped = true;
    this.#running?.end();
    this.#alone?.end();
  }

  #start(scratchDir: string): EngineProcess {
    if (this.#isStopped) throw new HttpError(503, 'Mirevo is being closed.');
    return new EngineProcess(scratchDir);
  }

  #shared(): EngineProcess {
    if (!this.#running?.isUsable) this.#running = this.#start(this.#scratchDir);
    return this.#running;
  }

  async *#portions(engine: EngineProcess, statement: BoundSql, signal?: AbortSignal): AsyncGenerator<CellValue[][]> {
    const id = ++this.#count;
    let isDone = false;
    try {
      let answer = await engine.ask(
        { kind: 'run', id, statement: { text: statement.text, values: statement.values } },
        signal,
      );
      while (answer.kind === 'rows') {
        yield answer.rows;
        answer = await engine.ask({ kind: 'next', id }, signal);
      }
      isDone = true;
    } finally {
      if (!isDone) engine.send({ kind: 'cancel', id });
    }
  }
}

class EngineProcess {
  readonly #process: ChildProcess;
  /** Each task has one question open at most. */
  readonly #waiting = new Map<number, PromiseWithResolvers<ApartAnswer>>();
  isUsable = true;

  constructor(scratchDir: string) {
    this.#process = fork(new URL('./engine-apart-worker.ts', import.meta.url), [scratchDir], {
      serialization: 'advanced',
    })
      .on('message', (answer: ApartAnswer) => this.#receive(answer))
      .on('error', () => this.#end())
      .on('exit', () => this.#end());
  }

  async ask(task: ApartTask, signal?: AbortSignal): Promise<ApartAnswer> {
    signal?.throwIfAborted();
    const answer = Promise.withResolvers<ApartAnswer>();
    const abort = () => answer.reject(signal?.reason);
    signal?.addEventListener('abort', abort);
    this.#waiting.set(task.id, answer);
    this.send(task);
    try {
      return await answer.promise;
    } finally {
      this.#waiting.delete(task.id);
      signal?.removeEventListener('abort', abort);
    }
  }

  send(task: ApartTask): void {
    // What it can no longer take is answered by its end.
    if (this.#process.connected) this.#process.send(task, () => {});
    else this.#end();
  }

  end(): void {
    this.#process.kill('SIGKILL');
  }

  #receive(answer: ApartAnswer): void {
    const asked = this.#waiting.get(answer.id);
    if (answer.kind !== 'failed') return asked?.resolve(answer);
    asked?.reject(failureOf(answer));
  }

  #end(): void {
    this.isUsable = false;
    for (const answer of this.#waiting.values()) answer.reject(new EngineEnded());
  }
}

function failureOf({ message, status }: ApartAnswer & { kind: 'failed' }): Error {
  // The engine says so of every statement after the one that was at fault, until it is opened anew.
  if (message.includes(ENGINE_ENDED)) return new EngineEnded();
  return status === undefined ? new Error(message) : new HttpError(status, message);
}
