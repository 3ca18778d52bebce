/*
 * Checks the derived coverage percentages and that the gene filter meets them exactly at its
 * bounds.
 */
import { expect, it } from 'vitest';
import { filterGenes } from '../../genome/coverage/coverage-rows';
import { COVERAGE_GENES, coverageAround } from './coverage-genes';

it('keeps the percentages between 0 and 100, with one decimal', () => {
  expect(Object.values(coverageAround(99.9))).toEqual([100, 100, 100, 99.9, 97.9, 94.9, 84.9, 69.9, 49.9, 19.9]);
  expect(Object.values(coverageAround(60))).toEqual([75, 70, 65, 60, 58, 55, 45, 30, 10, 0]);
});

// The bounds are inclusive. At 100x a gene with 100 at 20x drops to exactly 85 and stays, whereas
// PTEN goes from 99.9 to 84.9 and falls out.
it.each([
  [20, '>=', 95, 'BRCA1 BRCA2 TP53 PTEN'],
  [20, '<=', 99.9, 'BRCA2 EGFR PTEN'],
  [100, '>=', 85, 'BRCA1 TP53'],
  [1000, '<=', 19.9, 'BRCA2 EGFR PTEN'],
  [1000, '<=', 0, ''],
] as const)('at %dx, %s %d keeps %s', (threshold, operator, cdsPercent, kept) => {
  const genes = filterGenes(COVERAGE_GENES, { panel: null, text: '', operator, cdsPercent }, threshold);
  expect(genes.map(({ symbol }) => symbol).join(' ')).toBe(kept);
});
