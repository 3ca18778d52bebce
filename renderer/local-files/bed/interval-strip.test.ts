/*
 * Checks the scaling of intervals at both edges of a region and the least width of a bar.
 */
import { expect, it } from 'vitest';
import { intervalBars } from './interval-strip';

it.each([
  ['starts before the region', 0, 10_200, { x: 0, width: 100 }],
  ['ends after it', 11_800, 50_000, { x: 900, width: 100 }],
  ['is too short to see', 11_000, 11_001, { x: 500, width: 1 }],
])('draws an interval that %s within the region', (_, start, end, bar) => {
  // 2,000 bases on 1,000 units make two bases a unit, so 10,200 lies at 100.
  const region = { chromosome: '1', start: 10_000, end: 12_000 };
  expect(intervalBars([{ start, end, name: 'a' }], region)).toEqual([{ ...bar, name: 'a' }]);
});
