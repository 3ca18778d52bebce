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
