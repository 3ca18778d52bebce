import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { test } from 'node:test';
import { FATAL_PARQUET } from '../files/parquet/parquet.fixture.ts';
import { EngineApart } from './engine-apart.ts';
import { quoteText } from './sql.ts';
import { startTestEngine } from './table.fixture.ts';

const { engine } = await startTestEngine();

test('an engine that has failed is opened anew, once, and says that its tables are gone', async () => {
  let losses = 0;
  engine.onLoss = () => losses++;
  const path = engine.newScratchPath();
  writeFileSync(path, FATAL_PARQUET);
  const read = () => engine.query(`FROM read_parquet(${quoteText(path)})`);
  await assert.rejects(Promise.all([read(), read()]));
  assert.deepEqual(await engine.query('SELECT 1'), [[1]]);
  assert.equal(losses, 1);
});

test('a process that is killed is started again, and an answer that nobody wants ends', async (t) => {
  const apart = new EngineApart(engine.newScratchPath());
  t.after(() => apart.stop());
  const slow = apart.query('SELECT count(*) FROM range(30_000_000) AS a(n), range(5) WHERE hash(n) % 7 = 1');
  await apart.query('SELECT 1');
  apart.stop();
  assert.equal(Number((await slow)[0]?.[0]) > 0, true);

  const reading = new AbortController();
  const rows = apart.stream(
    { text: 'FROM range($1)', values: [10_000_000n] },
    async (portions) => {
      for await (const portion of portions) {
        assert.ok(portion.length > 0);
        reading.abort(new Error('left'));
      }
    },
    reading.signal,
  );
  await assert.rejects(rows, /left/);
  assert.deepEqual(await apart.query('SELECT 2'), [[2]]);
});
