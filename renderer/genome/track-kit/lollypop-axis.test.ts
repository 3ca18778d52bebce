/*
 * Pins the labels and rounded heights of the ticks on a track 70 pixels high.
 */
import { expect, it } from 'vitest';
import { lollypopAxis } from './lollypop-axis';

// Without values the top is 10, whose quarters 2.5 and 7.5 round to 3 and 8.
it.each([
  [[3, 50], true, '1@65 10@35 100@5'],
  [[100], true, '1@65 10@45 100@25 1k@5'],
  [[], false, '3@47 5@35 8@17 10@5'],
])('has room for %j (logarithmic: %s)', (values, isLogarithmic, ticks) => {
  const axis = lollypopAxis(values, 70, isLogarithmic);
  expect(axis.ticks.map(({ label, y }) => `${label}@${Math.round(y)}`).join(' ')).toBe(ticks);
});
