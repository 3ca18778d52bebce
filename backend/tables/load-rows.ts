import { rm, writeFile } from 'node:fs/promises';
import type { ColumnConfigEntry } from '#shared/table-database';
import { ROW_NUMBER, sqlType, storedColumns } from './columns.ts';
import { ITEM_SEPARATOR, release, type RowBatch } from './row-writer.ts';
import { quoteName, quotePath } from './sql.ts';
import { resultOf, type TableEngine } from './table-engine.ts';

const PARALLEL_LOADS = 4;

/** Small enough for a filter to skip most of a table. */
export const ROW_GROUP_ROWS = 30_720;
const VECTOR_ROWS = 2048;

const SLICE_BYTES = 24 * 1024 * 1024;
const MAX_SLICE_BYTES = 96 * 1024 * 1024;

/** Wide rows get smaller row groups: only a full one goes to disk at once, and several are in memory at a time. */
export function rowGroupRowsFor({ text, rows }: RowBatch): number {
  const vectors = Math.floor((SLICE_BYTES * rows) / (text.length || 1) / VECTOR_ROWS);
  return Math.min(Math.max(vectors, 1) * VECTOR_ROWS, ROW_GROUP_ROWS);
}

export type RowBatches = AsyncIterable<RowBatch> | Iterable<RowBatch>;

export interface LoadOptions {
  firstRowNumber?: number;
  /** That of the table's database. */
  rowGroupRows?: number;
  signal?: AbortSignal;
  /** Told the number of rows in the table so far. */
  onLoaded?: (rows: number) => void;
}

interface Slice {
  parts: Uint8Array[];
  /** Texts that end in this slice, and that nobody needs once it and those before it are written. */
  finished: Uint8Array[];
  rows: number;
  bytes: number;
  /** No row is longer. */
  longestPart: number;
}

/**
 * Creates the table and fills it, numbering the rows in the order given; returns their number. A slice of exactly one
 * row group is compressed and written by the connection that loads it, so several connections work side by side.
 */
export async function loadRows(
  engine: TableEngine,
  table: string,
  shownColumns: readonly ColumnConfigEntry[],
  batches: RowBatches,
  { firstRowNumber = 1, rowGroupRows = ROW_GROUP_ROWS, signal, onLoaded }: LoadOptions = {},
): Promise<number> {
  const columns = storedColumns(shownColumns);
  await engine.query(`CREATE TABLE ${table} (${ROW_NUMBER} BIGINT, ${columns.map(declaration).join()})`);

  async function load(slice: Slice, rowsBefore: number, previous: Promise<void> | undefined): Promise<void> {
    const path = engine.newScratchPath();
    try {
      await writeFile(path, slice.parts.splice(0), { mode: 0o600 });
      await engine.withConnection(async (connection) => {
        await connection.run('BEGIN');
        const select = selectSlice(path, slice.longestPart, columns, firstRowNumber - 1 + rowsBefore);
        const insert = await connection.start(`INSERT INTO ${table} ${select}`);
        // Slices are stored in file order.
        const [turn] = await Promise.allSettled([previous]);
        if (turn.status === 'fulfilled') slice.finished.splice(0).forEach(release);
        // The first must not queue for the engine's threads behind another file's slices: it may be a preview.
        const { rowsChanged } = await (previous ? resultOf(insert) : insert.getResult());
        if (turn.status === 'rejected') throw turn.reason;
        if (rowsChanged !== slice.rows) throw new Error(`Only ${rowsChanged} of ${slice.rows} rows could be stored.`);
        await connection.run('COMMIT');
      }, signal);
      onLoaded?.(rowsBefore + slice.rows);
    } finally {
      await rm(path, { force: true });
    }
  }

  const running: Promise<void>[] = [];
  let rows = 0;
  try {
    for await (const slice of slicesOf(batches, rowGroupRows)) {
      signal?.throwIfAborted();
      const loading = load(slice, rows, running.at(-1));
      // Its failure is thrown when its turn comes.
      loading.catch(() => {});
      running.push(loading);
      rows += slice.rows;
      if (running.length > PARALLEL_LOADS) await running.shift();
    }
    await Promise.all(running);
    return rows;
  } finally {
    await Promise.allSettled(running);
  }
}

/** A list is stored as its text and split when it is read: the engine stores that far sooner, and equal lists once. */
function declaration(column: ColumnConfigEntry): string {
  const declared = `${quoteName(column.name)} ${sqlType(column)}`;
  if (!column.multiValued) return declared;
  const text = quoteName(`${column.name}.text`);
  return `${text} VARCHAR, ${declared} AS (string_split(${text}, chr(${ITEM_SEPARATOR})))`;
}

function selectSlice(path: string, lineBytes: number, columns: readonly ColumnConfigEntry[], base: number): string {
  const types = columns.map((column, index) => `c${index}: '${column.multiValued ? 'VARCHAR' : sqlType(column)}'`);
  return `SELECT ${base} + row_number() OVER (), * FROM read_csv(${quotePath(path)},
    columns = {${types.join()}}, auto_detect = false, header = false, delim = '\t', new_line = '\\n', quote = '',
    escape = '', compression = 'none', hive_partitioning = false, parallel = false,
    max_line_size = ${lineBytes + 1}, buffer_size = ${lineBytes + 1024})`;
}

const emptySlice = (): Slice => ({ parts: [], finished: [], rows: 0, bytes: 0, longestPart: 0 });

async function* slicesOf(batches: RowBatches, rowGroupRows: number): AsyncGenerator<Slice> {
  let slice = emptySlice();
  for await (const batch of batches) {
    let rest = Buffer.from(batch.text.buffer, batch.text.byteOffset, batch.text.length);
    for (let restRows = batch.rows; restRows > 0;) {
      const rows = Math.min(restRows, rowGroupRows - slice.rows);
      const length = rows === restRows ? rest.length : lengthOfRows(rest, rows);
      slice.parts.push(rest.subarray(0, length));
      if (batch.isHandedOver && rows === restRows) slice.finished.push(batch.text);
      slice.rows += rows;
      slice.bytes += length;
      slice.longestPart = Math.max(slice.longestPart, length);
      rest = rest.subarray(length);
      restRows -= rows;
      if (slice.rows === rowGroupRows || slice.bytes >= MAX_SLICE_BYTES) {
        yield slice;
        slice = emptySlice();
      }
    }
  }
  if (slice.rows > 0) yield slice;
}

function lengthOfRows(text: Buffer, rows: number): number {
  let length = 0;
  for (let row = 0; row < rows; row++) length = text.indexOf(10, length) + 1;
  return length;
}
