/*
 * Checks when `ReferenceTables` loads a table, shares it, loads it again and drops it, and that a
 * load leaves room for others. The references are made up so that the outcome can be read off: one
 * writes the number of its load into its only cell, the other notes events in the order in which
 * they occur. Both tests use one engine, but each has its own `ReferenceTables`.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { test } from 'node:test';
import type { ReferenceSequence } from '../../genes/browser-data/reference-sequence.ts';
import { quotePath } from '../../tables/sql.ts';
import { startTestEngine } from '../../tables/table.fixture.ts';
import { FATAL_PARQUET } from '../parquet/parquet.fixture.ts';
import { ReferenceTables } from './reference-tables.ts';

const { engine } = await startTestEngine();

test('a table is loaded once, and again for another sequence, after a failure and when the engine has lost it', async (t) => {
  // The idle time is a minute, so it is passed by hand.
  t.mock.timers.enable({ apis: ['setTimeout'] });
  const tables = new ReferenceTables(engine);
  let loads = 0;
  const reference = {
    columns: [{ name: 'load', type: 'INTEGER' as const }],
    async *pieces() {
      // The first load fails, so the first table that can be read holds 2.
      if (++loads === 1) throw new Error('The disk is full.');
      yield [[loads]];
    },
  };
  const read = (sequence?: ReferenceSequence) =>
    tables.use(reference, sequence, new AbortController().signal, (table) => engine.query(`SELECT load FROM ${table}`));
  const tablesLeft = () => engine.query("SELECT count(*) FROM duckdb_tables() WHERE starts_with(table_name, 'ref')");

  await assert.rejects(read(), /disk is full/);
  // Two readers at once get the same number, as the second joins the load that the first began.
  assert.deepEqual(await Promise.all([read(), read()]), [[[2]], [[2]]]);
  // An empty sequence will do, because tables are told apart by the sequence object and not by its
  // content.
  const sequence: ReferenceSequence = { path: '', indexPath: '', lengthOf: () => undefined, bases: async () => '' };
  assert.deepEqual(await Promise.all([read(sequence), read(sequence)]), [[[3]], [[3]]]);

  const path = engine.newScratchPath();
  writeFileSync(path, FATAL_PARQUET);
  // The failing query makes the engine lose its tables, so the same reference and sequence are
  // loaded a fourth time.
  await assert.rejects(engine.query(`FROM read_parquet(${quotePath(path)})`));
  assert.deepEqual(await read(sequence), [[4]]);

  assert.deepEqual(await tablesLeft(), [[1]]);
  // This also ends the wait of the tables that were lost. Dropping goes through the engine and
  // takes a while, so the count is asked for until it is 0.
  t.mock.timers.tick(60_000);
  t.mock.timers.reset();
  await t.waitFor(async () => assert.deepEqual(await tablesLeft(), [[0]]));
});

test('a table that loads holds up neither other requests nor whoever gives up', async () => {
  const tables = new ReferenceTables(engine);
  const [giving, staying] = [new AbortController(), new AbortController()];
  const events: string[] = [];
  const reference = {
    columns: [{ name: 'one', type: 'INTEGER' as const }],
    async *pieces() {
      setImmediate(() => events.push('another request'));
      yield [[1]];
      giving.abort();
      yield [[1]];
      events.push('loaded');
    },
  };
  const read = ({ signal }: AbortController) => tables.use(reference, undefined, signal, async () => {});
  await Promise.all([read(giving).catch(({ name }: Error) => events.push(name)), read(staying)]);
  // The first event shows the pause after a piece; the second, that the one who gave up was let go
  // before the load ended, which went on for the other.
  assert.deepEqual(events, ['another request', 'AbortError', 'loaded']);
});
