/** A file or a sample, and where it lies: on this computer, or whose it is. */
export interface Placed {
  name: string;
  path?: string;
}

/** As much of a thing's folder as tells it from the others of its name. Nothing where it is the only one. */
export function folderBeside({ name, path }: Placed, all: Iterable<Placed>): string | undefined {
  const namesakes = [...all].filter((other) => other.name === name && other.path !== path);
  if (!path || namesakes.length === 0) return undefined;

  const folders = foldersOf(path);
  const endingOf = (some: string[], length: number) => some.slice(-length).join('/');
  const others = namesakes.map((namesake) => foldersOf(namesake.path ?? ''));
  const lengths = folders.map((_, index) => index + 1);
  const needed = lengths.find((length) =>
    others.every((other) => endingOf(other, length) !== endingOf(folders, length)),
  );
  return endingOf(folders, needed ?? folders.length) || '/';
}

/** What to call it among the others: pipelines give the files of every patient the same names. */
export function nameApart(thing: Placed, all: Iterable<Placed>): string {
  const folder = folderBeside(thing, all);
  return folder ? `${thing.name} (${folder})` : thing.name;
}

const foldersOf = (path: string) => path.split(/[\\/]/).slice(0, -1);
