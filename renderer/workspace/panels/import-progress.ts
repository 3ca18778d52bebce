/*
 * Turns the state of an import into its label, bar width and colours. The functions are pure, and
 * the order of their tests decides what shows when several apply.
 */
import { hasImportFailed } from '#shared/failed-import';
import type { LocalImportStatus } from '#shared/local-import';
import { clamp } from '../../frame/format/clamp';
import { isCached } from '../../local-files/imports/import-status';

export function statusLabel(status: LocalImportStatus): string {
  const { state, phase } = status;
  // Tested ahead of the phase, so a leftover phase cannot hide this failure.
  if (state === 'INDEXING_FAILED') return 'Indexing failed - preview only';
  if (phase === 'index-building') return 'Building genomic index';
  if (state === 'FAILED') return 'Cache materialization failed';
  if (isCached(status)) return 'DuckDB cache ready';
  return phase === 'cache-materializing' ? 'Materializing DuckDB cache' : phase || state;
}

/** In percent. The bar of a running import is never empty. */
export function progressWidth(status: LocalImportStatus): number {
  // A cached import fills the bar whatever percentage it last reported.
  if (isCached(status)) return 100;
  // Without a percentage the bar shows 8, and a reported 0 is raised to 4.
  return status.progressPercent == null ? 8 : clamp(status.progressPercent, 4, 100);
}

export function badgeClass(status: LocalImportStatus): string {
  // Failure is tested first, so it wins where an import also counts as cached.
  if (hasImportFailed(status)) return 'text-error';
  return isCached(status) ? 'text-success' : 'text-info';
}

export function logLevelClass(level: string): string {
  if (level === 'error') return 'text-error';
  return level === 'warning' ? 'text-warning' : 'text-info';
}
