/*
 * Tests how BedStore keeps the table, the shown region and the import's status in step when
 * answers fail or come late. The store runs against a faked BigBed reader and HTTP answers given
 * by hand, so each test decides the order in which they arrive. The recorded loads tell which
 * database the table was switched to, and whether its columns were reloaded.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import type { LocalImportStatus, RegionRequest } from '#shared/local-import';
import { answer } from '../../screen.fixture';
import { CACHED, INDEXED, PREVIEW, setUpImportTab } from '../imports/import.fixture';
import { BedStore } from './bed-store';
import { BigBedReader, type BigBedRegionRead } from './big-bed-reader';

const SOURCE = 'local-bed:f';
const IMPORT = '/api-x/v1/desktop/local-beds/imports/open-1';
const BIG_BED = { ...INDEXED, format: 'bigbed', contentUrl: '/bytes' };
const REGION = { chromosome: 'chr17', start: 5, end: 9, label: 'BRCA1' };

/**
 * Answers with "17" where the tests ask for "chr17", so that the posted name shows which spelling
 * was used. Its one interval spans the whole requested region.
 */
async function readRegion(_url: string, { start, end }: RegionRequest): Promise<BigBedRegionRead> {
  return { chromosome: '17', fields: [], rows: [], features: [{ start, end, name: '' }], detectedGenomeBuild: 'hg19' };
}

/**
 * The store is ready only after the first status has been answered, since the format and the
 * import id come with the import.
 */
async function openTab(firstStatus: LocalImportStatus) {
  const { loads } = setUpImportTab(SOURCE, [BedStore, { provide: BigBedReader, useValue: { readRegion } }]);
  const store = TestBed.inject(BedStore);
  store.initialize({ sourceDatabaseId: SOURCE, statusUrl: 'status' });
  await answer('GET', '/status', firstStatus);
  return { store, loads };
}

async function loadWindow(store: BedStore, region: RegionRequest, status = 200) {
  // The handler is attached at once, so a failed load becomes the value "failed" and not an
  // unhandled rejection.
  const outcome = store.loadRegion(region).catch(() => 'failed');
  // Lets the faked BigBed read settle first, because the window is posted only after it.
  await vi.advanceTimersByTimeAsync(0);
  const sent = await answer('POST', `${IMPORT}/windows`, { ...region, databaseId: 'window', rowsLoaded: 1 }, status);
  return { sent, outcome: await outcome };
}

describe('BedStore', () => {
  it("posts a BigBed window under the file's own chromosome name, and reloads the columns both ways", async () => {
    const { store, loads } = await openTab(BIG_BED);
    expect((await loadWindow(store, REGION)).sent).toEqual({ ...REGION, chromosome: '17', fields: [], rows: [] });
    expect(store.detectedGenomeBuild()).toBe('hg19');

    // The table shows a window at this point, so going back to the whole file has to reload the
    // columns as well.
    void store.materializeFullCache();
    await answer('POST', `${IMPORT}/materialize`, { ...PREVIEW, format: 'bigbed' });
    expect(loads).toEqual(['window with columns', `${SOURCE} with columns`]);
    expect([store.regionScope(), store.visualFeatures()]).toEqual([null, []]);
  });

  it('keeps the region and its intervals when the next window fails', async () => {
    const { store } = await openTab(BIG_BED);
    await loadWindow(store, REGION);
    // The first region started at 5 and the failing one at 100, so a 5 below means that nothing
    // was overwritten.
    expect((await loadWindow(store, { ...REGION, start: 100, end: 200 }, 500)).outcome).toBe('failed');
    expect([store.regionScope()?.start, store.visualFeatures()[0]?.start]).toEqual([5, 5]);
  });

  it('drops a slow region once the whole file has been asked for', async () => {
    const { store, loads } = await openTab(INDEXED);
    // Both calls are left pending. The later one claims the table, and the region's answer, though
    // it arrives last, must not be shown.
    void store.loadRegion(REGION);
    void store.materializeFullCache();
    await answer('POST', `${IMPORT}/materialize`, PREVIEW);
    await answer('POST', `${IMPORT}/regions`, { ...REGION, databaseId: 'region', rowsLoaded: 1 });
    expect([store.regionScope(), loads]).toEqual([null, [SOURCE]]);
  });

  it.each([
    [false, [SOURCE]],
    [true, ['region']],
  ])('goes to the finished cache unless a region is shown (%s)', async (showsRegion, expectedLoads) => {
    const { store, loads } = await openTab(PREVIEW);
    if (showsRegion) {
      void store.loadRegion(REGION);
      await answer('POST', `${IMPORT}/regions`, { ...REGION, databaseId: 'region', rowsLoaded: 1 });
    }
    // Lets enough time pass for the next status request, which then reports the finished cache.
    await vi.advanceTimersByTimeAsync(5000);
    await answer('GET', '/status', CACHED);
    expect(loads).toEqual(expectedLoads);
  });
});
