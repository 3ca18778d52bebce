/*
 * Checks which statuses end the polling and how long the others wait, through nextPollDelay alone
 * and without timers.
 */
import { describe, expect, it } from 'vitest';
import type { LocalImportStatus } from '#shared/local-import';
import { nextPollDelay } from './import-status';
import { importStatus } from './import.fixture';

describe('the next poll of an import', () => {
  // The order of tests in isFinal decides the mixed cases: a running phase outweighs
  // INDEXING_FAILED and gives 1000, whereas FAILED or a ready cache outweighs the phase and gives
  // null.
  it.each<[Partial<LocalImportStatus>, number | null]>([
    [{ state: 'CACHING' }, 1000],
    [{ state: 'CACHING', capabilities: { interactiveReady: true } }, 5000],
    [{ state: 'PREVIEW_ONLY', indexStatus: { state: 'building' }, capabilities: { previewReady: true } }, 5000],
    [{ state: 'PREVIEW_ONLY', phase: 'cache-materializing' }, 1000],
    [{ state: 'INDEXING_FAILED', phase: 'index-building' }, 1000],
    [{ state: 'PREVIEW_ONLY', indexStatus: { state: 'failed' } }, null],
    [{ state: 'INDEXED_READY' }, null],
    [{ state: 'FAILED', phase: 'cache-materializing' }, null],
    [{ state: 'CACHING', phase: 'cache-materializing', cacheReady: true }, null],
  ])('after %j comes in %s ms', (fields, delay) => {
    expect(nextPollDelay(importStatus(fields))).toBe(delay);
  });
});
