/*
 * Runs the rules of the gene pages on small hand-made records and compares the results with
 * literal values. The filter, sort, bin and threshold tests share the rows in `ROWS`, which `row`
 * builds and `positions` reduces to their numbers, so that a failure shows which row moved or went
 * missing. The rules return new arrays and leave `ROWS` as it is, so the tests may run in any
 * order. Where only the bins' ranges matter, `frequencyBins([])` supplies them with zero counts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ClinvarGeneVariant } from '#shared/gene-page';
import {
  bg,
  type ClinvarFilter,
  clinvar_link,
  clinvarTopPhenotype,
  filterClinvarVariants,
  formatAf,
  frequencyBins,
  getLogHeight,
  inheritanceModes,
  sortClinvarVariants,
  sortTranscripts,
  thresholdFreq,
  thresholdPositionPercent,
  yAxisMax,
} from '#shared/genes';

function row(pos: number, code?: string, alleleFrequency?: number, more = {}): ClinvarGeneVariant {
  const variant = { chr: '1', pos, ref: 'A', alt: 'C', variationId: pos };
  return { ...variant, clinicalSignificanceGuessed: code, alleleFrequency, ...more };
}

/**
 * Each row holds an edge: 1 lies exactly on a bin's boundary, 2 and 5 tie at 0, 3 has neither
 * class nor frequency, and 4 lies at the excluded end of the last bin.
 */
const ROWS = [
  row(1, 'LP', 0.0003162, { annotation: 'missense & splice', clinicalDiseaseName: 'Hearing loss' }),
  row(2, 'P', 0, { annotation: 'splice_region' }),
  row(3),
  row(4, 'B', 1),
  row(5, 'US', 0),
];
const positions = (rows: ClinvarGeneVariant[]) => rows.map(({ pos }) => pos);

test('a small frequency keeps three digits', () => {
  // 0.0001234 has a logarithm that floors to -4, so it gets 2 + 4 = 6 decimals. Trailing zeros are
  // then cut, as from 0.00000120.
  const values = [undefined, 0, 1, 0.5, 0.123456, 0.001, 0.0001234, 0.00099, 0.0000012];
  assert.equal(values.map(formatAf).join(' '), '- 0 1 0.5 0.1235 0.001 0.000123 0.00099 0.0000012');
});

test('a row must pass every filter that is set', () => {
  const cases: [ClinvarFilter, number[]][] = [
    [{ minAf: null, maxAf: null }, [1, 2, 3, 4, 5]],
    [{ significance: ['lp', 'us'] }, [1, 5]],
    [{ phenotype: 'HEARING' }, [1]],
    [{ effects: ['splice'] }, [1]],
    [{ minAf: 0.0001, maxAf: 0.0003162 }, [1]],
    [{ maxAf: 0 }, [2, 3, 5]],
    [{ significance: ['p'], effects: ['missense'] }, []],
  ];
  // Effects match as whole terms, so "splice" leaves out row 2's "splice_region". Row 3 passes
  // `maxAf: 0` because its missing frequency counts as 0.
  for (const [filter, left] of cases) assert.deepEqual(positions(filterClinvarVariants(ROWS, filter)), left);
});

test('an unknown frequency sorts below 0, and ties keep their order both ways', () => {
  assert.deepEqual(positions(sortClinvarVariants(ROWS, 'af', true)), [3, 2, 5, 1, 4]);
  // Reversing the ascending result would put 5 before 2; negating the comparison leaves the tie
  // alone.
  assert.deepEqual(positions(sortClinvarVariants(ROWS, 'af', false)), [4, 1, 2, 5, 3]);
  assert.deepEqual(positions(sortClinvarVariants([row(10), row(9)], 'position', true)), [9, 10]);
});

test('a bin holds its start and not its end, and only the five known classes', (t) => {
  // Row 3 falls into the first bin without a known class, which is logged; the mock keeps that out
  // of the test's output.
  t.mock.method(console, 'log', () => {});
  const filled = frequencyBins(ROWS).filter(({ benign, vus, pathogenic }) => benign + vus + pathogenic > 0);
  assert.deepEqual(filled, [
    { label: '< 0.00001', rangeStart: 0, rangeEnd: 0.00001, benign: 0, vus: 1, pathogenic: 1 },
    { label: '0.0003 - 0.001', rangeStart: 0.0003162, rangeEnd: 0.001, benign: 0, vus: 0, pathogenic: 1 },
  ]);
});

test('the threshold is the most common harmful variant, and 0 is one', () => {
  assert.deepEqual([ROWS, ROWS.slice(1), ROWS.slice(2), [row(1, 'P')]].map(thresholdFreq), [
    0.0003162,
    0,
    undefined,
    undefined,
  ]);
  // 0.0005 lies about 0.398 of the way through the fifth of 11 bins on the logarithmic scale:
  // 4.398 / 11 is 39.98%. 0.001 also ends that bin, as the end is included here, and gives 5 / 11.
  const places = [0.0005, 0.001, 0.000001, 2, 0, undefined].map((at) =>
    thresholdPositionPercent(frequencyBins([]), at),
  );
  assert.equal(places.map((place) => place.toFixed(2)).join(' '), '39.98 45.45 4.55 100.00 0.00 0.00');
});

test('bars stand on a logarithmic axis that ends at a power of ten', () => {
  const axisFor = (vus: number) => yAxisMax(frequencyBins([]).map((bin) => ({ ...bin, vus })));
  assert.deepEqual([0, 1, 1000, 6000].map(axisFor), [10, 10, 1000, 10000]);
  assert.deepEqual(
    [0, 1, 1000, 10000].map((count) => getLogHeight(count, 10000)),
    [0, 2, 75, 100],
  );
});

test("a count links to ClinVar's search for its type and class, where there is one", () => {
  assert.equal(
    clinvar_link('GJB2', 'splice_variant', 'LB')?.replace(/"criteria.*"reviewed/, '…'),
    '/clinvar/?term=GJB2%5BGene+Name%5D+AND+' +
      '("splice acceptor variant"[molecular+consequence]+OR+"splice donor variant"[molecular+consequence])+AND+' +
      '((%22clinsig+likely+benign%22%5BProperties%5D)+AND+((… by expert panel"[Review status])))',
  );
  // The chain ends in undefined only if all three calls do: for an unknown type, an empty gene and
  // a code that is not "US".
  assert.equal(
    clinvar_link('GJB2', 'other', 'P') ?? clinvar_link('', 'missense', 'P') ?? clinvar_link('GJB2', 'missense', 'U'),
    undefined,
  );
});

test('a cell is shaded by its share of the largest count', () => {
  // Half of 255 rounds to 128, hex 80. A count of 1 rounds to a padded "00", while 0 gets no
  // colour at all.
  assert.deepEqual(
    [1000, 500, 1, 0].map((count) => bg(count, 1000, '#ef4444')),
    ['#ef4444ff', '#ef444480', '#ef444400', 'inherit'],
  );
  assert.equal(bg(1, 4, 'var(--red)'), 'color-mix(in srgb, var(--red) 25%, transparent)');
});

test('transcripts stand by MANE, then NM_, then name', () => {
  const ids = ['NM_2', 'ENST2', 'XM_1', 'NM_1', 'ENST9', 'NM_9'];
  const sorted = sortTranscripts(ids.map((id) => ({ id, maneSelect: id.endsWith('9') })));
  assert.deepEqual(
    sorted.map(({ id }) => id),
    ['NM_9', 'ENST9', 'NM_1', 'NM_2', 'ENST2', 'XM_1'],
  );
});

test("the top phenotype is CGD's, then GenCC's best established, then ClinVar's commonest real one", () => {
  for (const [condition, classes, names, expected] of [
    ['Deafness', ['DEFINITIVE'], ['a'], 'Deafness'],
    ['', ['SUPPORTIVE', 'STRONG'], ['a'], 'of STRONG'],
    ['', ['MODERATE', 'LIMITED'], ['rarer', 'Hearing_loss', 'Not provided'], 'Hearing loss'],
    ['', [], ['not_specified', 'not_provided'], undefined],
  ] as const) {
    // The index serves as the count, so later names are commoner: "Not provided" leads with 2 but
    // is dropped, and "Hearing_loss" follows with 1.
    const phenotypes = names.map((phenotype, count) => ({ phenotype, count }));
    const gene = { symbol: 'GJB2', geneCgdData: { condition }, clinvarGeneSummary: { phenotypes } };
    const entries = classes.map((code) => ({ classificationTitle: code, diseaseTitle: `of ${code}` }));
    assert.equal(clinvarTopPhenotype({ gene, genCcData: { entries } }), expected);
  }
});

test('each known mode of inheritance is named once', () => {
  const entries = ['AR', 'Unknown', undefined, 'AR'].map((inheritanceMode) => ({ inheritanceMode }));
  // The trailing comma leaves an empty piece, which must not become a mode.
  const gene = { symbol: 'GJB2', geneCgdData: { inheritance: 'AD/AR; Digenic,' } };
  assert.deepEqual(inheritanceModes({ gene, genCcData: { entries } }), ['AR', 'AD', 'Digenic']);
});
