// The rows of a result in portions, since one cell may hold as much as a whole file.
import { setImmediate } from 'node:timers/promises';
import { JSDuckDBValueConverter, type DuckDBDataChunk, type JS } from '@duckdb/node-api';
import type { CellScalar, CellValue } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';
import type { Portions } from './query-engine.ts';

/** Others are answered after each. */
const PORTION_CHARACTERS = 4_000_000;
/** A page of 1,000 rows with 3,000 samples each has some 50 million. */
const MOST_CHARACTERS = 64_000_000;
/** An answer repeats the column's name for each cell, and it takes its time even if it holds a digit. */
const CELL_CHARACTERS = 16;

export async function* portionsOf(
  chunks: Iterable<DuckDBDataChunk> | AsyncIterable<DuckDBDataChunk>,
): AsyncGenerator<CellValue[][]> {
  for await (const chunk of chunks) {
    let rows: CellValue[][] = [];
    let characters = 0;
    for (let index = 0; index < chunk.rowCount; index++) {
      const row = chunk.convertRowValues(index, JSDuckDBValueConverter).map(cellValue);
      rows.push(row);
      characters += charactersIn(row);
      checkLength(characters);
      if (characters < PORTION_CHARACTERS) continue;
      yield rows;
      await setImmediate();
      rows = [];
      characters = 0;
    }
    if (rows.length > 0) yield rows;
  }
}

/** For one answer. */
export async function allRows(portions: Portions): Promise<CellValue[][]> {
  const all: CellValue[][] = [];
  let characters = 0;
  for await (const rows of portions) {
    for (const row of rows) {
      characters += charactersIn(row);
      all.push(row);
    }
    checkLength(characters);
  }
  return all;
}

function checkLength(characters: number): void {
  if (characters <= MOST_CHARACTERS) return;
  throw new HttpError(422, 'These rows hold more than can be read at once. Show fewer columns.');
}

function charactersIn(row: readonly CellValue[]): number {
  let characters = row.length * CELL_CHARACTERS;
  for (const cell of row) {
    if (typeof cell === 'string') characters += cell.length;
    else if (Array.isArray(cell)) for (const item of cell) characters += typeof item === 'string' ? item.length : 8;
  }
  return characters;
}

export function cellValue(value: JS): CellValue {
  return Array.isArray(value) ? value.map(cellScalar) : cellScalar(value);
}

function cellScalar(value: JS): CellScalar {
  if (typeof value === 'bigint') return Number.isSafeInteger(Number(value)) ? Number(value) : String(value);
  // JSON would make it an empty cell.
  if (value === Infinity || value === -Infinity) return String(value);
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : value;
}
