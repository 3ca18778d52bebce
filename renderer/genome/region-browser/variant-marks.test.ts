/*
 * Checks how variant records become marks: ClinVar variants by their grouping, height and colour,
 * frequencies and carrier counts by their rounded heights alone.
 */
import { expect, it } from 'vitest';
import { impactFillColor } from '../track-kit/track-marks';
import { clinvarMarks, frequencyMarks, sampleMarks } from './variant-marks';

it('gives each significance of a position one circle, in the colour of its most severe variant', () => {
  const marks = clinvarMarks([
    { start: 7, significanceLevel: 'Benign', impact: 'LOW' },
    { start: 7, significanceLevel: 'Likely_pathogenic', impact: 'MODERATE' },
    { start: 7, significanceLevel: 'Likely_pathogenic', impact: 'HIGH' },
  ]);
  // Benign went in first but comes out last, because the marks follow the drawing order.
  expect(marks).toMatchObject([
    { pos: 7, y: 40, radius: 7.5, count: 2, fill: impactFillColor('HIGH') },
    { pos: 7, y: 100, radius: 5, count: undefined, fill: impactFillColor('LOW') },
  ]);
});

it('places frequencies and carrier counts on their logarithmic axes', () => {
  const variant = { start: 7, end: 7, ref: 'A', alt: 'T', impact: 'LOW', source: 'gnomAD' } as const;
  const frequencies = frequencyMarks([0, 0.1, 1e-6].map((frequency) => ({ ...variant, frequency })));
  const carriers = sampleMarks([0, 1, 100].map((size) => ({ ...variant, allHQandLQ: { size } })));
  // The frequency 0 yields no mark, so six inputs give five heights. A count of 100 stands at 100
  // - 100 * 2 / 4 = 50.
  expect([...frequencies, ...carriers].map(({ y }) => Math.round(y))).toEqual([20, 120, 100, 100, 50]);
});
