/*
 * Checks a score's label and its place together, on the bounds between zones, past both ends and
 * for NaN.
 */
import { expect, it } from 'vitest';
import { classification, position } from './thermometer-scale';

// -7 lies 5 of 24 along the scale: 5 + 5 / 24 * 90 = 23.75.
it.each([
  [-13, 'Benign', 5],
  [-7, 'Benign', 23.75],
  [-6, 'Likely Benign', 27.5],
  [-1, 'Likely Benign', 46.25],
  [0, 'Uncertain Significance', 50],
  [5, 'Uncertain Significance', 68.75],
  [5.5, 'Likely Pathogenic', 70.625],
  [9, 'Likely Pathogenic', 83.75],
  [10, 'Pathogenic', 87.5],
  [12, 'Pathogenic', 95],
  [13, 'Oncogenic', 95],
  [NaN, 'Unknown', NaN],
])('a score of %s is "%s", at %s percent', (score, label, percent) => {
  expect(classification(score).label).toBe(label);
  expect(position(score)).toBe(percent);
});
