/*
 * Derives speed and remaining time from the bytes moved since a transfer began, and writes them as
 * a short label. `TransferSpeedLabeler` remembers the start and the highest byte count of each
 * transfer and hands them to the plain functions. The speed is the average since the start, not
 * that of the last moment.
 */
import { formatDuration } from '../../frame/format/format-duration';

export interface TransferRate {
  speedBytesPerSec: number;
  etaSeconds: number;
}

const SPEED_UNITS = ['B/s', 'KB/s', 'MB/s', 'GB/s'];

/** None during the first two seconds, when an estimate would only jump about. */
export function computeTransferRate(
  bytesDone: number,
  totalBytes: number,
  elapsedMs: number,
): TransferRate | undefined {
  if (elapsedMs < 2000 || bytesDone <= 0) return undefined;
  const speedBytesPerSec = bytesDone / (elapsedMs / 1000);
  return { speedBytesPerSec, etaSeconds: Math.max(totalBytes - bytesDone, 0) / speedBytesPerSec };
}

/**
 * Takes the largest unit that the speed reaches. Below 1 B/s, or for NaN, no step matches and the
 * -1 is raised to 0, which gives B/s. One decimal is kept below 10, so 1536 reads '1.5 KB/s'.
 */
export function formatTransferSpeed(bytesPerSec: number): string {
  const unit = Math.max(
    0,
    SPEED_UNITS.findLastIndex((_, step) => bytesPerSec >= 1024 ** step),
  );
  const value = bytesPerSec / 1024 ** unit;
  return `${value.toFixed(value < 10 ? 1 : 0)} ${SPEED_UNITS[unit]}`;
}

export const formatEta = formatDuration;

export function formatTransferRate(speedBytesPerSec: number, etaSeconds?: number): string {
  return formatTransferSpeed(speedBytesPerSec) + (etaSeconds === undefined ? '' : ` · ETA ${formatEta(etaSeconds)}`);
}

export class TransferSpeedLabeler {
  /**
   * Entries stay until `reset`, so a key used again before that continues with its old start and
   * byte count.
   */
  private readonly transfers = new Map<unknown, { start: number; bytes: number }>();

  label(key: unknown, progress: number, totalBytes: number): string | undefined {
    const { start, bytes: before } = this.transfers.get(key) ?? { start: Date.now(), bytes: 0 };
    // A retried part starts again from zero, but the transfer has not become slower.
    const bytes = Math.max(before, progress * totalBytes);
    // Stored even when no label results, because the first call for a key is what starts its
    // clock.
    this.transfers.set(key, { start, bytes });
    const rate = computeTransferRate(bytes, totalBytes, Date.now() - start);
    return rate && formatTransferRate(rate.speedBytesPerSec, rate.etaSeconds);
  }

  reset(): void {
    this.transfers.clear();
  }
}
