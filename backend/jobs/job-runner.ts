import { inTurn } from '#shared/in-turn';
import { annotationFailureText } from '../files/annotations/annotate.ts';
import { FileFault } from '../files/compression/source-file.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { labelsIn, nameOf } from '../samples/file-places.ts';
import type { LocalSample } from '../samples/local-sample.ts';
import { variantFilesOf } from '../samples/variant-files.ts';
import { SERVICE_ENDED, type Jobs, type Outcome } from './jobs.ts';

export type AnnotateFile = (caller: Caller, fileId: string, signal: AbortSignal) => Promise<void>;

/** Runs jobs one at a time, since each takes every core. */
export class JobRunner {
  private readonly jobs: Jobs;
  private readonly annotateFile: AnnotateFile;
  private readonly inTurn = inTurn();
  private readonly stopping = new AbortController();
  private running?: { publicId: string; cancelling: AbortController };

  constructor(jobs: Jobs, annotateFile: AnnotateFile) {
    this.jobs = jobs;
    this.annotateFile = annotateFile;
    jobs.failAbandoned();
  }

  /** Refuses by throwing at once. The promise tells when the job has ended, well or not. */
  annotate(caller: Caller, sample: LocalSample): Promise<void> {
    if (variantFilesOf(sample).length === 0)
      throw new HttpError(400, 'This sample has no variant file (VCF or BCF) to annotate.');
    const publicId = this.jobs.queueAnnotation(caller, sample);
    return this.inTurn(async () => {
      const cancelling = new AbortController();
      this.running = { publicId, cancelling };
      this.jobs.markRunning(publicId);
      const signal = AbortSignal.any([this.stopping.signal, cancelling.signal]);
      const outcome = await this.annotateAll(caller, publicId, sample, signal);
      if (outcome) this.jobs.end(publicId, outcome);
    }).catch((error: unknown) => console.error('The state of a job could not be stored:', error));
  }

  /** Columns that are finished stay. One that is being written is dropped, so none is ever half filled. */
  cancel(caller: Caller, publicId: string): void {
    this.jobs.cancel(caller, publicId);
    if (this.running?.publicId === publicId) this.running.cancelling.abort();
  }

  /** Nothing further is started. Settles when every job has its ending. */
  stop(): Promise<void> {
    this.stopping.abort();
    return this.inTurn(() => {});
  }

  /** One file that cannot be annotated does not keep the others from it. A cancelled job has no outcome. */
  private async annotateAll(
    caller: Caller,
    publicId: string,
    sample: LocalSample,
    signal: AbortSignal,
  ): Promise<Outcome | undefined> {
    const files = variantFilesOf(sample);
    const labelOf = labelsIn(sample);
    const failures: string[] = [];
    let hasUnreadFile = false;
    for (const file of files) {
      // The record is asked, since it may have been cancelled while it waited, or by another process on the same data.
      if (this.jobs.isCancelled(publicId)) return undefined;
      try {
        signal.throwIfAborted();
        await this.annotateFile(caller, file.id, signal);
      } catch (error) {
        if (this.stopping.signal.aborted) return { status: 'FAILED', errorMessage: SERVICE_ENDED };
        if (signal.aborted) return undefined;
        hasUnreadFile ||= error instanceof FileFault;
        const [quoted, label, reason] = [`"${nameOf(file)}"`, labelOf(file), annotationFailureText(error)];
        failures.push(reason.includes(quoted) ? reason.replaceAll(quoted, () => `"${label}"`) : `${label}: ${reason}`);
      }
    }
    if (failures.length === 0) return { status: 'SUCCEEDED' };
    if (failures.length < files.length) failures.push('The other files were annotated.');
    return { status: 'FAILED', errorMessage: failures.join('\n'), hasUnreadFile };
  }
}
