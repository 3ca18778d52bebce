/** The ticked rows of a list, and the row clicked last, from which a Shift range starts. */
export interface RangeSelection<Key> {
  readonly keys: ReadonlySet<Key>;
  readonly anchor?: Key;
}

/** A click toggles its row. With Shift it ticks every shown row from the anchor on, and never unticks one. */
export function clickRow<Key>(
  { keys, anchor }: RangeSelection<Key>,
  shown: readonly Key[],
  key: Key,
  withShift: boolean,
): RangeSelection<Key> {
  const ends = [anchor === undefined ? -1 : shown.indexOf(anchor), shown.indexOf(key)];
  const [from, to] = [Math.min(...ends), Math.max(...ends)];
  const next = new Set(keys);
  if (withShift && from >= 0 && from < to) for (const passed of shown.slice(from, to + 1)) next.add(passed);
  else if (!next.delete(key)) next.add(key);
  return { keys: next, anchor: key };
}

export function shownSelected<Key>({ keys }: RangeSelection<Key>, shown: readonly Key[]): 'none' | 'some' | 'all' {
  const count = shown.filter((key) => keys.has(key)).length;
  return count === 0 ? 'none' : count === shown.length ? 'all' : 'some';
}

/** The box above the rows. It leaves those alone that are not shown. */
export function toggleShown<Key>(selection: RangeSelection<Key>, shown: readonly Key[]): RangeSelection<Key> {
  const keys = new Set([...selection.keys, ...shown]);
  if (shownSelected(selection, shown) === 'all') for (const key of shown) keys.delete(key);
  return { ...selection, keys };
}
