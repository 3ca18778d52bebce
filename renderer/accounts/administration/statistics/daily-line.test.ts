import { expect, it } from 'vitest';
import { maxTotal } from './daily-line';

// In floating point 50 * 1.1 is just above 55, hence 56.
it('the axis of a chart ends above its largest total, and never at 0', () => {
  expect([[], [0], [3, 10], [50], [100]].map(maxTotal)).toEqual([1, 1, 11, 56, 111]);
});
