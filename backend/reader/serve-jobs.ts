// The reader's own end of `Readers`.
import { Worker } from 'node:worker_threads';
import { isRecord } from '#shared/json';
import { HttpError, MEGABYTE } from '../http/http-error.ts';
import type { ReaderAnswer, ReaderJob, ReaderOutcome, ReaderTask } from './reader-job.ts';

/**
 * Measured on the whole process after each job, however the job went. Above it the answer carries
 * `isSpent`, and `Readers` kills this process instead of keeping it for another job.
 */
const SPENT_BYTES = 512 * MEGABYTE;

export function serveJobs(jobs: readonly ReaderJob<never, unknown>[]): void {
  // It runs on a thread of its own, so a job that keeps this one busy doesn't hold up the guard as
  // well.
  const guard = new Worker(new URL('./guard-worker.ts', import.meta.url));

  async function perform({ job: name, input }: ReaderTask<never>): Promise<ReaderOutcome<unknown>> {
    const job = jobs.find((one) => one.name === name);
    if (!job) throw new Error(`reader-worker.ts does not name the job "${name}".`);
    try {
      return { kind: 'done', result: await job.run(input) };
    } catch (error) {
      if (isTooMuch(error)) return { kind: 'refused', status: 422, message: job.tooMuch, extra: {} };
      if (!(error instanceof HttpError)) return { kind: 'failed', error };
      // The channel to the parent copies data but not a class of our own, so the error travels as
      // plain fields, and `Readers` makes a new `HttpError` of them.
      const { status, message, extra } = error;
      return { kind: 'refused', status, message, extra };
    }
  }

  process
    .on('message', async (task: ReaderTask<never>) => {
      guard.postMessage(task.computingMs);
      const outcome = await perform(task);
      guard.postMessage(undefined);
      const answer: ReaderAnswer<unknown> = { ...outcome, isSpent: process.memoryUsage.rss() > SPENT_BYTES };
      process.send?.(answer);
    })
    .on('disconnect', () => process.kill(process.pid, 'SIGKILL'));
}

/** A text, list or buffer that is longer than any can be. */
function isTooMuch(error: unknown): boolean {
  return error instanceof RangeError || (isRecord(error) && error['code'] === 'ERR_STRING_TOO_LONG');
}
