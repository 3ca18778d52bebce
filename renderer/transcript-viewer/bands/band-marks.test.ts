/*
 * Checks how variant records are merged into one mark for each position, and how scores given by
 * base become bars in pixels.
 */
import { expect, it } from 'vitest';
import { marksByPosition, scoreBars } from './band-marks';

it('gives a position one mark, at the height of its most severe record and in the colour of its worst impact', () => {
  const marks = marksByPosition([
    { start: 7, significanceLevel: 'Benign', impact: 'LOW' },
    { start: 9, significanceLevel: 'Likely_benign', impact: 'LOW' },
    { start: 7, significanceLevel: 'Pathogenic', impact: 'MODIFIER' },
    { start: 7, significanceLevel: 'Uncertain_significance', impact: 'HIGH' },
  ]);
  expect(marks).toMatchObject([
    { pos: 7, y: 20, count: 3, fill: 'var(--color-track-red)' },
    { pos: 9, y: 80, count: undefined },
  ]);
});

it('draws a score over those of its bases that are in view and take room', () => {
  // Ten pixels each from right to left, without base 12.
  const boxOf = (position: number) =>
    position === 12 ? undefined : { start: 200 - 10 * position, end: 210 - 10 * position };
  const points = [
    { pos: 5, value: 1 },
    { pos: 8, end: 12, value: 2 },
    { pos: 12, value: 3 },
    { pos: 14, value: 4 },
  ];
  // The end of a point is left out, so the second one covers bases 10 and 11, whose boxes run from
  // 90 to 110. The first lies before the window, and the third has only base 12, which has no box.
  expect(scoreBars(points, { start: 10, end: 15 }, boxOf)).toEqual([
    { pos: 90, end: 110, value: 2 },
    { pos: 60, end: 70, value: 4 },
  ]);
});
