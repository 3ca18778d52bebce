/*
 * Checks one age from each range of the wording, plus a time in the future that reads as just now.
 */
import { expect, it } from 'vitest';
import { formatLastOpened } from './format-last-opened';

it.each([
  [-600, 'Just now'],
  [90, '2m ago'],
  [3580, '1h ago'],
  [23.6 * 3600, '1d ago'],
  [35 * 86_400, new Date(0).toLocaleDateString()],
])('writes %i seconds ago as %s', (seconds, text) => {
  expect(formatLastOpened(new Date(0).toISOString(), seconds * 1000)).toBe(text);
});
