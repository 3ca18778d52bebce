// A day of birth or of collection is the same day in every time zone, so it is never read as a moment.

/** The day that a text begins with, as "2010-03-05". Undefined when there is no such day. */
export function calendarDate(text: string): string | undefined {
  const day = text.slice(0, 10);
  // `Date` takes the 30th of February for a day in March.
  return new Date(`${day}T00:00:00Z`).toJSON()?.startsWith(`${day}T`) ? day : undefined;
}

export const utcDay = (instant: number) => new Date(instant).toISOString().slice(0, 10);

/** UTC dates, "2026-03-05". Both count. */
export interface DayRange {
  from: string;
  to: string;
}
