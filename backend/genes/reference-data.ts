// How the tables of `backend/data` are read. Each has one module beside this one, and no other code opens it.
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { gunzip } from 'node:zlib';
import { dataFile } from '../data-file.ts';

/** Makes the value when it is first needed, and keeps it. A failure is not kept. */
export function lazily<Value>(make: () => Promise<Value>): () => Promise<Value> {
  let value: Promise<Value> | undefined;
  return () =>
    (value ??= make().catch((error: unknown) => {
      value = undefined;
      throw error;
    }));
}

export async function readPacked(name: string): Promise<Buffer> {
  // Small pieces would each wait for a turn of the event loop.
  return promisify(gunzip)(await readFile(dataFile(name)), { chunkSize: 2 ** 20 });
}

export interface ReferenceTable<Row> {
  all(): readonly Row[];
  /** The rows that have the key in that column, in any case. Each column's index is built at its first search. */
  where(column: number, key: string): Row[];
}

/** A line becomes a row only when it is asked for: making all of them would hold up the first answer. */
export async function readTable<Row>(name: string, toRow: (fields: string[]) => Row): Promise<ReferenceTable<Row>> {
  const lines = (await readPacked(`${name}.tsv.gz`)).toString().split('\n');
  const rows = new Map<number, Row>();
  const indexes: ((key: string) => number[])[] = [];
  let all: Row[] | undefined;

  const parse = (line = '') => toRow(line.split('\t'));
  function rowAt(number: number): Row {
    const row = all?.[number] ?? rows.get(number) ?? parse(lines[number]);
    if (!all) rows.set(number, row);
    return row;
  }
  return {
    all: () => (all ??= lines.map((line, number) => rows.get(number) ?? parse(line))),
    where: (column, key) => (indexes[column] ??= indexColumn(lines, column))(key).map(rowAt),
  };
}

/** Lines with one key are chained through `next`, which spares a list for each key. */
function indexColumn(lines: string[], column: number): (key: string) => number[] {
  const first = new Map<string, number>();
  const next = new Int32Array(lines.length);
  for (let number = lines.length - 1; number >= 0; number--) {
    const key = fieldOf(lines[number] ?? '', column).toUpperCase();
    if (!key) continue;
    next[number] = first.get(key) ?? -1;
    first.set(key, number);
  }
  return (key) => {
    const numbers = [];
    for (let number = first.get(key.toUpperCase()) ?? -1; number >= 0; number = next[number] ?? -1)
      numbers.push(number);
    return numbers;
  };
}

function fieldOf(line: string, column: number): string {
  let start = 0;
  for (let skipped = 0; skipped < column; skipped++) start = line.indexOf('\t', start) + 1;
  const end = line.indexOf('\t', start);
  return line.slice(start, end < 0 ? undefined : end);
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
