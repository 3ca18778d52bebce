/*
 * Checks the ticks of padded ranges, including a single value and none, and the fixed point of a
 * zoom.
 */
import { expect, it } from 'vitest';
import { fractionOf, genTicks, rangeOf, zoomedRange } from './plot-range';

it.each([
  [[0.02, 0.1], 9, '0.02', '0.10'],
  [[0.05], 11, '0.040', '0.060'],
  [[0], 9, '-0.20', '0.20'],
  [[2e7, 4e7], 13, '18000000', '42000000'],
  [[], 0, undefined, undefined],
])('gives the values %j %d ticks', (values, count, first, last) => {
  const labels = genTicks(rangeOf(values), 8).map(({ label }) => label);
  expect([labels.length, labels[0], labels.at(-1)]).toEqual([count, first, last]);
});

// The anchor lies at value 20; half the width gives 15 to 35, where 20 is still a quarter of the
// way.
it('zooms about the anchor', () => {
  const zoomed = zoomedRange({ min: 10, max: 50 }, 0.5, 0.25);
  expect([zoomed.max - zoomed.min, fractionOf(zoomed, 20)]).toEqual([20, 0.25]);
});
