import { merged } from '#shared/merged';
import { HttpError } from './http-error.ts';

const LONGEST_VALUE = 120;

/**
 * The record to store, when somebody sends new values for one that others edit too. `seen` are the values that they
 * replace: what its sender never saw is refused, and named by `describe`. Call it in the transaction that stores the
 * answer. Without `seen`, as from a script, the last one wins.
 */
export function replaced<Stored extends object>(
  stored: Stored,
  wanted: Partial<NoInfer<Stored>>,
  seen: Partial<NoInfer<Stored>> | undefined,
  describe: (member: keyof Stored) => string,
  /** What the page counts as seen from then on, where the request holds it in another form. */
  tell = (clashes: (keyof Stored)[]): object =>
    Object.fromEntries(clashes.map((member) => [member, stored[member] ?? null])),
): Stored {
  const { record, clashes } = merged(stored, wanted, seen);
  if (clashes.length === 0) return record;
  throw new HttpError(
    409,
    // It may have been the same person in another window.
    `This has changed meanwhile: ${clashes.map(describe).join(', ')}. Save again to replace it.`,
    { now: tell(clashes) },
  );
}

/** For `describe`. Pass what users know: a name in place of an id. A record or a list is not spelled out. */
export function nowReads(caption: string, value: string | number | boolean | object | null | undefined): string {
  if (value === undefined || value === null || value === '') return `${caption} (now empty)`;
  if (typeof value === 'object') return caption;
  const text = typeof value === 'boolean' ? (value ? 'yes' : 'no') : String(value);
  return `${caption} (now "${text.length > LONGEST_VALUE ? `${text.slice(0, LONGEST_VALUE)}…` : text}")`;
}
