/*
 * Drives the store through a tab's life with faked requests and timers: polling, statistics,
 * regions, genome choice, annotation and closing. A helper opens the tab and can answer its first
 * status request. Each test then moves the clock, answers requests in a chosen order, and checks
 * the store's signals, the table loads and the requests left over. The order of answers is the
 * point of several tests, as late ones must not undo newer state.
 */
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { describe, expect, it, vi } from 'vitest';
import type { LocalImportStatus } from '#shared/local-import';
import { takeRequests } from '../../frame/api/api.fixture';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { answer } from '../../screen.fixture';
import { CACHED, INDEXED, PREVIEW, setUpImportTab } from '../imports/import.fixture';
import { VcfStore } from './vcf-store';

/**
 * The id contains a slash on purpose: the status path must carry it encoded as %2F, or it would
 * split into two segments.
 */
const SOURCE = 'local-vcf:a/b';
const STATUS = '/api-x/v1/desktop/local-files/imports/a%2Fb/status';
const IMPORT = '/api-x/v1/desktop/local-files/imports/open-1';
const ANNOTATIONS = '/api-x/v1/desktop/annotations';
const REGION = { chromosome: '17', start: 5, end: 9, label: 'BRCA1' };

/**
 * Without a first status, the first status request is left for the test to answer. The loads list
 * records what the table was told to fetch, and notices holds the messages on display.
 */
async function openTab(firstStatus?: LocalImportStatus, sourceDatabaseId = SOURCE) {
  const notices = new Set<string>();
  const toastr = {
    // The text doubles as the toast's id: add returns the set, which is truthy, so the expression
    // yields the text, and remove can later delete by it.
    info: (text: string) => ({ toastId: notices.add(text) && text }),
    remove: (text: string) => notices.delete(text),
  };
  const { loads } = setUpImportTab(sourceDatabaseId, [VcfStore, { provide: ToastrService, useValue: toastr }]);
  const store = TestBed.inject(VcfStore);
  store.initialize({ sourceDatabaseId, statusUrl: null });
  if (firstStatus) await answer('GET', STATUS, firstStatus);
  return { store, loads, notices, published: TestBed.inject(WorkspaceViewStore).localImportStatusList };
}

async function loadRegion(store: VcfStore) {
  // Not awaited, because the promise cannot settle before the answer below is given.
  void store.loadRegion(REGION);
  await answer('POST', `${IMPORT}/regions`, { ...REGION, databaseId: 'region', rowsLoaded: 2 });
}

describe('VcfStore', () => {
  // The first id has the right prefix but names no import, the second belongs to another kind of
  // file.
  it.each(['local-vcf:', 'local-bed:x'])('never polls for the database %s', async (databaseId) => {
    await openTab(undefined, databaseId);
    expect(takeRequests()).toEqual([]);
  });

  it('polls through failures until the file is in, then fetches the same page again', async () => {
    const { store, loads, published } = await openTab(PREVIEW);
    await vi.advanceTimersByTimeAsync(5000);
    // The failed poll must leave the last status in place and be followed by another one after the
    // same five seconds. The wait is split into 4999 ms and 1 ms to show that it comes neither
    // earlier nor later.
    await answer('GET', STATUS, {}, 500);
    expect(store.status()).toEqual(PREVIEW);
    await vi.advanceTimersByTimeAsync(4999);
    expect(takeRequests('/status')).toEqual([]);
    expect(loads).toEqual([]);

    await vi.advanceTimersByTimeAsync(1);
    await answer('GET', STATUS, CACHED);
    await vi.advanceTimersByTimeAsync(60_000);
    // A minute without a further request shows that polling has ended with the cached file.
    expect(takeRequests('/status')).toEqual([]);
    expect(published()).toEqual([CACHED]);
    expect(loads).toEqual(['same page']);
  });

  // The import can vanish after a first good status or before any, so the 410 answers either the
  // second poll or the first.
  it.each([PREVIEW, undefined])('stops polling an import that is gone, and says why', async (firstStatus) => {
    const { store } = await openTab(firstStatus);
    if (firstStatus) await vi.advanceTimersByTimeAsync(5000);
    await answer('GET', STATUS, { detail: 'The cache was cleared.' }, 410);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(takeRequests('/status')).toEqual([]);
    expect(store.status()).toMatchObject({ state: 'FAILED', message: 'The cache was cleared.' });
    // The preview's phase must not live on in the failed status, where it would still describe
    // work in progress.
    expect(store.status()?.phase).toBeUndefined();
  });

  it("replaces the preview's statistics even when they are still under way when the cache is ready", async () => {
    const { store } = await openTab(PREVIEW);
    const [ofPreview] = takeRequests('/stats');
    await vi.advanceTimersByTimeAsync(5000);
    await answer('GET', STATUS, CACHED);
    // The request for the preview's statistics must be cancelled, or its late answer could replace
    // the full ones.
    expect(ofPreview?.cancelled).toBe(true);
    await answer('GET', `${IMPORT}/stats`, { partial: false });
    expect(store.stats.value()).toEqual({ partial: false });
    // The new statistics are asked for once, not again after their answer.
    expect(takeRequests('/stats')).toEqual([]);
  });

  it('asks again for statistics that failed', async () => {
    const { store } = await openTab(PREVIEW);
    await answer('GET', `${IMPORT}/stats`, {}, 500);
    await vi.advanceTimersByTimeAsync(5000);
    // The status is the same as before, so it is the earlier failure that prompts the new request.
    await answer('GET', STATUS, PREVIEW);
    await answer('GET', `${IMPORT}/stats`, { partial: true });
    expect(store.stats.value()).toEqual({ partial: true });
  });

  it("reads a loaded region's raw lines, and drops the region for the full cache", async () => {
    const { store, loads } = await openTab(INDEXED);
    await loadRegion(store);
    store.loadRawBodyPreview();
    // No range is passed, so the body sent must be the loaded region itself.
    expect(await answer('POST', `${IMPORT}/regions/raw`, { lines: [] })).toEqual(REGION);

    void store.materializeFullCache();
    await answer('POST', `${IMPORT}/materialize`, PREVIEW);
    expect(store.regionScope()).toBeNull();
    expect(loads).toEqual(['region', SOURCE]);
    // The index alone needed no polling; the materialize answer is a preview again, so polling has
    // to start anew, and just once.
    expect(takeRequests('/status')).toHaveLength(1);
  });

  // Positions found for a gene on one genome mean another place on the other, so the region cannot
  // be kept.
  it("drops a gene's region once the file counts as on another genome", async () => {
    const { store, loads } = await openTab({ ...INDEXED, genomeBuild: 'hg38', genomeBuildAssumed: true });
    await loadRegion(store);
    void store.chooseGenome('hg19');
    await answer('PUT', `${IMPORT}/genome`, { ...INDEXED, databaseId: SOURCE, genomeBuild: 'hg19' });
    // The table's reload with columns waits for the layers, so these requests are answered first;
    // moving the clock by 0 then lets the pending promises settle.
    for (const request of takeRequests('/layers')) request.flush([]);
    await vi.advanceTimersByTimeAsync(0);
    expect([store.regionScope(), loads]).toEqual([null, ['region', `${SOURCE} with columns`]]);
  });

  it('drops a slow region once the whole file has been asked for', async () => {
    const { store, loads } = await openTab(INDEXED);
    void store.loadRegion(REGION);
    void store.materializeFullCache();
    await answer('POST', `${IMPORT}/materialize`, PREVIEW);
    // The region's answer arrives after the full load was asked for. It must neither set the scope
    // nor load the region into the table.
    await answer('POST', `${IMPORT}/regions`, { ...REGION, databaseId: 'region', rowsLoaded: 2 });
    expect([store.regionScope(), loads]).toEqual([null, [SOURCE]]);
  });

  it('drops the late answer of a poll that a restart has superseded', async () => {
    const { store } = await openTab(PREVIEW);
    await vi.advanceTimersByTimeAsync(5000);
    // Taken but not answered yet, so that the restart overtakes it.
    const [late] = takeRequests('/status');
    void store.retryIndexing();
    await answer('POST', `${IMPORT}/reindex`, INDEXED);
    await answer('GET', STATUS, INDEXED);

    // Were this answer accepted, the status would fall back to the preview and polling would begin
    // again.
    late?.flush(PREVIEW);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(store.status()).toEqual(INDEXED);
    expect(takeRequests('/status')).toEqual([]);
  });

  it('deletes its import when closed, and then neither asks nor publishes anything', async () => {
    const { store, loads, published } = await openTab(PREVIEW);
    await vi.advanceTimersByTimeAsync(5000);
    void store.materializeFullCache();
    // Holds the requests still open when the tab closes, to be answered afterwards.
    const underWay = takeRequests();
    store.dispose();
    // Even a failed deletion must not bring the store back to work.
    await answer('DELETE', IMPORT, {}, 500);

    for (const request of underWay) request.flush(CACHED);
    await vi.advanceTimersByTimeAsync(60_000);
    expect([takeRequests(), published(), loads]).toEqual([[], [], []]);
  });

  // A job that ran into its quota reloads the table just as a finished one does, and a failed job
  // leaves it on the region.
  it.each([
    ['READY', ['region', `${SOURCE} with columns`]],
    ['QUOTA_EXCEEDED', ['region', `${SOURCE} with columns`]],
    ['FAILED', ['region']],
  ])('follows an annotation job that ends %s', async (state, expectedLoads) => {
    const { store, loads, notices } = await openTab({ ...INDEXED, databaseId: SOURCE });
    await loadRegion(store);
    void store.annotate([{ sourceId: 'clinvar', columns: ['rs'] }]);
    await answer('POST', `${ANNOTATIONS}/imports/open-1/annotate`, { jobId: 'j', state: 'QUEUED' });
    await answer('GET', `${ANNOTATIONS}/jobs/j/status`, { state: 'RUNNING' });
    await vi.advanceTimersByTimeAsync(2000);
    await answer('GET', `${ANNOTATIONS}/jobs/j/status`, { state });
    for (const request of takeRequests('/layers')) request.flush([{ sourceId: 'clinvar' }]);

    // It began two seconds ago, and is to be read.
    await vi.advanceTimersByTimeAsync(2900);
    // Two seconds have passed since the notice appeared, so 2.9 more make 4.9 and it must still be
    // there. The next 0.2 take it past five seconds, and it is gone.
    expect(notices.size).toBe(1);
    await vi.advanceTimersByTimeAsync(200);
    expect(notices.size).toBe(0);

    await vi.advanceTimersByTimeAsync(60_000);
    expect(takeRequests('/status')).toEqual([]);
    expect(loads).toEqual(expectedLoads);
    // Gives one layer where the table was reloaded and none after a failure, as the loads then
    // hold just the region.
    expect(store.annotationLayers()).toHaveLength(expectedLoads.length - 1);
  });
});
