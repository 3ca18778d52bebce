/*
 * Checks the last and first second of each unit, a time slightly in the future, and the change to
 * a full date after one day.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { getRelativeTime } from './relative-time';

// In March 5's New York time, noon UTC is 07:00, which the last expectation needs.
beforeAll(() => void vi.stubEnv('TZ', 'America/New_York'));
afterAll(() => void vi.unstubAllEnvs());

it('a time is told relative to now for one day', () => {
  const timestamp = '2026-03-05T12:00:00.000Z';
  const after = (seconds: number) => getRelativeTime(timestamp, Date.parse(timestamp) + seconds * 1000);
  expect([-5, 59, 60, 3599, 3600, 86_399].map(after)).toEqual([
    'just now',
    'just now',
    '1m ago',
    '59m ago',
    '1h ago',
    '23h ago',
  ]);
  expect(after(86_400)).toMatch(/2026.* 07.00/);
});
