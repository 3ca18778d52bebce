import type { LocalImportStatus } from '#shared/local-import';

export const FAST_POLL_MS = 1000;
export const SLOW_POLL_MS = 5000;

export function isInteractive({ capabilities }: LocalImportStatus): boolean {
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
