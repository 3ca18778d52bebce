/** A file or a sample, and where it lies: on this computer, or whose it is. */
export interface Placed {
  name: string;
  path?: string;
}

/** As much of a thing's folder as tells it from the others of its name. Nothing where it is the only one. */
export function folderBeside({ name, path }: Placed, all: Iterable<Placed>): string | undefined {
  const namesakes = [...all].filter((other) => other.name === name && other.path !== path);
  if (!path || namesakes.length === 0) return undefined;

  const parts = partsOf(path);
  const others = namesakes.map((namesake) => partsOf(namesake.path ?? ''));
  const folderOf = (some: string[]) => some.slice(0, -1);
  // "case 7.bam" and "case 7.vcf" in one folder are two samples of one name.
  return ownEnding(folderOf(parts), others.map(folderOf)) ?? ownEnding(parts, others);
}

/** What to call it among the others: pipelines give the files of every patient the same names. */
export function nameApart(thing: Placed, all: Iterable<Placed>): string {
  const folder = folderBeside(thing, all);
  return folder ? `${thing.name} (${folder})` : thing.name;
}

const partsOf = (path: string) => path.split(/[\\/]/);

/** The shortest that none of the others has. */
function ownEnding(parts: string[], others: string[][]): string | undefined {
  const endingOf = (some: string[], length: number) => some.slice(-length).join('/');
  const lengths = parts.map((_, index) => index + 1);
  const needed = lengths.find((length) => others.every((other) => endingOf(other, length) !== endingOf(parts, length)));
  return needed === undefined ? undefined : endingOf(parts, needed) || '/';
}
