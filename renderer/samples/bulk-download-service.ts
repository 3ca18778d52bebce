/*
 * Saves a batch of sample files into a folder the user picked, a few at a time, and publishes
 * progress snapshots as signals. A batch first settles its file names, then signs, fetches and
 * writes each file; a failure stays with its own file while the others continue. One abort
 * controller marks the service as busy and also carries the cancellation into each transfer. A
 * toast sums up the result.
 */
import { computed, DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { errorMessage } from '#shared/error-message';
import { ApiService } from '../frame/api/api-service';
import { causeText } from '../frame/api/failure-text';
import { APP_RUNTIME_PLATFORM } from '../frame/boot/runtime-tokens';
import { mapWithConcurrency } from './transfer/map-with-concurrency';
import { type BulkDownloadProgress, type BulkFileProgress, bulkProgress } from './bulk-download-progress';
import { signFile } from './files/sign-file';
import type { SampleFileEntry } from './sample-file-entry';
import { type DownloadFolder, holds, uniqueFileNames } from './unique-file-names';

/**
 * Declared as optional because not every browser offers the picker, so callers have to test for
 * it.
 */
declare global {
  interface Window {
    showDirectoryPicker?(options: { mode: 'readwrite' }): Promise<FileSystemDirectoryHandle>;
  }
}

export interface BulkDownloadItem {
  key: string;
  name: string;
  file: SampleFileEntry;
}

/**
 * What the transfers of one run share.
 */
interface Batch {
  sampleId: string;
  folder: DownloadFolder;
  signal: AbortSignal;
  publish(): void;
}

const FILES_IN_FLIGHT = 4;
const PUBLISH_EVERY_MS = 120;

/** Streams many files of a cloud sample into a folder of the user's. */
@Injectable({ providedIn: 'root' })
export class BulkDownloadService {
  private readonly api = inject(ApiService);
  private readonly toastr = inject(ToastrService);
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly platform = inject(APP_RUNTIME_PLATFORM);
  /**
   * Both lock and handle: non-null means that a batch is running, and aborting it cancels that
   * batch.
   */
  private readonly running = signal<AbortController | null>(null);
  private readonly latest = signal<BulkDownloadProgress | null>(null);

  readonly isDownloading = computed(() => this.running() !== null);
  readonly progress = this.latest.asReadonly();

  isSupported(): boolean {
    return this.platform === 'web' && this.window?.showDirectoryPicker !== undefined;
  }

  /** None when the user closes the picker. */
  async pickDestinationDirectory(): Promise<DownloadFolder | undefined> {
    try {
      return await this.window?.showDirectoryPicker?.({ mode: 'readwrite' });
    } catch (error) {
      // Closing the picker is a choice, not an error; other failures go on to the caller.
      if (error instanceof DOMException && error.name === 'AbortError') return undefined;
      throw error;
    }
  }

  /**
   * Does nothing while a batch runs. The lock is set before the first await, so two calls in a row
   * cannot both start. Errors of single files are handled inside the run; the catch here is for
   * those that end the whole batch, such as a failure while the names are settled.
   */
  startBulkDownload(sampleId: string, items: readonly BulkDownloadItem[], folder: DownloadFolder): void {
    if (this.isDownloading()) return;
    const running = new AbortController();
    this.running.set(running);
    this.latest.set(null);
    this.run(sampleId, items, folder, running.signal)
      .catch((error: unknown) => this.toastr.error(errorMessage(error), 'Download failed'))
      .finally(() => this.running.set(null));
  }

  cancelBulkDownload(): void {
    this.running()?.abort();
  }

  /**
   * Clears the snapshot without stopping a transfer; a running batch fills it again at its next
   * publish.
   */
  dismissBulkDownload(): void {
    this.latest.set(null);
  }

  private async run(
    sampleId: string,
    items: readonly BulkDownloadItem[],
    folder: DownloadFolder,
    signal: AbortSignal,
  ): Promise<void> {
    // Names are settled for the whole batch before the first byte moves, and are matched to their
    // items by index.
    const names = await uniqueFileNames(
      items.map(({ name }) => name),
      folder,
    );
    const transfers = items.map(({ key, name, file }, index) => {
      const chosen = names[index] ?? { name };
      const progress: BulkFileProgress = {
        key,
        name: chosen.name,
        totalBytes: file.rawSize,
        transferredBytes: 0,
        state: 'pending',
      };
      // A refused name travels along and is thrown in the worker, so it counts as one failed file.
      return { file, progress, refusal: chosen.refusal };
    });
    // These are the very objects the transfers change, so each publish reads their present state.
    const files = transfers.map(({ progress }) => progress);
    const started = Date.now();
    const batch = {
      sampleId,
      folder,
      signal,
      publish: () => this.latest.set(bulkProgress(files, Date.now() - started)),
    };

    batch.publish();
    await mapWithConcurrency(transfers, FILES_IN_FLIGHT, async ({ file, progress, refusal }) => {
      try {
        if (refusal) throw refusal;
        await this.download(batch, file, progress);
        progress.state = 'done';
      } catch (error) {
        // The signal decides, not the kind of error, since an abort can surface as various
        // exceptions. A file that failed before the cancellation stays failed.
        Object.assign(progress, signal.aborted ? { state: 'cancelled' } : { state: 'failed', error: causeText(error) });
      }
      batch.publish();
    });
    // The report uses counts and names, not the rate, so an elapsed time of 0 does no harm.
    this.report(bulkProgress(files, 0), signal.aborted);
  }

  private async download(batch: Batch, file: SampleFileEntry, progress: BulkFileProgress): Promise<void> {
    const { signal } = batch;
    // Files still queued at a cancellation stop here, before anything is signed or created.
    signal.throwIfAborted();
    progress.state = 'downloading';
    batch.publish();

    // Signed just before the request, so the link does not age while the file waits for its turn.
    const answer = await fetch(await signFile(this.api, batch.sampleId, file), { signal });
    // fetch resolves for an error status too, and its body must not be saved as the file.
    if (!answer.ok || !answer.body) throw new Error(`HTTP ${answer.status}`);
    // A known size is kept; the header fills in for 0, and a missing or unreadable header leaves
    // 0.
    progress.totalBytes ||= Number(answer.headers.get('Content-Length')) || 0;

    let published = 0;
    const counter = new TransformStream<Uint8Array, Uint8Array>({
      transform(chunk, stream) {
        stream.enqueue(chunk);
        progress.transferredBytes += chunk.length;
        // With chunks at 0, 50 and 130 ms, the first and third publish, while the second is merely
        // counted. Bytes counted after the last publish appear when the run publishes the settled
        // file.
        if (Date.now() - published <= PUBLISH_EVERY_MS) return;
        published = Date.now();
        batch.publish();
      },
    });
    await save(answer.body.pipeThrough(counter), progress.name, batch);
  }

  private report({ total, succeeded, failed, files }: BulkDownloadProgress, wasCancelled: boolean): void {
    if (wasCancelled) {
      this.toastr.info(`Download canceled — ${succeeded} of ${total} files saved.`);
    } else if (failed === 0) {
      this.toastr.success(`Downloaded all ${total} ${total === 1 ? 'file' : 'files'}.`);
    } else {
      this.toastr.warning(`Downloaded ${succeeded} of ${total} files — ${failed} failed.`);
      for (const { name, error } of files) if (error) console.error(`Download failed for "${name}":`, error);
    }
  }
}

/** Whole or not at all. A pipe that fails commits nothing, but the empty file would lie there like a result. */
async function save(bytes: ReadableStream<Uint8Array>, name: string, { folder, signal }: Batch): Promise<void> {
  let isOurs = false;
  try {
    const isNew = !(await holds(folder, name));
    const target = await folder.getFileHandle(name, { create: true });
    // Set after the handle exists and only if the name was free before, so the cleanup cannot
    // remove a file that was there already.
    isOurs = isNew;
    await bytes.pipeTo(await target.createWritable(), { signal });
  } catch (error) {
    // An answer that nobody reads would hold one of the few connections for good.
    await Promise.allSettled([bytes.cancel(), isOurs && folder.removeEntry(name)]);
    // The cleanup swallows its own failures, so the caller sees the original cause.
    throw error;
  }
}
