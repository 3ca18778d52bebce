import type { VariantVisit } from '#shared/api/visits';
import { formatBytes } from '#shared/format-bytes';
import { localDay } from '#shared/calendar-date';
import { variantText } from '#shared/variant-text';

/** A login to propose for an address. It may break the rules of a login; the visitor then edits it. */
export function generateLogin(email: string): string {
  const [localPart = ''] = email.split('@');
  return localPart
    .toLowerCase()
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '');
}

export function isLogin(text: string): boolean {
  return /^[a-z][a-z0-9-]{2,22}[a-z0-9]$/.test(text) && !text.includes('--');
}

export function isPassword(text: string, longest = 30): boolean {
  return (
    text.length >= 8 && text.length <= longest && [/^.*$/, /[0-9]/, /[a-z]/, /[A-Z]/].every((rule) => rule.test(text))
  );
}

/** Letter case counts, so that a corrected spelling is saved too. */
export function staffChange(before: string[], after: string[]): { add: string[]; remove: string[] } {
  return {
    add: after.filter((email) => email && !before.includes(email)),
    remove: before.filter((email) => !after.includes(email)),
  };
}

export function visitedVariantText({ variant }: VariantVisit): string | undefined {
  return variant ? variantText(variant) : undefined;
}

export function filterVisits(visits: VariantVisit[] = [], term: string): VariantVisit[] {
  const wanted = term.trim().toLowerCase();
  if (!wanted) return visits;
  return visits.filter((visit) =>
    [visit.gene, visitedVariantText(visit), visit.hgvs].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

const VISIT_AGES = ['Today', 'Yesterday', 'Last 7 days', 'Last month', 'Older'] as const;
type VisitAge = (typeof VISIT_AGES)[number];

export function groupVisits(visits: VariantVisit[], now: number): { label: VisitAge; visits: VariantVisit[] }[] {
  const today = new Date(now);
  // By the calendar: a day on which the clocks change does not have 24 hours.
  const midnight = (days: number, months = 0) =>
    new Date(today.getFullYear(), today.getMonth() + months, today.getDate() + days).getTime();
  const starts: [number, VisitAge][] = [
    [midnight(1), 'Last 7 days'],
    [midnight(0), 'Today'],
    [midnight(-1), 'Yesterday'],
    [midnight(-7), 'Last 7 days'],
    [midnight(0, -1), 'Last month'],
  ];
  const ageOf = ({ date }: VariantVisit) => starts.find(([start]) => Date.parse(date ?? '') >= start)?.[1] ?? 'Older';
  return VISIT_AGES.map((label) => ({ label, visits: visits.filter((visit) => ageOf(visit) === label) })).filter(
    (group) => group.visits.length > 0,
  );
}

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
  return [2, 1, 0].map((back) => calendarMonth(new Date(today.getFullYear(), today.getMonth() - back), counts));
}

function calendarMonth(first: Date, counts: Map<string, number>): CalendarMonth {
  const [year, month] = [first.getFullYear(), first.getMonth()];
  const fillers = (first.getDay() + 6) % 7;
  const days = new Date(year, month + 1, 0).getDate();

  function cell(day: number): CalendarDay {
    const date = localDay(new Date(year, month, day));
    if (day < 1 || day > days) return { date, count: 0, level: -1 };
    const count = counts.get(date) ?? 0;
    return { date, count, level: levelForCount(count) };
  }

  const weeks = Array.from({ length: Math.ceil((fillers + days) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => cell(week * 7 + weekday + 1 - fillers)),
  );
  return { year, month: month + 1, weeks };
}

export function getRelativeTime(timestamp: string, now: number): string {
  const date = new Date(timestamp);
  const minutes = Math.floor((now - date.getTime()) / 60_000);
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes}m ago`;
  if (minutes < 24 * 60) return `${Math.floor(minutes / 60)}h ago`;
  return `${date.toLocaleDateString()} ${date.toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}`;
}

export function accountPlanLabel(plan?: string | null): string {
  if (!plan) return 'Free';
  return plan
    .replaceAll('_', ' ')
    .toLowerCase()
    .replaceAll(/\b\w/g, (letter) => letter.toUpperCase());
}

/** The size of a managed file, in megabytes at most. */
export function formatSize(bytes: number): string {
  return bytes < 1024 ** 3 ? formatBytes(bytes) : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

export function displayUrl(website?: string | null): string {
  return (website ?? '').replace(/^https?:\/\//, '').replace(/\/$/, '');
}

/** A command to paste into a shell, where a valid address such as "a&id&@b.org" must not run anything. */
export function usageExample(email: string, apiAddress: string): string {
  const credentials = `${email}:YOUR_API_KEY`;
  const user = /^[\w.+@-]*$/.test(email) ? credentials : `'${credentials.replaceAll("'", String.raw`'\''`)}'`;
  return [
    `curl -X 'GET' -u ${user}`,
    `'${apiAddress}/api-public/v1/variant?chr=6&pos=160585140&ref=T&alt=G&genome=hg38'`,
    `-H 'Accept: application/json'`,
  ].join(' \\\n');
}

/** The indexes of up to five pages around the current one. */
export function visiblePageNumbers(totalPages: number, currentPage: number): number[] {
  const length = Math.min(5, totalPages);
  const first = Math.max(0, Math.min(currentPage - 2, totalPages - length));
  return Array.from({ length }, (_, index) => first + index);
}

/** The local wall-clock time to the minute, as a date-time field holds it: "2026-03-05T14:07". */
export function toDateTimeLocalValue(instant: number): string {
  return new Date(instant - new Date(instant).getTimezoneOffset() * 60_000).toISOString().slice(0, 16);
}

/** The same time of day so many calendar days earlier, also when the clocks have changed since. */
export function daysBefore(instant: number, days: number): number {
  const date = new Date(instant);
  return date.setDate(date.getDate() - days);
}

export const utcDay = (instant: number) => new Date(instant).toISOString().slice(0, 10);

/** UTC dates, "2026-03-05". Both count. */
export interface DayRange {
  from: string;
  to: string;
}

export type TimeRange = '1d' | '7d' | '1m' | '3m' | 'custom';

const daysMap = { '1d': 0, '7d': 6, '1m': 29, '3m': 89 };

/** Nothing for custom dates that are incomplete or in the wrong order. */
export function computeRange(timeRange: TimeRange, now: number, start?: string, end?: string): DayRange | undefined {
  if (timeRange !== 'custom') return { from: utcDay(daysBefore(now, daysMap[timeRange])), to: utcDay(now) };
  return start && end && start <= end ? { from: start, to: end } : undefined;
}

/** The top of a chart's axis, a tenth above the largest total. */
export function maxTotal(totals: readonly number[]): number {
  return Math.ceil(Math.max(0, ...totals) * 1.1) || 1;
}
