/*
 * Pins down how ranges are parsed, compared, measured and filtered. Parsed ranges and kept regions
 * are joined into one text, so their order counts as well as their content.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { filterRegions, formatSize, overlapMetrics, parseRangeString, type RegionFilters } from '#shared/variant';

test('a range is read as it was typed', () => {
  // The type comes last, and is missing where none was recognised. An empty text means that no
  // range came back.
  for (const [text, expected] of [
    ['del 7-72846244-74187855', '7 72846244 74187855 hg19 DEL'],
    [' chr7:72,846,244-74,187,855 dup ', 'chr7 72846244 74187855 hg19 DUP'],
    ['dup 1:100-200 del', '1 100 200 hg19 DUP'],
    ['Dup_7_100_200', '7 100 200 hg19 DUP'],
    ['del:X:100-200', 'X 100 200 hg19 DEL'],
    ['del:chr6_GL000250v2_alt:100-200', 'chr6_GL000250v2_alt 100 200 hg19 DEL'],
    ['chr6_cox_hap2:100-200', 'chr6_cox_hap2 100 200 hg19'],
    ['7:100-200del', '7 100 200 hg19 DEL'],
    ['chr7 foo 123 bar 456', 'chr7 123 456 hg19'],
    ['7:100-200-300', '7 100 300 hg19'],
    ['7:1000', '7 100 0 hg19'],
    ['INV 7:100-200', 'INV 7 200 hg19'],
    ['deletion 7:100-200', 'etion 7 200 hg19 DEL'],
    ['7:1.5-2.5', '7 15 25 hg19'],
    ['7:100-200 deletion', ''],
    ['del', ''],
    [`${'1'.repeat(2000)}x`, ''],
  ] as const) {
    assert.equal(Object.values(parseRangeString(text, 'hg19') ?? {}).join(' '), expected, text);
  }
});

test('ranges overlap in either direction, and not when they only touch', () => {
  // The first range is given backwards and read as 100 to 300. Together the two reach from 100 to
  // 500, and they share 250 to 300.
  const { a, b, span, overlapStart, overlapLength } = overlapMetrics(
    { start: 300, end: 100 },
    { start: 250, end: 500 },
  );
  assert.deepEqual([a, b, span, overlapStart, overlapLength], [100, 300, 400, 250, 50]);
  assert.equal(overlapMetrics({ start: 1, end: 5 }, { start: 9, end: 20 }).overlapLength, 0);
  assert.equal(overlapMetrics({ start: 5, end: 5 }, { start: 5, end: 5 }).span, 1);
});

test('sizes take their unit', () => {
  // The unit is chosen before rounding: 999,999 is below a million, so it stays in kb.
  assert.deepEqual([999, 1000, 999_999, 1_500_000].map(formatSize), ['999 bp', '1.0 kb', '1000.0 kb', '1.5 Mb']);
});

test('each filter keeps its bounds, and sifts only the records that it is about', () => {
  const region = (id: string, end: number, more = {}) => ({ id, chr: '1', start: 0, end, ...more });
  // Against the range of 1000 bases used below, 100 and 10,000 are exactly a tenth and ten times
  // its size, and 10,001 is just beyond.
  const regions = [
    region('tenth', 100, { type: 'DEL' }),
    region('tenfold', 10_000, { svType: '', type: 'DEL' }),
    region('huge', 10_001),
    region('common', 1000, { af: 0.01, ac: 1, an: 100 }),
    region('uncounted', 1000, { af: null, ac: null, an: null }),
    region('likely', 1000, { variationId: 1, alleleId: 1, clinicalSignificance: 'Likely pathogenic' }),
    region('unrated', 1000, { variationId: 2, alleleId: 2 }),
  ];
  // Size 0 lifts the size limit. An empty svType still wins over type, so "tenfold" is no DEL. A
  // frequency of 0.01 is already common, and null counts as rare; records without frequency fields
  // pass either way.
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
    const kept = filterRegions(regions, { start: 1000, end: 2000 }, filters);
    assert.equal(kept.map(({ id }) => id).join(' '), expected, JSON.stringify(filters));
  }
  // With no range to compare sizes with, even "huge" stays.
  assert.equal(filterRegions(regions, undefined).length, regions.length);
});
