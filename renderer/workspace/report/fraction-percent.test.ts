/*
 * Covers shortPercent's edges: a dropped final zero, true zero, tiny fractions and no value.
 */
import { expect, it } from 'vitest';
import { shortPercent } from './fraction-percent';

it.each([
  [0.5, '50.0%'],
  [0.1234, '12.34%'],
  [0, '0.0%'],
  [0.000004, '<0.01%'],
  [undefined, '—'],
])('shows %s as %s', (fraction, text) => {
  expect(shortPercent(fraction)).toBe(text);
});
