/*
 * Reads the columns and rows of a hub table from its Parquet file through the query engine.
 * `columnsOf` describes the file, and `regionRows` builds one statement from the same description,
 * with the conditions of the region if one is given. Nothing is kept between calls.
 */
import type { HubColumn, HubRow } from '#shared/api/hub';
import { describeParquet, undecodable } from '../files/parquet/parquet-file.ts';
import { HttpError } from '../http/http-error.ts';
import { isAmongChromosomesSql } from '../tables/chromosome-names.ts';
import type { QueryEngine } from '../tables/query-engine.ts';
import { quoteName, Statement, type Bind } from '../tables/sql.ts';

/** Both ends belong to it, and positions count from 0. */
export interface Region {
  seq?: string;
  start?: number;
  end?: number;
}

const HEAD_ROWS = 100;
const MAX_ROWS = 10_000;

export async function columnsOf(engine: QueryEngine, path: string): Promise<HubColumn[]> {
  const { columns } = await describeParquet(path, engine);
  return columns.map(({ column: { name, type, multiValued } }) => ({
    name,
    type: `${type ?? ''}${multiValued ? '[]' : ''}`,
    description: '',
  }));
}

/** In the table's order, each with every column. Without a region, the first rows. */
export async function regionRows(
  engine: QueryEngine,
  path: string,
  region: Region,
  signal?: AbortSignal,
): Promise<HubRow[]> {
  const { source, columns } = await describeParquet(path, engine);
  const names = columns.map(({ column }) => column.name);
  // Any one bound makes it a search. `conditions` then returns at least one condition, so `WHERE`
  // is never left bare.
  const isHead = region.seq === undefined && region.start === undefined && region.end === undefined;
  const statement = new Statement((bind) => {
    const where = isHead ? '' : `WHERE ${conditions(region, names, bind).join(' AND ')}`;
    const cells = columns.map(({ value }) => value).join();
    // One row above the limit is enough to tell that there are too many, without counting them
    // all: 10,000 rows are returned, 10,001 are refused.
    return `SELECT ${cells} FROM ${source} ${where} LIMIT ${isHead ? HEAD_ROWS : MAX_ROWS + 1}`;
  });
  const rows = await engine.query(statement, signal).catch(undecodable);
  if (rows.length > MAX_ROWS) {
    throw new HttpError(
      400,
      `There are more than ${MAX_ROWS.toLocaleString('en')} rows here. Choose a smaller region.`,
    );
  }
  // Cells arrive by position, in the order of `names`, which matches the order of the selected
  // values.
  return rows.map((row) => Object.fromEntries(names.map((name, index) => [name, row[index] ?? null])));
}

function conditions({ seq, start, end }: Region, names: string[], bind: Bind): string[] {
  const has = (...wanted: string[]) => wanted.every((name) => names.includes(name));
  // A table of single positions is treated as intervals whose two ends are the same column.
  const [first, last] = has('_start', '_end') ? ['_start', '_end'] : ['_pos', '_pos'];
  if (!has('_seq', first, last)) {
    throw new HttpError(400, 'The rows of this database have no positions, so they cannot be searched by region.');
  }
  const cell = (name: string) => `parquet.${quoteName(name)}`;
  return [
    seq !== undefined && isAmongChromosomesSql([seq], bind)(`${cell('_seq')}::VARCHAR`),
    start !== undefined && `${cell(last)} >= ${bind(start)}`,
    end !== undefined && `${cell(first)} <= ${bind(end)}`,
  ].filter((condition) => condition !== false);
}
