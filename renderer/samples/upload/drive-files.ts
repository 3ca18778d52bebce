import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { lastValueFrom, retry, tap } from 'rxjs';
import type { DriveImport, ImportDestination, PickedDriveFile } from '#shared/api/drive';
import { causeText } from '../../frame/api/failure-text';
import { DriveImportService, isTerminalDriveImportStatus } from '../../frame/api/drive-import-service';
import { classifyDataFile, type TransferRow } from './file-rows';

/** Of byte counts. The total can be unknown at first. */
export function driveTransferLabel(done = 0, total = 0): string {
  const megabytes = (bytes: number) => `${(bytes / 1024 ** 2).toFixed(1)} MB`;
  return `${megabytes(done)}${total ? ` of ${megabytes(total)}` : ''} copied from Google Drive`;
}

const REPEAT_POLL_AFTER_MS = 3000;
const MOST_REPEATS = 5;
const UNKNOWN = "It is not known whether this file was copied. Look at the sample's files.";

export interface DriveFileRow extends TransferRow {
  /** Identifies the row: Drive allows equal names. */
  readonly driveFileId: string;
  /** Of the copy, which can be retried while this is known. */
  readonly jobPublicId?: string;
}

interface Copying {
  force?: boolean;
  destination?: ImportDestination;
}

/** One sample's files from Google Drive: the user's pick, then the copies that the server makes. Make it where `inject` may be called. */
export class DriveFiles {
  private readonly drive = inject(DriveImportService);
  private readonly destroyRef = inject(DestroyRef);
  private grantId = '';
  private samplePublicId = '';
  private readonly following = new Set<Promise<void>>();

  readonly rows = signal<readonly DriveFileRow[]>([]);
  /** How many files the server is still copying. */
  readonly running = computed(() => this.rows().filter(({ status }) => status === 'uploading').length);
  /** Those that did not arrive, or of which that is not known. */
  readonly failed = computed(() => this.rows().filter(({ status }) => status === 'error'));
  readonly isConnecting = signal(false);
  /** Why the last pick failed. */
  readonly error = signal('');

  /** `arrange` makes the new list of the listed and the picked rows. False when the user picked nothing. */
  async pick(
    rememberAccount: boolean,
    arrange: (
      listed: readonly DriveFileRow[],
      picked: readonly DriveFileRow[],
    ) => readonly DriveFileRow[] = withNewRows,
  ): Promise<boolean> {
    this.isConnecting.set(true);
    this.error.set('');
    try {
      const { activeImports, maxConcurrent } = await this.drive.quota();
      if (activeImports >= maxConcurrent) {
        this.error.set(
          `You have ${activeImports} Google Drive imports in progress; the limit is ${maxConcurrent}. Please wait for one to finish before starting another.`,
        );
        return false;
      }
      const { grantId, pickerAccessToken } = await this.drive.connect(rememberAccount);
      const picked = await this.drive.pick(pickerAccessToken);
      if (picked.length === 0) return false;
      this.grantId = grantId;
      this.rows.update((listed) => arrange(listed, picked.map(pickedRow)));
      return true;
    } catch (cause) {
      this.error.set(causeText(cause));
      return false;
    } finally {
      this.isConnecting.set(false);
    }
  }

  remove(row: DriveFileRow): void {
    this.rows.update((rows) => rows.filter(({ driveFileId }) => driveFileId !== row.driveFileId));
  }

  clear(): void {
    this.rows.set([]);
    this.error.set('');
    this.grantId = '';
  }

  /**
   * Ends when the server has taken the copies on, and `settled` when they have ended. Fails when it takes none. What it
   * copies already is left to `retry`.
   */
  async copyTo(samplePublicId: string, { force, destination }: Copying = {}): Promise<void> {
    const isSameSample = samplePublicId === this.samplePublicId;
    const rows = this.rows().filter(({ jobPublicId }) => !(isSameSample && jobPublicId));
    if (rows.length === 0) return;
    this.samplePublicId = samplePublicId;
    const files = rows.map(({ driveFileId: fileId, name, size }) => ({ fileId, name, sizeBytes: size || undefined }));
    try {
      const copies = await this.drive.queueImports(samplePublicId, this.grantId, files, force, destination);
      for (const [index, { driveFileId }] of rows.entries()) {
        const jobPublicId = copies[index]?.publicId;
        this.update(
          driveFileId,
          jobPublicId
            ? { jobPublicId, status: 'uploading', progress: 0, transferLabel: 'Waiting for Google Drive…' }
            : { status: 'error', transferLabel: UNKNOWN },
        );
      }
      this.follow(copies);
    } catch (cause) {
      const transferLabel = causeText(cause);
      for (const { driveFileId } of rows) this.update(driveFileId, { status: 'error', progress: 0, transferLabel });
      throw cause;
    }
  }

  /** Ends when no copy is followed any more. */
  async settled(): Promise<void> {
    while (this.following.size > 0) await Promise.all(this.following);
  }

  async retry({ driveFileId, jobPublicId }: DriveFileRow): Promise<void> {
    if (!jobPublicId) return;
    this.update(driveFileId, { status: 'uploading', progress: 0, transferLabel: 'Retrying…' });
    try {
      const copy = await this.drive.retry(jobPublicId);
      this.update(driveFileId, { jobPublicId: copy.publicId });
      this.follow([copy]);
    } catch (cause) {
      this.update(driveFileId, { status: 'error', transferLabel: causeText(cause) });
    }
  }

  private follow(copies: readonly DriveImport[]): void {
    const ids = copies.map(({ publicId }) => publicId);
    const lists = this.drive.watch(this.samplePublicId, ids).pipe(
      retry({ count: MOST_REPEATS, delay: REPEAT_POLL_AFTER_MS, resetOnSuccess: true }),
      tap((listed) => {
        for (const copy of listed) this.show(copy);
      }),
      takeUntilDestroyed(this.destroyRef),
    );
    const ended = lastValueFrom(lists, { defaultValue: [] })
      .catch((cause: unknown) => console.warn('The copies from Google Drive can no longer be followed:', cause))
      .then(() => {
        this.following.delete(ended);
        const lost = this.rows().filter(
          ({ jobPublicId = '', status }) => status === 'uploading' && ids.includes(jobPublicId),
        );
        for (const { driveFileId } of lost) {
          this.update(driveFileId, { status: 'error', transferLabel: UNKNOWN, jobPublicId: undefined });
        }
      });
    this.following.add(ended);
  }

  private show({
    publicId,
    status,
    fileName,
    progressPercent,
    bytesTransferred,
    totalBytes,
    errorMessage,
  }: DriveImport) {
    const row = this.rows().find(({ jobPublicId }) => jobPublicId === publicId);
    if (!row) return;
    const hasEnded = isTerminalDriveImportStatus(status);
    const hasArrived = status === 'SUCCEEDED';
    const label = errorMessage || (hasEnded ? 'Import failed' : driveTransferLabel(bytesTransferred, totalBytes));
    this.update(row.driveFileId, {
      name: fileName || row.name,
      status: hasArrived ? 'completed' : hasEnded ? 'error' : 'uploading',
      progress: hasArrived ? 100 : (progressPercent ?? 0),
      transferLabel: hasArrived ? undefined : label,
    });
  }

  private update(driveFileId: string, changes: Partial<DriveFileRow>): void {
    this.rows.update((rows) => rows.map((row) => (row.driveFileId === driveFileId ? { ...row, ...changes } : row)));
  }
}

/** Files that are listed already are not listed again. */
export function withNewRows(listed: readonly DriveFileRow[], picked: readonly DriveFileRow[]): DriveFileRow[] {
  const known = new Set(listed.map(({ driveFileId }) => driveFileId));
  return [...listed, ...picked.filter(({ driveFileId }) => !known.has(driveFileId))];
}

/** For a sample that takes one file: the first new one, if there is any. */
export function withOneNewRow(
  listed: readonly DriveFileRow[],
  picked: readonly DriveFileRow[],
): readonly DriveFileRow[] {
  const added = withNewRows(listed, picked).slice(listed.length);
  return added.length > 0 ? added.slice(0, 1) : listed;
}

function pickedRow({ fileId, name, sizeBytes = 0 }: PickedDriveFile): DriveFileRow {
  const type = classifyDataFile(name);
  return { driveFileId: fileId, name: name || fileId, size: sizeBytes, type, progress: 0, status: 'pending' };
}
