/*
 * Turns the state of a local interval import into a short label. The first match wins, so failures
 * come before the cache checks, and those before the indexed state.
 */
import type { LocalImportStatus } from '#shared/local-import';
import { isCached, isCaching } from '../imports/import-status';

export function bedStatusLabel(status: LocalImportStatus): string {
  const { state } = status;
  if (state === 'INDEXING_FAILED') return 'Indexing failed - preview only';
  if (state === 'FAILED') return 'Cache failed';
  if (isCached(status)) return 'BED cache ready';
  if (isCaching(status)) return 'Building BED cache';
  if (state === 'INDEXED_READY') {
    return status.format === 'bigbed' ? 'BigBed indexed regions ready' : 'Indexed BED regions ready';
  }
  // Reached only when no earlier state matched, so the phase decides before the preview label
  // does.
  if (status.phase === 'index-building') return 'Building BED index';
  return state === 'PREVIEW_ONLY' ? 'BED preview only' : 'Opening interval source';
}
