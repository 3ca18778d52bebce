/*
 * Checks the padding of a range, the choice and labels of round ticks, and that zooming holds its
 * fixed point.
 */
import { expect, it } from 'vitest';
import { paddedRange, ticks, zoomRange } from './plot-scale';

// Equal values have no span to take a share of, so their own size serves: 0.15 times 20 gives the
// margin of 3, and 0 counts as 1.
it.each([
  [[], null],
  [
    [2, 4, 3],
    [1.9, 4.1],
  ],
  [[-20], [-23, -17]],
  [
    [0, 0],
    [-0.15, 0.15],
  ],
])('puts a range around %j', (values, expected) => {
  const range = paddedRange(values, 0.05);
  expect(range?.map((bound) => Number(bound.toFixed(9))) ?? null).toEqual(expected);
});

it.each([
  [0, 1, 8, '0.0 0.1 0.2 0.3 0.4 0.5 0.6 0.7 0.8 0.9 1.0'],
  [0, 1, 6, '0.0 0.2 0.4 0.6 0.8 1.0'],
  [-0.3, 0.3, 6, '-0.3 -0.2 -0.1 0.0 0.1 0.2 0.3'],
  [9.5e7, 1.1e8, 3, '95000000 100000000 105000000 110000000'],
  [1, 1, 8, ''],
])('marks %d to %d, in about %d steps, with %s', (min, max, intervals, labels) => {
  expect(
    ticks(min, max, intervals)
      .map(({ label }) => label)
      .join(' '),
  ).toBe(labels);
});

// The fixed point is 95 million plus 0.3 times 50 million. Many uneven steps would show any
// rounding drift that adds up.
it('keeps the value under the pointer in its place through many zoom steps', () => {
  let range: readonly [number, number] = [95e6, 145e6];
  for (let step = 0; step < 300; step++) range = zoomRange(range, 0.3, step % 3 === 0 ? 0.9 : 1.05);
  expect(range[0] + 0.3 * (range[1] - range[0])).toBeCloseTo(110e6, 3);
});
