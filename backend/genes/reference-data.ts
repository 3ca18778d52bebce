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

export async function readTable<Row>(name: string, toRow: (fields: string[]) => Row): Promise<Row[]> {
  const text = (await readPacked(`${name}.tsv.gz`)).toString();
  return text.split('\n').map((line) => toRow(line.split('\t')));
}

/** For a table with one line for each key, in its first field: a line is split only when it is asked for. */
export async function readKeyedTable(name: string): Promise<(key: string) => string[]> {
  const lines = (await readPacked(`${name}.tsv.gz`)).toString().split('\n');
  const byKey = new Map(lines.map((line) => [line.slice(0, line.indexOf('\t')), line]));
  return (key) => byKey.get(key)?.split('\t').slice(1) ?? [];
}
