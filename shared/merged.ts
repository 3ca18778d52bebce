import { isRecord } from '#shared/json';

/**
 * What one person has changed since they saw a record, put upon what is stored by now. `clashes` names the members that
 * somebody else has changed too; these keep what is stored. Without `seen`, whatever is wanted wins.
 */
export function merged<Stored extends object>(stored: Stored, wanted: Partial<Stored>, seen?: Partial<Stored>) {
  const record = { ...stored };
  const clashes: (keyof Stored)[] = [];
  // A member that was seen and is not sent has been emptied.
  for (const name in { ...seen, ...wanted }) {
    const [before, mine, theirs]: unknown[] = [(seen ?? stored)[name], wanted[name], stored[name]];
    if (isSame(mine, before)) continue;
    if (isSame(theirs, before) || isSame(theirs, mine)) Object.assign(record, { [name]: mine });
    else if ([before, mine, theirs].some(Array.isArray)) {
      Object.assign(record, { [name]: mergedList(before, mine, theirs) });
    } else clashes.push(name);
  }
  return { record, clashes };
}

/**
 * Forms send an empty text, requests null, and stores nothing for a value that is not set. "No" is a value. The order
 * of a record's members says nothing: a request's are in that of its declaration.
 */
export function isSame(one: unknown, other: unknown): boolean {
  return one === other || textOf(one) === textOf(other);
}

function textOf(value: unknown): string | undefined {
  return JSON.stringify(value === '' || value === null ? undefined : value, (_, part: unknown) =>
    isRecord(part) ? Object.fromEntries(Object.entries(part).sort(([a], [b]) => (a < b ? -1 : 1))) : part,
  );
}

function mergedList(...versions: unknown[]): unknown[] {
  const [before = [], mine = [], theirs = []] = versions.map((list) => [list ?? []].flat());
  const [wasThere, isMine, isTheirs] = [isIn(before), isIn(mine), isIn(theirs)];
  const kept = theirs.filter((item) => isMine(item) || !wasThere(item));
  return [...kept, ...mine.filter((item) => !wasThere(item) && !isTheirs(item))];
}

/** By a set: what was seen can be a list of any length, and comparing each with each would take minutes. */
function isIn(list: unknown[]): (item: unknown) => boolean {
  const texts = new Set(list.map((item) => textOf(item)));
  return (item) => texts.has(textOf(item));
}
