/*
 * Exports run through exportTable into scratch files of a test engine, and the response is read
 * back: workbooks with readSheet, CSV as plain text. The first test takes small tables with known
 * cells and checks content, order and headings. The second takes generated tables of chosen sizes
 * and one overlong cell, and checks when an export is refused and what the error carries.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readSheet } from 'read-excel-file/node';
import type { StructuredQuery } from '#shared/query-model';
import type { ExportFormat } from '#shared/table-database';
import { exportTable } from './export-table.ts';
import { Table } from './table.ts';
import { startTestEngine } from './table.fixture.ts';

const { engine, tableOf } = await startTestEngine();

/**
 * Each call gets its own scratch path and a signal that is never aborted.
 */
async function exported(table: Table, format: ExportFormat, query: StructuredQuery = {}, force = false) {
  const options = { format, force, signal: new AbortController().signal };
  return Buffer.from(await (await exportTable(table, query, engine.newScratchPath(), options)).arrayBuffer());
}

/**
 * The rows come from range(), which counts from 0, so a table of 5000 rows ends with n = 4999 and
 * nothing has to be inserted.
 */
function counting(rows: number): Table {
  const config = { columns: [{ name: 'n', type: 'INTEGER' as const }], viewPresets: [], identifierColumnIds: [] };
  return new Table(engine, { config, relation: `(SELECT range AS _row_number, range AS n FROM range(${rows}))` });
}

test('an export holds every matching row in order, whatever page the query is on', async () => {
  const table = await tableOf(
    [
      { name: 'note', label: 'Note, short', type: 'STRING' },
      { name: 'af', label: 'AF', type: 'FLOAT' },
      { name: 'known', label: 'Known', type: 'BOOLEAN' },
      { name: 'effects', label: 'Effects', type: 'STRING', multiValued: true },
    ],
    [
      ['c.1A>G & "Müller" <b>', 0.25, true, ['stop', 'splice']],
      ['left out', 0.9, true, null],
      [null, 1e-7, false, ['intron']],
    ],
  );
  const query: StructuredQuery = {
    conditions: { column: 'af', operator: 'LESS_THAN', value: 0.5 },
    orderByColumns: [{ name: 'af' }],
    offset: 1,
    pageSize: 1,
  };
  // 0.9 fails the filter, and 1e-7 sorts before 0.25. Offset 1 with page size 1 would leave a
  // single row, yet both are expected.
  assert.deepEqual(await readSheet(await exported(table, 'xlsx', query)), [
    ['Note, short', 'AF', 'Known', 'Effects'],
    [null, 1e-7, false, 'intron'],
    ['c.1A>G & "Müller" <b>', 0.25, true, 'stop, splice'],
  ]);
  assert.equal(
    String(await exported(table, 'csv', { ...query, columns: ['effects', 'note'] })),
    'Effects,"Note, short"\r\nintron,\r\n"stop, splice","c.1A>G & ""Müller"" <b>"\r\n',
  );

  // Thirty columns run past Z to AD in a sheet. The names serve as headings and as the only row,
  // so they come back twice.
  const names = Array.from({ length: 30 }, (_, index) => `column ${index}`);
  const wide = await tableOf(
    names.map((name) => ({ name, type: 'STRING' })),
    [names],
  );
  assert.deepEqual(await readSheet(await exported(wide, 'xlsx')), [names, names]);
});

test('a large export asks first, and one that no sheet can hold is not offered by force', async () => {
  await assert.rejects(exported(counting(100_001), 'csv'), { extra: { rowCount: 100_001, maxRows: 100_000 } });
  assert.match(String(await exported(counting(100_001), 'csv', {}, true)), /\n99999\r\n100000\r\n$/);
  assert.equal((await readSheet(await exported(counting(5000), 'xlsx'))).at(5000)?.[0], 4999);
  // The heading takes a row too, so 1,048,576 rows are one too many for a sheet. The empty extra
  // carries no counts, unlike the refusal that force overcomes.
  await assert.rejects(exported(counting(1_048_576), 'xlsx'), { extra: {}, message: /CSV/ });
  const long = await tableOf([{ name: 'csq', type: 'STRING' }], [['x'.repeat(40_000)]]);
  await assert.rejects(exported(long, 'xlsx'), { status: 400, message: /"csq" is too long/ });
});
