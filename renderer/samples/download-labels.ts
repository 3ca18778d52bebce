/*
 * Turns the counts and bytes of a bulk download into the texts and the percentage shown for it,
 * without any state.
 */
import type { BulkDownloadProgress, BulkFileProgress } from './bulk-download-progress';

/**
 * `whole` must be above zero, which the callers check. Capped: 120 of 100 bytes reads 100.
 */
const percentOf = (part: number, whole: number) => Math.min(100, Math.round((part / whole) * 100));

/** By bytes where sizes are known, else by files. */
export function downloadPercent({ transferredBytes, totalBytes, completed, total }: BulkDownloadProgress): number {
  if (totalBytes > 0) return percentOf(transferredBytes, totalBytes);
  return total > 0 ? percentOf(completed, total) : 0;
}

export function statusLabel({ state, transferredBytes, totalBytes }: BulkFileProgress): string {
  const downloading = totalBytes > 0 ? `${percentOf(transferredBytes, totalBytes)}%` : '…';
  return { pending: 'queued', downloading, done: 'done', failed: 'failed', cancelled: 'canceled' }[state];
}

export function downloadHeading({ total, failed, cancelled }: BulkDownloadProgress, isActive: boolean): string {
  if (isActive) return `Downloading ${total} ${total === 1 ? 'file' : 'files'}…`;
  // Cancellation goes before failure: 1 canceled and 2 failed reads as canceled. Only when all
  // have failed is it a failure, so 2 of 3 is incomplete.
  if (cancelled > 0) return 'Download canceled';
  if (failed > 0) return failed === total ? 'Download failed' : 'Download incomplete';
  return 'Download complete';
}

export function outcomeLabel({ succeeded, failed, cancelled }: BulkDownloadProgress): string {
  const others = [failed > 0 && `${failed} failed`, cancelled > 0 && `${cancelled} canceled`];
  // A count of 0 leaves `false` in the list, which the filter takes out.
  return [`${succeeded} succeeded`, ...others].filter(Boolean).join(' · ');
}
