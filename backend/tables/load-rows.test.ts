/*
 * Loads rows into a test engine through `loadRows` and reads them back by row number, which shows
 * that slices loaded side by side lose nothing and keep their order. A second load on the same
 * engine must reject with an error that names the offending text.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import { loadRows } from './load-rows.ts';
import { RowWriter } from './row-writer.ts';
import { startTestEngine } from './table.fixture.ts';

const { engine } = await startTestEngine();

const COLUMNS: ColumnConfigEntry[] = [
  { name: 'note', type: 'STRING' },
  { name: 'genes', type: 'STRING', multiValued: true },
  { name: 'scores', type: 'FLOAT', multiValued: true },
];

function batchOf(cells: CellValue[]) {
  const writer = new RowWriter();
  writer.addRow(cells);
  return writer.batch();
}

test('rows arrive whole and in order across slices, and a later slice that fails is told', async () => {
  // A batch for each row makes the reader's buffer hardly longer than a row, so that it ends at all kinds of places.
  const rows = Array.from({ length: 3000 }, (_, row): CellValue[] =>
    row % 3 ? ['é'.repeat(1 + ((row * row) % 97)), ['A', `B${row}`], [row, 0.5]] : [null, null, null],
  );
  await loadRows(engine, 'whole', COLUMNS, rows.map(batchOf), { rowGroupRows: 500 });
  assert.deepEqual(await engine.query('SELECT note, genes, scores FROM whole ORDER BY _row_number'), rows);

  // The 3,000 good rows fill six slices of 500, so the row whose score is no number stands alone
  // in a seventh.
  const faulty = [...rows, [null, null, ['high']]].map(batchOf);
  await assert.rejects(loadRows(engine, 'faulty', COLUMNS, faulty, { rowGroupRows: 500 }), /high/);
});
