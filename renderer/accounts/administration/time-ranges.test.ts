/*
 * Checks the date helpers under fixed time zones, so that the results do not depend on the
 * machine.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { computeRange, daysBefore, toDateTimeLocalValue } from './time-ranges';

afterEach(() => void vi.unstubAllEnvs());

// Warsaw moves its clocks forward on that morning, so 14:07 a day earlier is only 23 hours back.
it('local times and calendar days hold across a change of the clocks', () => {
  vi.stubEnv('TZ', 'Europe/Warsaw');
  const now = Date.parse('2026-03-29T12:07:59Z');
  expect([now, daysBefore(now, 1)].map(toDateTimeLocalValue)).toEqual(['2026-03-29T14:07', '2026-03-28T14:07']);
});

it('a range of statistics is made of UTC dates, and a custom one must be whole and in order', () => {
  vi.stubEnv('TZ', 'Asia/Tokyo');
  // Already 6 March in Tokyo, while the UTC day is still the 5th.
  const now = Date.parse('2026-03-05T20:00Z');
  expect(computeRange('1d', now)).toEqual({ from: '2026-03-05', to: '2026-03-05' });
  // 89 days back plus the current day make 90.
  expect(computeRange('3m', now)).toEqual({ from: '2025-12-06', to: '2026-03-05' });
  expect(computeRange('custom', now, '2026-01-02', '2026-01-02')).toEqual({ from: '2026-01-02', to: '2026-01-02' });
  expect(computeRange('custom', now, '2026-01-03', '2026-01-02')).toBe(undefined);
  expect(computeRange('custom', now, '', '2026-01-02')).toBe(undefined);
});
