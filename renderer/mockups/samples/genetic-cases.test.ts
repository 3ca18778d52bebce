/*
 * Checks the case search by joining the found ids into one string, so their order counts too.
 */
import { expect, it } from 'vitest';
import { findCases } from './genetic-cases';

it.each([
  [' ', '123456'],
  ['cohort', '16'],
  ['2024', '1236'],
  [' TRG', '4'],
  ['subject', '4'],
  ['wgs', ''],
])('"%s" finds the cases %s', (text, found) => {
  expect(
    findCases(text)
      .map(({ id }) => id)
      .join(''),
  ).toBe(found);
});
