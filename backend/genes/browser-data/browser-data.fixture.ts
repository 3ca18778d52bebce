import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Returns the path. */
export function putUserFile({ dataDir }: { dataDir: string }, name: string, content: string | Buffer): string {
  const folder = join(dataDir, 'browser-data');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, name), content);
  return join(folder, name);
}

export function fastaText(sequences: Record<string, string>, lineEnd = '\n'): string {
  const lines = Object.entries(sequences).flatMap(([name, bases]) => [
    `>${name} made up`,
    ...(bases.match(/.{1,60}/g) ?? []),
  ]);
  return lines.join(lineEnd) + lineEnd;
}

/** A chromosome of which nothing but these bases is known, each text from the position that it stands under. */
export function basesAt(places: Record<number, string>): string {
  return Object.entries(places).reduce((before, [start, bases]) => before.padEnd(Number(start) - 1, 'N') + bases, '');
}
