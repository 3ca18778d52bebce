import { hasImportFailed } from '#shared/failed-import';
import { isRecord } from '#shared/json';
import type { LocalImportStatus } from '#shared/local-import';

const FAST_POLL_MS = 1000;
export const SLOW_POLL_MS = 5000;

function isInteractive({ capabilities }: LocalImportStatus): boolean {
  return capabilities?.interactiveReady === true || capabilities?.previewReady === true;
}

export function isCached({ cacheReady, state }: LocalImportStatus): boolean {
  return cacheReady === true || state === 'READY';
}

/** Nothing more will happen to the import unless the user asks for it. */
export function isFinal(status: LocalImportStatus): boolean {
  const { state, phase, indexStatus } = status;
  if (isCached(status) || state === 'FAILED') return true;
  // A backend may keep its earlier state while it carries out a later request.
  if (phase === 'cache-materializing' || phase === 'index-building') return false;
  if (state === 'PREVIEW_ONLY') return indexStatus?.state !== 'building';
  return state === 'INDEXED_READY' || state === 'INDEXING_FAILED';
}

/** Milliseconds until the status is asked for again; null for never. */
export function nextPollDelay(status: LocalImportStatus): number | null {
  if (isFinal(status)) return null;
  return isInteractive(status) ? SLOW_POLL_MS : FAST_POLL_MS;
}

/** The backend has let go of the import for good: its cache was cleared, or its file has changed. */
export function isGone(failure: unknown): boolean {
  return isRecord(failure) && failure['status'] === 410;
}

/** Nothing runs any more, and nothing can be asked for. */
export function goneStatus(last: Omit<LocalImportStatus, 'state'>, message: string): LocalImportStatus {
  const { phase: _, accessMode: __, indexStatus: ___, ...facts } = last;
  return {
    ...facts,
    state: 'FAILED',
    message,
    progressPercent: null,
    capabilities: { cacheMaterializationAvailable: false },
  };
}

export function isCaching({ phase }: LocalImportStatus): boolean {
  return phase === 'cache-materializing';
}

/** The table holds only a part of the file, and nothing is under way to change that. */
export function isPartial(status: LocalImportStatus): boolean {
  return !status.cacheReady && !isCaching(status);
}

export function canLoadFullFile(status: LocalImportStatus): boolean {
  return isPartial(status) && status.capabilities?.cacheMaterializationAvailable !== false;
}

export type ImportTone = 'failed' | 'loaded' | 'partial' | 'working';

export function importTone(status: LocalImportStatus): ImportTone {
  if (hasImportFailed(status)) return 'failed';
  if (isCached(status)) return 'loaded';
  return status.state === 'INDEXED_READY' || status.state === 'PREVIEW_ONLY' ? 'partial' : 'working';
}

export function importTooltip(status: LocalImportStatus, label: string): string {
  const estimate = status.estimatedVariantCount ?? status.estimatedIntervalCount;
  const total = estimate == null ? '' : ` / ${estimate.toLocaleString()}`;
  const rows = `Rows materialized: ${status.rowsMaterialized.toLocaleString()}${total}`;
  return [label, rows, status.message, ...(status.warnings ?? [])].filter(Boolean).join('\n');
}
