import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after } from 'node:test';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import { loadRows } from './load-rows.ts';
import { RowWriter } from './row-writer.ts';
import { TableEngine } from './table-engine.ts';
import { Table } from './table.ts';

/** An engine for the tests of one file, in a directory whose name SQL and file patterns would both misread. */
export async function startTestEngine() {
  const engine = await TableEngine.start(await mkdtemp(join(tmpdir(), "mirevo-o'[brien]-")));
  after(() => engine.stop());

  async function tableOf(columns: ColumnConfigEntry[], rows: CellValue[][]): Promise<Table> {
    const writer = new RowWriter();
    for (const row of rows) writer.addRow(row);
    const relation = engine.newName('rows');
    await loadRows(engine, relation, columns, [writer.batch()]);
    return new Table(engine, { config: { columns, viewPresets: [], identifierColumnIds: [] }, relation });
  }

  return { engine, tableOf };
}
