// How the tables of `backend/data` are read. Each has one module beside this one, and no other code opens it.
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { gunzip } from 'node:zlib';
import { dataFile } from '../data-file.ts';
import { LineIndex } from './line-index.ts';

export async function readPacked(name: string): Promise<Buffer> {
  const packed = await readFile(dataFile(name));
  // The last four bytes tell the size: unpacked in one piece, nothing is copied.
  return promisify(gunzip)(packed, { chunkSize: packed.readUInt32LE(packed.length - 4) + 1 });
}

export interface ReferenceTable<Row> {
  all(): readonly Row[];
  /** The rows that have the key in that column, in any case. Each column's index is built at its first search. */
  where(column: number, key: string): Row[];
}

export const readLines = async (name: string) => new LineIndex(await readPacked(`${name}.tsv.gz`));

export async function readTable<Row>(name: string, toRow: (fields: string[]) => Row): Promise<ReferenceTable<Row>> {
  return tableOf(await readLines(name), toRow);
}

/** A line becomes a row only when it is asked for: making all of them would hold up the first answer. */
export function tableOf<Row>(lines: LineIndex, toRow: (fields: string[]) => Row): ReferenceTable<Row> {
  const made: Row[] = [];
  const rowAt = (line: number) => (made[line] ??= toRow(lines.fields(line)));
  let all: Row[] | undefined;
  return {
    all: () => (all ??= Array.from({ length: lines.length }, (_, line) => rowAt(line))),
    where: (column, key) => lines.find(column, key).map(rowAt),
  };
}

/** A search for rows that have several keys each. */
export function indexByKeys<Row>(
  rows: readonly Row[],
  keysOf: (row: Row) => string[],
): (key: string) => readonly Row[] {
  const index = new Map<string, Row[]>();
  for (const row of rows) {
    for (const key of keysOf(row)) {
      const known = index.get(key);
      if (!known) index.set(key, [row]);
      else if (known.at(-1) !== row) known.push(row);
    }
  }
  return (key) => index.get(key) ?? [];
}
