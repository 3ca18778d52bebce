/*
 * Sums activity by local day and lays it out as three months of whole weeks. The sums are made
 * once and shared by the months, each of which looks up its own days.
 */
import { localDay } from '../../frame/format/local-day';

export interface ActivityPoint {
  date: string | Date;
  count: number;
}

export interface CalendarDay {
  /** "2026-03-05" */
  date: string;
  count: number;
  /** 0 to 7, or -1 for a day of the neighbouring month. */
  level: number;
}

export interface CalendarMonth {
  year: number;
  /** 1 to 12 */
  month: number;
  /** Monday first. */
  weeks: CalendarDay[][];
}

/** The number of its digits, seven at most. */
export function levelForCount(count: number): number {
  // Zero is caught first, as its logarithm is minus infinity.
  return count < 1 ? 0 : Math.min(7, Math.floor(Math.log10(count)) + 1);
}

/** This month and the two before it, oldest first. */
export function calendarMonths(data: readonly ActivityPoint[], now: number): CalendarMonth[] {
  const counts = new Map<string, number>();
  for (const { date, count } of data) {
    const day = localDay(new Date(date));
    counts.set(day, (counts.get(day) ?? 0) + count);
  }
  const today = new Date(now);
  // A negative month rolls back into the year before: from February, two back is December.
  return [2, 1, 0].map((back) => calendarMonth(new Date(today.getFullYear(), today.getMonth() - back), counts));
}

function calendarMonth(first: Date, counts: Map<string, number>): CalendarMonth {
  const [year, month] = [first.getFullYear(), first.getMonth()];
  // Sunday is 0 in getDay, so the shift makes Monday 0: a month starting on Friday gets (5 + 6) %
  // 7 = 4 fillers.
  const fillers = (first.getDay() + 6) % 7;
  // Day 0 of the next month is the last day of this one.
  const days = new Date(year, month + 1, 0).getDate();

  function cell(day: number): CalendarDay {
    const date = localDay(new Date(year, month, day));
    // A neighbour's day shows no count here, even if it has one.
    if (day < 1 || day > days) return { date, count: 0, level: -1 };
    const count = counts.get(date) ?? 0;
    return { date, count, level: levelForCount(count) };
  }

  const weeks = Array.from({ length: Math.ceil((fillers + days) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => cell(week * 7 + weekday + 1 - fillers)),
  );
  return { year, month: month + 1, weeks };
}
