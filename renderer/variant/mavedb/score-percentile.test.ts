/*
 * Checks the percentile of scores below, between, on and above the known quantiles, and of
 * distributions with very few of them.
 */
import { expect, it } from 'vitest';
import { scorePercentile } from './score-percentile';

it('a percentile lies between the known quantiles, and needs two of them', () => {
  const known = { min: 0, median: 1, p75: 1, max: 2 };
  // The median and p75 are both 1, so a score of 1 gets the lower of the two, 50. From there 1.5
  // is halfway between 75 and 100.
  expect([-1, 0.5, 1, 1.5, 9].map((score) => scorePercentile(known, score))).toEqual([0, 25, 50, 87.5, 100]);
  expect(scorePercentile({ p05: 3, p95: 4 }, 0)).toBe(5);
  expect(scorePercentile({ median: 1 }, 1)).toBe(undefined);
});
