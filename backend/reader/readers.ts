import { fork, type ChildProcess } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { HttpError } from '../http/http-error.ts';
import type { ReaderAnswer, ReaderJob, ReaderTask } from './reader-job.ts';

const MOST_READERS = Math.min(4, Math.ceil(availableParallelism() / 2));

/** Started and warm, for any service of this program: a new one takes longer than most jobs. */
const idleReaders: ChildProcess[] = [];

/** An account. Those who are not signed in count as one. */
export type Sender = { id: number } | undefined;

interface WaitingJob {
  senderId: number | undefined;
  begin: () => Promise<void>;
}

/** Runs each `ReaderJob` in a reader. Each account has one at most, so that nobody's jobs keep the others waiting. */
export class Readers {
  readonly #program: URL;
  readonly #computingMs: number;
  readonly #waiting: WaitingJob[] = [];
  /** By the account whose job it does. */
  readonly #busy = new Map<number | undefined, ChildProcess | undefined>();
  #isStopped = false;

  /** The program calls `serveJobs`. */
  constructor(program: URL, computingMs: number) {
    this.#program = program;
    this.#computingMs = computingMs;
  }

  run<Input, Result>(job: ReaderJob<Input, Result>, input: Input, sender: Sender): Promise<Result> {
    const outcome = Promise.withResolvers<Result>();
    const begin = () => this.#perform(job, input, sender?.id).then(outcome.resolve, outcome.reject);
    this.#waiting.push({ senderId: sender?.id, begin });
    this.#beginNext();
    return outcome.promise;
  }

  stop(): void {
    this.#isStopped = true;
    for (const reader of this.#busy.values()) reader?.kill('SIGKILL');
  }

  #beginNext(): void {
    while (this.#busy.size < MOST_READERS) {
      const next = this.#waiting.findIndex(({ senderId }) => !this.#busy.has(senderId));
      const [job] = next < 0 ? [] : this.#waiting.splice(next, 1);
      if (!job) return;
      this.#busy.set(job.senderId, undefined);
      void job.begin().finally(() => {
        this.#busy.delete(job.senderId);
        // Whoever has had a reader goes behind the others.
        const hadOne = ({ senderId }: WaitingJob) => Number(senderId === job.senderId);
        this.#waiting.sort((a, b) => hadOne(a) - hadOne(b));
        this.#beginNext();
      });
    }
  }

  async #perform<Input, Result>(
    job: ReaderJob<Input, Result>,
    input: Input,
    senderId: number | undefined,
  ): Promise<Result> {
    if (this.#isStopped) throw new HttpError(503, 'Mirevo is being closed.');
    const reader = takeReader() ?? newReader(this.#program);
    this.#busy.set(senderId, reader);
    const answer = await ask<Input, Result>(reader, { job: job.name, input, computingMs: this.#computingMs });
    // From here on it may work for another service, which goes on when this one stops.
    this.#busy.set(senderId, undefined);
    if (!answer && this.#isStopped) throw new HttpError(503, 'Mirevo is being closed.');
    if (answer && !answer.isSpent) leaveReader(reader);
    else {
      reader.kill('SIGKILL');
      if (!this.#isStopped) warmUpReader(this.#program);
    }
    switch (answer?.kind) {
      case 'done':
        return answer.result;
      case 'refused':
        throw new HttpError(answer.status, answer.message, answer.extra);
      case 'failed':
        throw answer.error;
      case undefined:
        // Our guard ends a reader otherwise. The system takes one when memory runs out, whatever the file is like.
        if (reader.signalCode === 'SIGKILL') throw new HttpError(503, 'The service is short of memory. Try again.');
        throw new HttpError(422, job.tooMuch);
    }
  }
}

/** Has a reader ready for the next job. */
export function warmUpReader(program: URL): void {
  if (!idleReaders.some(({ connected }) => connected)) leaveReader(newReader(program));
}

function newReader(program: URL): ChildProcess {
  // Whoever waits for its answer listens too.
  return fork(program, { serialization: 'advanced' }).on('error', () => {});
}

function takeReader(): ChildProcess | undefined {
  let reader: ChildProcess | undefined;
  do reader = idleReaders.pop();
  while (reader && !reader.connected);
  reader?.ref();
  reader?.channel?.ref();
  return reader;
}

/** It doesn't keep the program from ending, and ends with it. */
function leaveReader(reader: ChildProcess): void {
  reader.unref();
  reader.channel?.unref();
  idleReaders.push(reader);
}

/** Undefined when the reader has ended. */
async function ask<Input, Result>(
  reader: ChildProcess,
  task: ReaderTask<Input>,
): Promise<ReaderAnswer<Result> | undefined> {
  const answer = Promise.withResolvers<ReaderAnswer<Result> | undefined>();
  const end = () => answer.resolve(undefined);
  /** It could not even be started, or be asked. */
  const fail = (error: Error) => answer.resolve({ kind: 'failed', error, isSpent: true });
  reader.on('message', answer.resolve).on('exit', end).on('error', fail);
  reader.send(task, (error) => error && fail(error));
  try {
    return await answer.promise;
  } finally {
    reader.off('message', answer.resolve).off('exit', end).off('error', fail);
  }
}
