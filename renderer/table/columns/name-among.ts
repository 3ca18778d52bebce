/** The part of a name that tells it from the others, and what all of them have before and behind it. */
export function nameAmong(
  name: string,
  names: readonly string[],
): { own: string; shared: [before: string, behind: string] } {
  const others = names.filter((other) => other !== name);
  if (others.length === 0) return { own: name, shared: ['', ''] };
  const shortest = Math.min(name.length, ...others.map(({ length }) => length));
  let before = 0;
  while (before < shortest && others.every((other) => other[before] === name[before])) before++;
  let behind = 0;
  while (behind < shortest - before && others.every((other) => other.at(-1 - behind) === name.at(-1 - behind)))
    behind++;
  const end = name.length - behind;
  return { own: name.slice(before, end), shared: [name.slice(0, before), name.slice(end)] };
}
