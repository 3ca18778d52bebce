import type { HttpError } from '../http/http-error.ts';

/**
 * Work on data from outside, which may be made to take for ever. A reader does it: a process apart from the service, which
 * is ended when a job takes too much time or memory. Nobody but its sender notices.
 *
 * To add one: declare it beside the code that does the work, name it in `reader-worker.ts`, and call `Readers.run`. What
 * goes in and comes out is plain data, and little of it, as the service has to take it apart: paths rather than contents.
 * A thrown `HttpError` arrives as one.
 */
export interface ReaderJob<Input, Result> {
  /** No other job has it. */
  name: string;
  /** For the sender, when the reader had to be ended. */
  tooMuch: string;
  run(input: Input): Promise<Result>;
}

export interface ReaderTask<Input> {
  job: string;
  input: Input;
  computingMs: number;
}

export type ReaderOutcome<Result> =
  | { kind: 'done'; result: Result }
  | { kind: 'refused'; status: HttpError['status']; message: string; extra: HttpError['extra'] }
  | { kind: 'failed'; error: unknown };

export type ReaderAnswer<Result> = ReaderOutcome<Result> & {
  /** It holds so much memory that an honest job could seem too much for it. */
  isSpent: boolean;
};
