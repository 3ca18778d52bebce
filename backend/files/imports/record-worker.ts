/*
 * Defines the messages between the main thread and an import worker, and runs the main thread's
 * end of the exchange. A worker is first told which file to open and then given tasks. Answers
 * carry no task id: they are matched by order, so the thread has to answer in the order it was
 * asked. A thread that owes nothing at the end is kept for a while for the next reader.
 */
import { Worker } from 'node:worker_threads';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { Converted } from './record-format.ts';
import type { RecordRecipe } from './record-recipe.ts';

export interface WorkerSetup {
  file: SourceFile;
  recipe: RecordRecipe;
}

export type ConvertTask = { kind: 'piece'; start: number; end: number } | { kind: 'records'; records: Uint8Array };
export type WorkerTask = ConvertTask | { kind: 'index'; path: string };
export type WorkerMessage = WorkerTask | ({ kind: 'open' } & WorkerSetup);

/**
 * `progress` settles no task; the other kinds each settle the oldest one waiting. `fileFault`
 * tells which class of error to build again on this side.
 */
export type WorkerAnswer =
  | { kind: 'converted'; converted: Converted }
  | { kind: 'indexed' }
  | { kind: 'progress'; share: number }
  | { kind: 'failed'; message: string; fileFault: boolean };

const IDLE_MS = 5000;

/** Until a thread has started and its code is warm, it could have read a whole small file: the next one is ready for it. */
const idleThreads = new Map<Worker, NodeJS.Timeout>();

function takeThread(): Worker {
  // A `Map` keeps the order of insertion, so this is the thread that has been idle longest.
  const [idle] = idleThreads;
  if (!idle) return new Worker(new URL('./import-worker.ts', import.meta.url));
  const [thread, ending] = idle;
  // Otherwise the timer would terminate the thread in the middle of its new work.
  clearTimeout(ending);
  idleThreads.delete(thread);
  // Undoes the `unref` of its idle time, so that the process stays alive while the thread works.
  thread.ref();
  return withoutListeners(thread);
}

/** Node has some of its own, by which messages arrive. */
function withoutListeners(thread: Worker): Worker {
  for (const event of ['message', 'error', 'exit']) thread.removeAllListeners(event);
  return thread;
}

function leaveThread(thread: Worker): void {
  const forget = () => void idleThreads.delete(thread);
  const end = () => {
    forget();
    void thread.terminate();
  };
  // An `error` event without a listener would be thrown in the main thread. Unreferenced, neither
  // the thread nor its timer keeps the process from ending.
  withoutListeners(thread).on('error', forget).on('exit', forget).unref();
  idleThreads.set(thread, setTimeout(end, IDLE_MS).unref());
}

/** The main thread's end of one worker. The signal ends the worker and fails what it still owes. */
export class RecordWorker {
  readonly #worker: Worker;
  readonly #waiting: PromiseWithResolvers<WorkerAnswer>[] = [];
  readonly #signal: AbortSignal;
  /**
   * Kept in a field because removing the listener takes the same function that was added.
   * Terminating brings the `exit` event, which rejects what is waiting.
   */
  readonly #abort = () => void this.#worker.terminate();
  #onProgress: ((share: number) => void) | undefined;
  #ended: unknown;

  constructor(setup: WorkerSetup, signal: AbortSignal) {
    // A signal that has already fired would not call the listener added below.
    signal.throwIfAborted();
    this.#signal = signal;
    this.#worker = takeThread()
      .on('message', (answer: WorkerAnswer) => this.#receive(answer))
      .on('error', (error) => this.#end(error))
      .on('exit', () => this.#end(new Error('Reading the file was stopped.')));
    signal.addEventListener('abort', this.#abort);
    // Goes out before any task, and gives a reused thread its new file and recipe.
    this.#send({ kind: 'open', ...setup });
  }

  get tasksWaiting(): number {
    return this.#waiting.length;
  }

  async convert(task: ConvertTask): Promise<Converted> {
    const answer = await this.#ask(task);
    if (answer.kind !== 'converted') throw new Error('The worker answered another task.');
    return answer.converted;
  }

  async index(path: string, onProgress: (share: number) => void): Promise<void> {
    this.#onProgress = onProgress;
    await this.#ask({ kind: 'index', path });
  }

  async stop(): Promise<void> {
    this.#signal.removeEventListener('abort', this.#abort);
    // A thread that still owes an answer must not be reused: the late answer would be taken for
    // that of the next reader's first task.
    if (this.#ended || this.#signal.aborted || this.tasksWaiting > 0) await this.#worker.terminate();
    else leaveThread(this.#worker);
  }

  #send(message: WorkerMessage): void {
    this.#worker.postMessage(message);
  }

  #ask(task: WorkerTask): Promise<WorkerAnswer> {
    // A thread that has ended answers nothing, so the promise would stay pending for good.
    if (this.#ended) return Promise.reject(this.#ended);
    const answer = Promise.withResolvers<WorkerAnswer>();
    this.#waiting.push(answer);
    this.#send(task);
    return answer.promise;
  }

  #receive(answer: WorkerAnswer): void {
    if (answer.kind === 'progress') this.#onProgress?.(answer.share);
    else if (answer.kind !== 'failed') this.#waiting.shift()?.resolve(answer);
    else this.#waiting.shift()?.reject(answer.fileFault ? new FileFault(answer.message) : new Error(answer.message));
  }

  #end(reason: unknown): void {
    // The first reason stays: after an `error` comes an `exit`, whose general message would hide
    // the cause.
    this.#ended ??= reason;
    for (const answer of this.#waiting.splice(0)) answer.reject(this.#ended);
  }
}
