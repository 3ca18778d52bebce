import type { LocalImportStatus } from '#shared/local-import';
import { isCached, isCaching } from '../../imports/import-status';

/** Before this, the rate says more about starting up than about the file. */
const MIN_MEASURED_SECONDS = 3;

export function vcfStatusLabel(status: LocalImportStatus): string {
  const { state, rowsMaterialized: rows } = status;
  if (state === 'INDEXING_FAILED') return 'Indexing failed';
  if (state === 'FAILED') return 'Cache failed';
  if (isCached(status)) {
    return `Loaded ${rows.toLocaleString()}/${(status.estimatedVariantCount ?? rows).toLocaleString()}`;
  }
  if (isCaching(status)) return 'Building cache';
  if (state === 'INDEXED_READY') return 'Indexed';
  if (status.phase === 'index-building') return 'Building index…';
  if (state === 'PREVIEW_ONLY') return 'Preview only';
  return status.capabilities?.interactiveReady ? 'Preview ready' : 'Opening…';
}

export function rowsLabel({ rowsMaterialized, estimatedVariantCount }: LocalImportStatus): string {
  const total = estimatedVariantCount == null ? '' : ` / ~${estimatedVariantCount.toLocaleString()}`;
  return `${rowsMaterialized.toLocaleString()}${total} rows`;
}

/** The time left at the rate so far; empty while it cannot be told. */
export function etaLabel(status: LocalImportStatus): string {
  const { startedAt, updatedAt, rowsMaterialized: rows, estimatedVariantCount: total } = status;
  if (!startedAt || total == null || rows <= 0 || rows >= total) return '';
  const elapsed = ((updatedAt ? Date.parse(updatedAt) : Date.now()) - Date.parse(startedAt)) / 1000;
  return elapsed < MIN_MEASURED_SECONDS ? '' : formatDuration((total - rows) / (rows / elapsed));
}

export function formatDuration(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return '';
  if (seconds < 60) return `${Math.ceil(seconds)}s`;

  const total = Math.round(seconds);
  const minutes = Math.floor(total / 60);
  if (minutes < 60) return total % 60 ? `${minutes}m ${total % 60}s` : `${minutes}m`;
  const hours = Math.floor(minutes / 60);
  return minutes % 60 ? `${hours}h ${minutes % 60}m` : `${hours}h`;
}
