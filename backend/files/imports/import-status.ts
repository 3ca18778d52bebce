/*
 * Turns the progress of an import into the status that clients get. Caching and indexing are
 * tracked apart, and the status is derived anew from both at each call, with nothing kept in
 * between. A finished cache outweighs whatever the index is doing. A size tier means that the rows
 * are loaded on request, which adds an access mode and, for a VCF, the reason.
 */
import type { ImportKind } from '#shared/api/imports';
import type { VcfSizeTier } from '#shared/desktop-api';
import type { LocalImportStatus } from '#shared/local-import';

const GIGABYTE = 1024 ** 3;

/** From which estimated uncompressed size on a file counts as of each tier, and is no longer cached unasked. */
export type TierBytes = Record<VcfSizeTier, number>;

export const DEFAULT_TIER_BYTES: TierBytes = { MEDIUM: 2 * GIGABYTE, LARGE: 15 * GIGABYTE, HUGE: 40 * GIGABYTE };

export function sizeTierOf(bytes: number, borders: TierBytes): VcfSizeTier | undefined {
  // Tested from the largest down, because a size above the border of HUGE is above the others too.
  // With the default borders 20 GB fails HUGE and ends at LARGE, and 1 GB has no tier.
  return (['HUGE', 'LARGE', 'MEDIUM'] as const).find((tier) => bytes >= borders[tier]);
}

export type Work =
  | { state: 'idle' }
  | { state: 'running'; share: number; startedAt: string }
  | { state: 'failed'; message: string }
  | { state: 'done' };

export interface ImportProgress {
  kind: ImportKind;
  caching: Work;
  indexing: Work;
  rows: number;
  estimatedRows: number;
  estimatedBytes: number;
  sizeTier: VcfSizeTier | undefined;
}

/** The part of a status that follows from how far the import is. */
export function describeProgress(progress: ImportProgress): Omit<LocalImportStatus, 'importId'> {
  const { kind, caching, indexing, rows, estimatedRows, estimatedBytes, sizeTier } = progress;
  const cacheReady = caching.state === 'done';
  const indexed = indexing.state === 'done';
  const onRequest = sizeTier !== undefined && !cacheReady;
  // If both are running, the share and the start are those of the caching.
  const running = [caching, indexing].find((work) => work.state === 'running');

  // Only a finished cache shows 100 percent: a share of 0.5 gives 49, and a share of 1 gives 99.
  // An estimate that was too low is raised to the rows already loaded.
  return {
    ...stateOf(progress),
    cacheReady,
    rowsMaterialized: rows,
    [kind === 'bed' ? 'estimatedIntervalCount' : 'estimatedVariantCount']: cacheReady
      ? rows
      : Math.max(estimatedRows, rows),
    ...(cacheReady
      ? { progressPercent: 100 }
      : running && { progressPercent: Math.floor(99 * running.share), startedAt: running.startedAt }),
    ...(onRequest && { accessMode: indexed ? 'INDEXED_REGION' : 'PREVIEW_ONLY' }),
    ...(onRequest &&
      kind === 'vcf' && {
        sizeTier,
        largeFileReason: `The file holds about ${sizeText(estimatedBytes)} of variant data.`,
      }),
    indexStatus: indexStatusOf(progress),
    plan: [
      'Show the first rows',
      ...(sizeTier ? ['Browse by region through an index', 'Load every row on request'] : ['Load every row']),
    ],
    capabilities: {
      interactiveReady: cacheReady,
      previewReady: true,
      annotationReady: cacheReady,
      rawRangeReady: indexed,
      cacheMaterializationAvailable: !cacheReady,
    },
  };
}

/**
 * The order decides which work speaks when both have something to tell. A running index hides a
 * failed load, and a failed load hides a finished index, which `rawRangeReady` still reports.
 */
function stateOf({ caching, indexing }: ImportProgress): Pick<LocalImportStatus, 'state' | 'phase' | 'message'> {
  if (caching.state === 'done') return { state: 'READY', message: 'The whole file is loaded.' };
  if (caching.state === 'running') {
    return {
      state: 'CACHING',
      phase: 'cache-materializing',
      message: 'Loading the file. Until that is done, the table holds only its first rows.',
    };
  }
  if (indexing.state === 'running')
    return { state: 'PREVIEW_ONLY', phase: 'index-building', message: 'Building the index.' };
  if (caching.state === 'failed') return { state: 'FAILED', message: caching.message };
  if (indexing.state === 'failed') return { state: 'INDEXING_FAILED', message: indexing.message };
  return indexing.state === 'done'
    ? { state: 'INDEXED_READY', message: 'The file can be browsed by region.' }
    : { state: 'PREVIEW_ONLY', message: 'The table holds only the first rows of the file.' };
}

function indexStatusOf({ caching, indexing }: ImportProgress): LocalImportStatus['indexStatus'] {
  if (indexing.state === 'done') return { state: 'ready' };
  // With every row at hand, nothing is left to retry or to wait for.
  if (caching.state === 'done' || indexing.state === 'idle') return undefined;
  return indexing.state === 'running' ? { state: 'building' } : { state: 'failed', message: indexing.message };
}

function sizeText(bytes: number): string {
  return bytes >= GIGABYTE ? `${(bytes / GIGABYTE).toFixed(1)} GB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}
