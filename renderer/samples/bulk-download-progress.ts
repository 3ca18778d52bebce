/*
 * Condenses the states of many file transfers into one snapshot with counts, byte sums and a
 * transfer rate.
 */
import { computeTransferRate, type TransferRate } from './transfer/transfer-rate';

export interface BulkFileProgress {
  key: string;
  /** The name that is written, unique in the folder. */
  name: string;
  /** 0 when the size is not known. */
  totalBytes: number;
  transferredBytes: number;
  state: 'pending' | 'downloading' | 'done' | 'failed' | 'cancelled';
  error?: string;
}

export interface BulkDownloadProgress extends Partial<TransferRate> {
  total: number;
  completed: number;
  succeeded: number;
  failed: number;
  cancelled: number;
  transferredBytes: number;
  totalBytes: number;
  files: BulkFileProgress[];
}

/**
 * Finished means settled in whatever way: two files done and one failed of three give `completed`
 * 3. The file entries are copied because the download service goes on changing its own objects,
 * and a published snapshot must not change with them. A file of unknown size adds 0 to the total.
 */
export function bulkProgress(files: readonly BulkFileProgress[], elapsedMs: number): BulkDownloadProgress {
  const count = (state: BulkFileProgress['state']) => files.filter((file) => file.state === state).length;
  const sum = (member: 'transferredBytes' | 'totalBytes') => files.reduce((bytes, file) => bytes + file[member], 0);
  const [succeeded, failed, cancelled] = [count('done'), count('failed'), count('cancelled')];
  const [transferredBytes, totalBytes] = [sum('transferredBytes'), sum('totalBytes')];
  return {
    total: files.length,
    completed: succeeded + failed + cancelled,
    succeeded,
    failed,
    cancelled,
    transferredBytes,
    totalBytes,
    ...computeTransferRate(transferredBytes, totalBytes, elapsedMs),
    files: files.map((file) => ({ ...file })),
  };
}
