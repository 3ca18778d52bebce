import { MEGABYTE, HttpError } from '../../http/http-error.ts';
import type { ReaderJob } from '../../reader/reader-job.ts';
import type { Readers, Sender } from '../../reader/readers.ts';
import { FileFault, isDamage, type SourceFile } from '../compression/source-file.ts';

/** Has a reader work on a user's file. What the reader refuses is a fault of the file. */
export type RunFileJob = <Input, Result>(job: ReaderJob<Input, Result>, input: Input) => Promise<Result>;

export const TOO_MUCH = 'Reading this file takes too much time or memory. It may be damaged.';

export function fileJobs(readers: Readers, sender: Sender): RunFileJob {
  return (job, input) =>
    readers.run(job, input, sender).catch((error: unknown) => {
      throw error instanceof HttpError && error.status < 500 ? new FileFault(error.message, error.extra) : error;
    });
}

const MOST_KEPT_BYTES = 64 * MEGABYTE;
/** What a result takes beside its rows. */
const RESULT_BYTES = 64 * 1024;

/** Keeps what a job has found in a file until the file changes, a fault too: a viewer asks with each range of bytes. */
export class FoundInFiles<Result> {
  readonly #job: ReaderJob<SourceFile, Result>;
  readonly #bytesOf: (result: Result) => number;
  readonly #kept = new Map<string, { found: Promise<Result>; bytes: number }>();

  constructor(job: ReaderJob<SourceFile, Result>, bytesOf: (result: Result) => number = () => 0) {
    this.#job = job;
    this.#bytesOf = bytesOf;
  }

  find(file: SourceFile, run: RunFileJob): Promise<Result> {
    const key = JSON.stringify([file.path, file.name, file.size, file.modifiedMs]);
    const kept = this.#kept.get(key) ?? { found: run(this.#job, file), bytes: RESULT_BYTES };
    // The one that was asked for last goes last.
    this.#kept.delete(key);
    this.#kept.set(key, kept);
    kept.found.then(
      (result) => {
        kept.bytes = RESULT_BYTES + this.#bytesOf(result);
        this.#makeRoom();
      },
      (error: unknown) => {
        if (!isDamage(error) && this.#kept.get(key) === kept) this.#kept.delete(key);
      },
    );
    return kept.found;
  }

  #makeRoom(): void {
    let bytes = this.#kept.values().reduce((sum, one) => sum + one.bytes, 0);
    for (const [key, one] of this.#kept) {
      if (bytes <= MOST_KEPT_BYTES) return;
      this.#kept.delete(key);
      bytes -= one.bytes;
    }
  }
}
