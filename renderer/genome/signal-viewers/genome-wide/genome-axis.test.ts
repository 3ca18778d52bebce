/*
 * Checks the arithmetic of the genome axis: the limits of panning and zooming, the text for places
 * and the choice of ticks.
 */
import { expect, it } from 'vitest';
import { axisTicks, GENOME_LENGTH, panned, rangeText, regionLabel, zoomed } from './genome-axis';

const WHOLE = { start: 0, end: GENOME_LENGTH };
const CHR2 = 248_956_422;

it('keeps the view inside the genome, and at least 10,000 bases wide', () => {
  const last = { start: GENOME_LENGTH - 10_000, end: GENOME_LENGTH };
  expect(zoomed(WHOLE, 0.66, 0.3)).toEqual(WHOLE);
  expect(zoomed(WHOLE, 1e9, 1)).toEqual(last);
  // Twice as wide about its left edge would run past the end, so the view is moved back by 10,000
  // instead of being cut.
  expect(zoomed(last, 0.5, 0)).toEqual({ ...last, start: GENOME_LENGTH - 20_000 });
  expect(panned(last, 0.2)).toEqual(last);
  expect(panned({ start: 100, end: 20_100 }, -0.2)).toEqual({ start: 0, end: 20_000 });
});

it('names places within their chromosomes', () => {
  expect(regionLabel(WHOLE)).toBe('1 - Y');
  expect(regionLabel({ start: CHR2, end: CHR2 + 99.5 })).toBe('2:1 - 100');
  expect(rangeText({ start: CHR2 - 1, end: CHR2 + 4999 })).toBe('1:248956422 - 2:5000');
  expect(rangeText({ start: GENOME_LENGTH - 5, end: GENOME_LENGTH + 5 })).toMatch(/^Y:[^:]+$/);
});

// In the last case the 0 of chromosomes 2 and 3 is dropped: for 2 it would begin at pixel 59,
// while the label before ends at 49 and needs a gap of 25.
it.each([
  [247.5e6, 250.5e6, 360, ['248 Mb', '0', '1 Mb']],
  [235e6, 265e6, 360, ['240 Mb', '0', '10 Mb']],
  [150e6, 550e6, 250, ['200 Mb', '100 Mb', '200 Mb']],
])('counts ticks from each chromosome’s start, where there is room (%d to %d)', (start, end, pixels, labels) => {
  expect(axisTicks({ start, end }, pixels).map(({ label }) => label)).toEqual(labels);
});
