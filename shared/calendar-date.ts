// A day of birth or of collection is the same day in every time zone, so it is never read as a moment.

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** The day that a text begins with, as "2010-03-05". Undefined when there is no such day. */
export function calendarDate(text: string): string | undefined {
  const day = text.slice(0, 10);
  // `Date` takes the 30th of February for a day in March.
  return new Date(`${day}T00:00:00Z`).toJSON()?.startsWith(`${day}T`) ? day : undefined;
}

/** The day on which a moment falls for the user, as "2010-03-05". */
export function localDay(date: Date): string {
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => `${part}`.padStart(2, '0')).join('-');
}

export const utcDay = (instant: number) => new Date(instant).toISOString().slice(0, 10);

/** UTC dates, "2026-03-05". Both count. */
export interface DayRange {
  from: string;
  to: string;
}

/** Like "05 Mar 2010". A text that names no day stays as it is. */
export function formatCalendarDate(text: string): string {
  const [year, month, day] = calendarDate(text)?.split('-') ?? [];
  return day ? `${day} ${MONTHS[Number(month) - 1]} ${year}` : text;
}
