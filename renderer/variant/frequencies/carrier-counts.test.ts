/*
 * Checks the parsing of count series, and the scale, average and number of bars that are derived
 * from them.
 */
import { expect, it } from 'vitest';
import { alleleBalance, binCounts } from './carrier-counts';

it('an empty piece of a series is 0, and one that is no number is dropped', () => {
  expect(binCounts('1|| 2 |x|3')).toEqual([1, 0, 2, 3]);
});

it("the allele balance is the mean of its bins' middles, on a scale a tenth above the highest", () => {
  // The highest count 42 gives 46.2, rounded up to 47. One carrier in bin 10 averages 10.5 * 0.05
  // = 0.525. Without carriers the scale falls back to 10.
  for (const [data, yMax, average, bars] of [
    ['0|0|0|1|7|17|35|42|40|32|7|5|1|0|0|0|0|0|0|0', 47, '0.390', 10],
    ['0|0|0|0|0|0|0|0|0|0|1', 2, '0.525', 1],
    [[0, 0], 10, '0.000', 0],
    [[], 10, '0.000', 0],
  ] as const) {
    const balance = alleleBalance(data);
    expect([balance.yMax, balance.averageAlleleBalance, balance.chartBars.length]).toEqual([yMax, average, bars]);
  }
});
