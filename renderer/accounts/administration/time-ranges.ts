import { type DayRange, utcDay } from '#shared/calendar-date';

/** The local wall-clock time to the minute, as a date-time field holds it: "2026-03-05T14:07". */
export function toDateTimeLocalValue(instant: number): string {
  return new Date(instant - new Date(instant).getTimezoneOffset() * 60_000).toISOString().slice(0, 16);
}

/** The same time of day so many calendar days earlier, also when the clocks have changed since. */
export function daysBefore(instant: number, days: number): number {
  const date = new Date(instant);
  return date.setDate(date.getDate() - days);
}

export type TimeRange = '1d' | '7d' | '1m' | '3m' | 'custom';

const daysMap = { '1d': 0, '7d': 6, '1m': 29, '3m': 89 };

/** Nothing for custom dates that are incomplete or in the wrong order. */
export function computeRange(timeRange: TimeRange, now: number, start?: string, end?: string): DayRange | undefined {
  if (timeRange !== 'custom') return { from: utcDay(daysBefore(now, daysMap[timeRange])), to: utcDay(now) };
  return start && end && start <= end ? { from: start, to: end } : undefined;
}
