/*
 * Pins down the arithmetic of overlapping ranges and the choice of unit for sizes, mostly at their
 * edges.
 */
import { expect, it } from 'vitest';
import { formatSize, overlapMetrics } from './overlap-metrics';

it('ranges overlap in either direction, and not when they only touch', () => {
  const { a, b, span, overlapStart, overlapLength } = overlapMetrics(
    { start: 300, end: 100 },
    { start: 250, end: 500 },
  );
  // The first range is turned round to 100-300. Together they reach from 100 to 500, and they
  // share 250 to 300.
  expect([a, b, span, overlapStart, overlapLength]).toEqual([100, 300, 400, 250, 50]);
  expect(overlapMetrics({ start: 1, end: 5 }, { start: 9, end: 20 }).overlapLength).toBe(0);
  // A single point has no width; the span becomes 1 so that dividing by it stays finite.
  expect(overlapMetrics({ start: 5, end: 5 }, { start: 5, end: 5 }).span).toBe(1);
});

it('sizes take their unit', () => {
  // The unit is chosen before rounding, hence "1000.0 kb" for 999,999.
  expect([999, 1000, 999_999, 1_500_000].map(formatSize)).toEqual(['999 bp', '1.0 kb', '1000.0 kb', '1.5 Mb']);
});
