/*
 * Checks the filter and the sort of ClinVar variants against five small rows. Each row takes its
 * position as its identity, so an expected result is just a list of positions, which proves both
 * which rows are left and in what order.
 */
import { expect, it } from 'vitest';
import type { ClinvarGeneVariant } from '#shared/gene-page';
import { type ClinvarFilter, filterClinvarVariants, sortClinvarVariants } from './clinvar-variants';

function row(pos: number, code?: string, alleleFrequency?: number, more = {}): ClinvarGeneVariant {
  const variant = { chr: '1', pos, ref: 'A', alt: 'C', variationId: pos };
  return { ...variant, clinicalSignificanceGuessed: code, alleleFrequency, ...more };
}

/**
 * Row 3 has neither code nor frequency, and rows 2 and 5 tie at a frequency of 0. The
 * splice_region of row 2 must not match a filter for splice, because effects are compared as whole
 * terms.
 */
const ROWS = [
  row(1, 'LP', 0.0003162, { annotation: 'missense & splice', clinicalDiseaseName: 'Hearing loss' }),
  row(2, 'P', 0, { annotation: 'splice_region' }),
  row(3),
  row(4, 'B', 1),
  row(5, 'US', 0),
];
const positions = (rows: ClinvarGeneVariant[]) => rows.map(({ pos }) => pos);

it('a row must pass every filter that is set', () => {
  const cases: [ClinvarFilter, number[]][] = [
    [{ minAf: null, maxAf: null }, [1, 2, 3, 4, 5]],
    [{ significance: ['lp', 'us'] }, [1, 5]],
    [{ phenotype: 'HEARING' }, [1]],
    [{ effects: ['splice'] }, [1]],
    [{ minAf: 0.0001, maxAf: 0.0003162 }, [1]],
    [{ maxAf: 0 }, [2, 3, 5]],
    [{ significance: ['p'], effects: ['missense'] }, []],
  ];
  for (const [filter, left] of cases) expect(positions(filterClinvarVariants(ROWS, filter))).toEqual(left);
});

it('an unknown frequency sorts below 0, and ties keep their order both ways', () => {
  // Row 3 counts as -1 here, and 2 stays before 5 in either direction.
  expect(positions(sortClinvarVariants(ROWS, 'af', true))).toEqual([3, 2, 5, 1, 4]);
  expect(positions(sortClinvarVariants(ROWS, 'af', false))).toEqual([4, 1, 2, 5, 3]);
  expect(positions(sortClinvarVariants([row(10), row(9)], 'position', true))).toEqual([9, 10]);
});
