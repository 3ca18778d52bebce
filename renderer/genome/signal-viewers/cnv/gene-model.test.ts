/*
 * Feeds hand-made BED12 rows to `parseGeneFeature` and checks how it splits them, then asks
 * `coverageText` about brushes over the same gene. `geneOn` builds that gene, with strand and
 * coding span to choose.
 */
import { assert, expect, it } from 'vitest';
import type { Interval } from './cnv-view';
import { coverageText, parseGeneFeature } from './gene-model';

/** Exons at 100-200, 500-1200 and 1800-2500. */
function geneOn(strand: string, coding = '1000\t2000') {
  const gene = parseGeneFeature({
    start: 100,
    end: 2500,
    rest: `G\t0\t${strand}\t${coding}\t0\t3\t100,700,700,\t0,400,1700,`,
  });
  assert(gene);
  return gene;
}
const ranges = (parts: Interval[]) => parts.map(({ start, end }) => `${start}-${end}`).join(' ');

it.each([
  ['+', [2, 3], '100-200 500-1000', '2000-2500'],
  ['-', [2, 1], '2000-2500', '100-200 500-1000'],
])('counts all exons from the 5′ end of the %s strand', (strand, numbers, fivePrime, threePrime) => {
  const { exons, introns, utr5, utr3 } = geneOn(strand);
  // Exon 100-200 lies wholly before the coding start at 1000, yet keeps its number, so the first
  // coding part is 2 on + and, counted from the right, also 2 on -.
  expect(exons.map(({ number }) => number)).toEqual(numbers);
  expect([exons, introns, utr5, utr3].map(ranges)).toEqual([
    '1000-1200 1800-2000',
    '200-500 1200-1800',
    fivePrime,
    threePrime,
  ]);
});

it('reads rows that lack something', () => {
  // An empty coding span leaves no exons, so the three blocks all land in `utr3`.
  expect(geneOn('+', '100\t100')).toMatchObject({ exons: [], utr5: [], utr3: { length: 3 } });
  expect(parseGeneFeature({ start: 1, end: 9 })).toMatchObject({ name: 'unknown', exons: [], introns: [] });
  expect(parseGeneFeature({ start: 1, end: 9, rest: 'G\t0\t+\tx' })).toBeUndefined();
});

// The gene is on the - strand, so the brush 1100-1900 meets exon 2 before exon 1; the text sorts
// them.
it.each([
  [0, 3000, 'Whole gene'],
  [1100, 1900, 'Exons: 1, 2'],
  [600, 900, 'Introns / UTRs only'],
])('tells what a brush from %d to %d holds', (start, end, text) => {
  expect(coverageText(geneOn('-'), { start, end })).toBe(text);
});

it('claims no untranslated region of a gene without a protein', () => {
  const gene = geneOn('+', '100\t100');
  expect(coverageText(gene, { start: 600, end: 900 })).toBe('Part of a noncoding gene');
});
