/*
 * Checks the geometry of bars, for single values and for summaries, against axes whose pixels are
 * easy to work out.
 */
import { expect, it } from 'vitest';
import { CADD_COLOR_RANGES, PHYLOP_COLOR_RANGES, trackColor } from './color-ranges';
import { signalBar, valueAxis } from './signal-bars';

// The axis has 65 / 6 pixels per unit and its zero line at 37.5. So 1.5 lies 16.25 pixels above
// it, at 21.25, and -4 is drawn like -3.
it.each([
  [-4, 37.5, 32.5, 'green'],
  [0, 37.5, 0, 'lime'],
  [1.5, 21.25, 16.25, 'lime'],
  [5, 5, 32.5, 'amber'],
])('draws %d from the zero line, held to the axis but in its own colour', (value, y, height, hue) => {
  const bar = signalBar({ pos: 1, value }, valueAxis(-3, 3, 75), PHYLOP_COLOR_RANGES);
  expect(bar).toMatchObject({ y: expect.closeTo(y), height: expect.closeTo(height), color: trackColor(hue) });
});

it('draws a summary from its lowest to its highest value, at least a pixel high', () => {
  const barOf = (min: number, max: number) =>
    signalBar({ pos: 1, value: 10, min, max }, valueAxis(0, 50, 60), CADD_COLOR_RANGES);
  // One unit is one pixel here: 70 is held to 50, at y 5, while the text keeps 70.
  expect(barOf(5, 70)).toEqual({
    y: 5,
    height: 45,
    meanY: 45,
    color: trackColor('yellow'),
    hoverText: 'min: 5.00 mean: 10.00 max: 70.00',
  });
  expect(barOf(10, 10).height).toBe(1);
});
