/*
 * Runs one small set of records through `filterRegions` with different filters and compares the
 * ids that are left, in order. The records sit on the edges of the size and frequency bounds or
 * lack the value that a filter reads.
 */
import { expect, it } from 'vitest';
import { filterRegions, type RegionFilters } from './region-filters';

it('each filter keeps its bounds, and sifts only the records that it is about', () => {
  // Start is 0, so `end` is also the length of the region.
  const region = (id: string, end: number, more = {}) => ({ id, chr: '1', start: 0, end, ...more });
  const regions = [
    region('tenth', 100, { type: 'DEL' }),
    region('tenfold', 10_000, { svType: '', type: 'DEL' }),
    region('huge', 10_001),
    region('common', 1000, { af: 0.01, ac: 1, an: 100 }),
    region('uncounted', 1000, { af: null, ac: null, an: null }),
    region('likely', 1000, { variationId: 1, alleleId: 1, clinicalSignificance: 'Likely pathogenic' }),
    region('unrated', 1000, { variationId: 2, alleleId: 2 }),
  ];
  const cases: [RegionFilters, string][] = [
    [{}, 'tenth tenfold common uncounted likely unrated'],
    [{ size: 0 }, 'tenth tenfold huge common uncounted likely unrated'],
    [{ type: 'DEL' }, 'tenth'],
    [{ size: 2, frequency: 'RARE' }, 'uncounted likely unrated'],
    [{ size: 2, frequency: 'COMMON' }, 'common likely unrated'],
    [{ size: 2, pathogenicity: 'PATHOGENIC_ONLY' }, 'common uncounted likely'],
    [{ size: 2, pathogenicity: 'BENIGN_ONLY' }, 'common uncounted'],
  ];
  for (const [filters, expected] of cases) {
    // The CNV is 1000 long. At the default factor of 10, lengths 100 and 10,000 are just kept,
    // while 10,001 has a ratio of 10.001 and goes.
    const kept = filterRegions(regions, { start: 1000, end: 2000 }, filters);
    expect(kept.map(({ id }) => id).join(' '), JSON.stringify(filters)).toBe(expected);
  }
  // Without a CNV there is nothing to compare sizes with, so even the huge region stays.
  expect(filterRegions(regions, undefined).length).toBe(regions.length);
});
