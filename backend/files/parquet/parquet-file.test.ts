/*
 * Opens Parquet files through a test backend and checks that they are queried in place: their
 * types and names, their damage and changes on disk, and their reader's failures. Most tests write
 * a file with `open`, which returns what the opening answered together with helpers that ask the
 * table for rows and settings. The last test goes below the backend, to an engine of its own whose
 * memory it can limit.
 */
import assert from 'node:assert/strict';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { exportRecords } from '#shared/api/tables';
import type { RecordsPage } from '#shared/table-database';
import { startTestBackend } from '../../backend.fixture.ts';
import { openFile, settledStatus, tableOf } from '../../samples/open.fixture.ts';
import { Table } from '../../tables/table.ts';
import { TableEngine } from '../../tables/table-engine.ts';
import { inspectFile } from '../compression/source-file.ts';
import { openParquet } from './parquet-file.ts';
import { FATAL_PARQUET, writeParquet } from './parquet.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

async function open(name: string, select?: string) {
  const opened = await openFile(backend, await writeParquet(join(backend.filesDir, name), select));
  return { ...opened, ...tableOf(backend, opened.fileLocation) };
}

test('it is ready at once, and filters, sorts and pages where it lies', async () => {
  const table = await open('coverage.parquet');
  assert.equal(table.editorType, 'table');
  assert.partialDeepStrictEqual(await settledStatus(backend, table.statusUrl), {
    state: 'READY',
    rowsMaterialized: 250,
  });
  // The filter says "2" and the file "chr2", so the two spellings must meet. The offset passes
  // over the row with the greatest depth.
  const rows = await table.rows({
    conditions: { column: 'chrom', operator: 'EQUAL', value: '2' },
    orderByColumns: [{ name: 'depth', ascending: false }],
    offset: 1,
    pageSize: 2,
  });
  assert.deepEqual(rows, [
    ['chr2', 247_000, 'GENE2', 741, 30.875],
    ['chr2', 244_000, 'GENE4', 732, 30.5],
  ]);

  const records = '/api-x/v1/sample/any/table/databases/records';
  const first = await backend.post<RecordsPage>(`${records}/search?databaseId=${table.fileLocation}`, { pageSize: 1 });
  // The reader counts rows from 0, so the first row's id is 0 and must not be taken for a missing
  // one.
  const byId = `${records}/by-row-id?databaseId=${table.fileLocation}&rowId=${first.records[0]?._row_number}`;
  assert.partialDeepStrictEqual(await backend.post(byId), { records: [{ pos: 1000 }] });
});

test('every type of column and every name comes through', async () => {
  // Each entry has the name in the file, the SQL that makes the value, the name in the table and
  // the value expected back. The file's `_row_number` has to give way to the table's own, and a
  // column called `file_row_number` hides the reader's counter. Integers too wide for a double
  // come back as text, and an empty list and "not a number" as null.
  const cells: [name: string, sql: string, key: string, value: unknown][] = [
    ['1000G "AF"', '0.1::FLOAT', '_1000G__AF_', 0.1],
    ['_row_number', '7::UTINYINT', '_row_number_2', 7],
    ['file_row_number', '42', 'file_row_number', 42],
    ['hash', '18446744073709551615::UBIGINT', 'hash', '18446744073709551615'],
    ['id', '12345678901234567890123::DECIMAL(38,0)', 'id', '12345678901234567890123'],
    ['chrom', '17', 'chrom', '17'],
    ['odds', "'inf'::DOUBLE", 'odds', 'Infinity'],
    ['none', '[]::INTEGER[]', 'none', null],
    ['price', '1.25::DECIMAL(9,2)', 'price', 1.25],
    ['unknown', "'nan'::DOUBLE", 'unknown', null],
    ['passed', 'true', 'passed', true],
    ['day', "DATE '2024-02-29'", 'day', '2024-02-29'],
    ['genes', "['A', 'B']", 'genes', ['A', 'B']],
    ['call', '{depth: [1, 2]}', 'call', "{'depth': [1, 2]}"],
  ];
  const select = cells.map(([name, sql]) => `${sql} AS "${name.replaceAll('"', '""')}"`);
  const table = await open('types.parquet', `SELECT ${select.join()}`);
  assert.deepEqual(
    (await table.config()).columns.map(({ name }) => name),
    cells.map(([, , key]) => key),
  );
  // A 32-bit 0.1 widened directly is 0.10000000149, so this finds the row only because the value
  // is cast by way of text.
  const conditions = { column: '_1000G__AF_', operator: 'EQUAL', value: 0.1 } as const;
  assert.deepEqual(await table.rows({ conditions }), [cells.map(([, , , value]) => value)]);
  // The engine ranks "not a number" above every number, so the row would pass this lower bound if
  // its value were not made null.
  assert.deepEqual(await table.rows({ conditions: { column: 'unknown', operator: 'GREATER_THAN', value: 0 } }), []);
});

test('only the file that was opened is read, and only while it is unchanged', async () => {
  // The folder's name could be read as a column `patient`, and the pattern `[1]*` also matches the
  // neighbour "it's 1.parquet". A single row with the single value 2 rules out both, and the
  // apostrophe tests the quoting of the path.
  mkdirSync(join(backend.filesDir, 'patient=other'));
  await writeParquet(join(backend.filesDir, "patient=other/it's 1.parquet"), 'SELECT 1 AS n');
  const name = "patient=other/it's [1]*.parquet";
  const table = await open(name, 'SELECT 2 AS n');
  assert.deepEqual(await table.rows(), [[2]]);

  // The same path now holds other content, which the check before each read has to notice.
  await writeParquet(join(backend.filesDir, name), 'SELECT 3 AS n UNION SELECT 4');
  await assert.rejects(table.rows(), /has changed on disk/);
});

test('damage far into a file is told in words, and no export ends before it as if whole', async () => {
  // Hashes hardly compress, so the file gets long enough for the damage, between 60 and 90 percent
  // of it, to miss both the first rows and the footer. It therefore opens as usual.
  const select = 'SELECT n, md5(n::TEXT) AS name FROM range(400000) AS numbers(n)';
  const path = await writeParquet(join(backend.filesDir, 'damaged.parquet'), select);
  const bytes = readFileSync(path);
  writeFileSync(path, bytes.fill(0xff, Math.round(0.6 * bytes.length), Math.round(0.9 * bytes.length)));
  const { fileLocation } = await openFile(backend, path);
  const table = tableOf(backend, fileLocation);
  const refusal = /400: .*The Parquet file is cut short, damaged/;

  assert.equal((await table.rows({ pageSize: 5 })).length, 5);
  // Sorting by name needs the whole column, so it meets the damage that the first five rows did
  // not.
  await assert.rejects(table.rows({ orderByColumns: [{ name: 'name' }], offset: 100_000 }), refusal);
  const query = { databaseId: fileLocation, force: true };
  await assert.rejects(backend.call(exportRecords('csv'), { params: { sampleId: 'any' }, query, body: {} }), refusal);
});

test('a file that ends its reader takes no other table along', async () => {
  const path = join(backend.filesDir, 'fatal.parquet');
  writeFileSync(path, FATAL_PARQUET);
  const [sound, damaged] = [
    await open('beside.parquet', 'SELECT range AS depth FROM range(10_000)'),
    tableOf(backend, (await openFile(backend, path)).fileLocation),
  ];
  // So far into a sorted table that its order is kept by the reader.
  const page = { orderByColumns: [{ name: 'depth', ascending: false }], offset: 5000, pageSize: 1 };
  const before = await sound.rows(page);

  // The refusals are expected from the moment they are asked for, so none goes unhandled while the
  // sound table's answers are awaited. All thirteen requests are under way together.
  const refused = Array.from({ length: 3 }, () => assert.rejects(damaged.rows(), /Parquet file is cut short, damaged/));
  const asked = Array.from({ length: 10 }, () => sound.rows(page));
  for (const rows of await Promise.all(asked)) assert.deepEqual(rows, before);
  await Promise.all(refused);
  // Asked once more after the failures, the sorted table must still give the same page.
  assert.deepEqual(await sound.rows(page), before);
});

test('running out of memory is not called damage', async (t) => {
  // An engine of its own, because the memory limit set below would hold for every other table of
  // the backend's.
  const engine = await TableEngine.start(join(backend.filesDir, 'engine'));
  t.after(() => engine.stop());
  const path = await writeParquet(join(backend.filesDir, 'wide.parquet'), "SELECT repeat('x', 9000000) AS text");
  const opened = await openParquet(await inspectFile(path), readFileSync(path), engine);
  assert.ok(opened && 'relation' in opened.rows);
  // Set only after opening, so that the search is what fails: its one cell of 9,000,000 characters
  // cannot fit into 4 MB.
  await engine.query("SET memory_limit = '4MB'");
  await assert.rejects(new Table(engine, { config: opened.config, ...opened.rows }).search({}), /not enough memory/);
});
