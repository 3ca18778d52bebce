/*
 * Pins the levels and the month layout in a fixed time zone, where a UTC date and the local day
 * can differ.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { calendarMonths, levelForCount } from './calendar-months';

// West of UTC, with clocks that change on 8 March 2026.
beforeAll(() => void vi.stubEnv('TZ', 'America/New_York'));
afterAll(() => void vi.unstubAllEnvs());

it('a level is the number of digits', () => {
  expect([0, 9, 10, 999, 1000, 1e6, 1e9].map(levelForCount)).toEqual([0, 1, 2, 3, 4, 7, 7]);
});

it('the calendar holds three months of whole weeks from Monday, with each day summed', () => {
  // The second point is 22:00 on 1 January in New York, so both fall on one day: 4 + 6 = 10, level
  // 2.
  const data = [
    { date: '2027-01-01T00:00:00', count: 4 },
    { date: '2027-01-02T03:00:00Z', count: 6 },
  ];
  const [december, january, february] = calendarMonths(data, Date.parse('2027-02-28T12:00'));
  expect([december?.year, december?.month]).toEqual([2026, 12]);
  expect(december?.weeks.at(-1)?.[4]).toEqual({ date: '2027-01-01', count: 0, level: -1 });
  expect(january?.weeks[0]?.slice(3, 5)).toEqual([
    { date: '2026-12-31', count: 0, level: -1 },
    { date: '2027-01-01', count: 10, level: 2 },
  ]);
  // February 2027 starts on a Monday and has 28 days: four full weeks without fillers.
  expect(february?.weeks.map((week) => week.map(({ level }) => level).join(''))).toEqual(Array(4).fill('0000000'));
});
