/*
 * Checks the zoom limits, the ruler steps and the reading of typed regions with plain numbers,
 * without a component.
 */
import { expect, it } from 'vitest';
import { axisTicks, positionAt, readTypedWindow, viewOf, widthOf, zoomed } from './view-window';

// 12 / 1.2 = 10 just reaches the lower limit and is allowed. 90e6 / 0.8 = 112.5e6 would pass the
// upper one, so the width stays.
it.each([
  [12, 1.2, 10],
  [11, 1.2, 11],
  [90e6, 0.8, 90e6],
  // Opened beyond a limit, a window can still come back.
  [300e6, 1.2, 250e6],
  [4, 0.8, 5],
])('zooms %d bases by %d to %d', (width, factor, expected) => {
  expect(widthOf(zoomed({ start: 1000, end: 1000 + width }, factor))).toBeCloseTo(expected);
});

it('keeps the position under the pointer while zooming', () => {
  const before = viewOf({ start: 1000, end: 9000 }, 800);
  // Pixel 200 shows position 3000 both times: 1000 + 200 / 0.1 before, 1400 + 200 / 0.125 after.
  expect(positionAt(viewOf(zoomed(before, 1.25, 200 / 800), 800), 200)).toBeCloseTo(positionAt(before, 200));
});

// At one pixel per base a step of 100 just fails, as it must exceed 100 pixels.
it.each([
  [800, 200],
  [26_000, 5000],
  [41e6, 10e6],
  [373e6, 50e6],
])('steps the ruler of %d bases by %d', (width, step) => {
  const [one, next] = axisTicks(viewOf({ start: 0, end: width }, 800));
  expect([one?.pos, next?.pos]).toEqual([0, step]);
});

it.each([
  ['chr1:1000-2000', { chr: '1', start: 1000, end: 2000 }],
  ['MT:1-16569', { chr: 'M', start: 1, end: 16569 }],
  ['1:1,000-2,000', expect.stringMatching(/^Invalid format/)],
  [' 1:1000-2000', expect.stringMatching(/^Invalid format/)],
  ['1:1000-1000', 'Start position must be less than end position'],
])('reads the form text "%s"', (text, expected) => {
  expect(readTypedWindow(text)).toEqual(expected);
});
