// Values that requests of many families carry.
import * as v from 'valibot';
import { calendarDate } from '#shared/calendar-date';
import { isRecord } from '#shared/json';

export const filledText = v.pipe(v.string(), v.regex(/\S/));

/** Of a sample: the list shows up to a thousand samples at once. */
export const shortText = v.pipe(v.string(), v.maxLength(1000));

export const integer = v.pipe(v.number(), v.safeInteger());

export const count = v.pipe(integer, v.minValue(0));

/** For a list that is pasted or comes from a file, such as the genes of a panel. */
export const LONGEST_LIST = 50_000;

/** Everybody waits while the service goes through a list, so each has a greatest length: usually far more than is typed. */
/* @__NO_SIDE_EFFECTS__ */
export function listOf<Item extends v.GenericSchema>(item: Item, longest = 1000, refusal?: string) {
  return v.pipe(v.array(item), v.maxLength(longest, refusal));
}

/** The database reads no deeper record than 1000 levels, and one that it stored all the same could never be signed. */
const DEEPEST = 500;

/** An object of the page's that the backend stores and hands back without looking into it. */
/* @__NO_SIDE_EFFECTS__ */
export function keptAsSent<Value extends object>() {
  return v.custom<Value>((value) => isRecord(value) && isWithin(value, DEEPEST));
}

function isWithin(value: unknown, levels: number): boolean {
  if (typeof value !== 'object' || value === null) return true;
  return levels > 0 && Object.values(value).every((part) => isWithin(part, levels - 1));
}

/** What a browser's e-mail field accepts. */
export const emailAddress = v.pipe(v.string(), v.maxLength(254), v.rfcEmail('Provide a correct email address.'));

/** Counts from 0. */
export const pageIndex = v.pipe(count, v.maxValue(1_000_000));

export const pageSize = v.pipe(integer, v.minValue(1), v.maxValue(1000));

/** In the one form in which times are stored, so that texts compare as instants do. */
export const instant = v.pipe(
  v.string(),
  v.isoTimestamp(),
  v.toDate(),
  v.transform((date) => date.toISOString()),
);

/** A day like "2010-03-05", the same in every time zone. */
export const calendarDay = v.pipe(
  v.string(),
  v.transform((given) => calendarDate(given) ?? ''),
  v.nonEmpty('Give a date as year-month-day.'),
);

/** New values for a record that others edit too, with those that their sender saw in these places. */
/* @__NO_SIDE_EFFECTS__ */
export function replacing<Entries extends v.ObjectEntries>(entries: Entries) {
  return { ...entries, seen: v.optional(seenOf(entries)) };
}

/** What was stored long ago may break the rules for new values, and is compared only. */
/* @__NO_SIDE_EFFECTS__ */
function seenOf<Entries extends v.ObjectEntries>(entries: Entries) {
  return v.pipe(
    keptAsSent<Partial<v.InferOutput<v.ObjectSchema<Entries, undefined>>>>(),
    v.check((seen) => Object.keys(seen).every((name) => Object.hasOwn(entries, name)), 'It names an unknown value.'),
  );
}
