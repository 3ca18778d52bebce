/*
 * Pins the bounds of the frequency bands, the two number formats, and the range of allele counts
 * that is stressed.
 */
import { expect, it } from 'vitest';
import { formatAf, getAcColorClasses, getAfCellClasses } from './population-frequencies';

it.each([
  [null, 'N/A', 'bg-base-300'],
  [0, '0.00', 'bg-base-300'],
  [0.000012, '1.20e-5', 'bg-zone-p'],
  [0.0001, '1.00e-4', 'bg-zone-p'],
  [0.001, '1.00e-3', 'bg-tier-2'],
  [0.01, '0.01000', 'bg-amber'],
  [0.05, '0.05000', 'bg-splice-weakest'],
  [0.065, '0.06500', 'bg-points-cell-b3'],
])('a frequency of %s reads %s', (af, text, fill) => {
  // The first class is the fill. A frequency equal to a bound falls in the band below it.
  expect([formatAf(af), getAfCellClasses(af).split(' ')[0]]).toEqual([text, fill]);
});

it('stresses one to five alleles', () => {
  expect([null, 0, 1, 5, 6].map((ac) => getAcColorClasses(ac).includes('text-error'))).toEqual([
    false,
    false,
    true,
    true,
    false,
  ]);
});
