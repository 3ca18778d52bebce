/*
 * Runs real statements on an engine in this process and on others held by `EngineApart`, and
 * checks how each comes through fatal faults, failed writes, oversized answers, kills and aborts.
 * The tests share one engine and thereby its scratch directory and its single `onLoss` hook, so a
 * test that counts losses puts its own counter there first. The engines apart only borrow a
 * scratch path from it and are stopped when their test ends.
 */
import assert from 'node:assert/strict';
import { ChildProcess } from 'node:child_process';
import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { isRecord } from '#shared/json';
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
  // Both reads have to run at once on the same instance. Each failure asks whether that instance
  // has ended, but the later one finds it already replaced, so one loss is counted. One after the
  // other, they would count two.
  await assert.rejects(Promise.all([read(), read()]));
  assert.deepEqual(await engine.query('SELECT 1'), [[1]]);
  assert.equal(losses, 1);
});

test('a file that cannot be written ends no other table', async () => {
  let losses = 0;
  engine.onLoss = () => losses++;
  await engine.query('CREATE TABLE other AS SELECT 1');
  const folder = engine.newScratchPath();
  mkdirSync(folder);
  const file = await engine.attachNew(join(folder, 'rows.duckdb'), 2048);
  await engine.query(`CREATE TABLE ${file}.content AS FROM range(10)`);
  // The database is still attached, so the checkpoint finds no folder to write to. That fault
  // stays with this one file: the engine still answers the `SELECT 1` it asks itself after an
  // error, and is not replaced.
  rmSync(folder, { recursive: true });
  await assert.rejects(engine.query(`CHECKPOINT ${file}`), /No such file/);
  await assert.rejects(engine.query(`FROM ${file}.content`), /checkpointing failed/);
  await engine.detach(file);
  assert.deepEqual(await engine.query('FROM other'), [[1]]);
  assert.equal(losses, 0);
});

test('rows that hold more than can be read at once are refused, and exported in portions', async () => {
  // Two shapes go over the limit: here 400 columns by 20,000 rows, 8 million small cells, and
  // below only 70 rows of a million characters each.
  const numbers = `SELECT ${Array(400).fill('range').join()} FROM range(20_000)`;
  await assert.rejects(engine.query(numbers), /more than can be read at once/);
  const statement = { text: "SELECT repeat('x', 1_000_000) FROM range(70)", values: [] };
  await assert.rejects(engine.query(statement), /more than can be read at once/);
  const portions: number[] = [];
  await engine.stream(statement, async (all) => {
    for await (const rows of all) portions.push(rows.length);
  });
  assert.equal(Math.max(...portions), 4);
  assert.equal(
    portions.reduce((sum, rows) => sum + rows),
    70,
  );
});

test('a process that is killed is started again, and an answer that nobody wants ends', async (t) => {
  const processes: ChildProcess[] = [];
  // Node publishes every child process on this channel as it is created, which lets the test count
  // and kill them without asking `EngineApart`.
  const note = (message: unknown) => {
    if (isRecord(message) && message['process'] instanceof ChildProcess) processes.push(message['process']);
  };
  subscribe('child_process', note);
  const apart = new EngineApart(engine.newScratchPath());
  t.after(() => {
    apart.stop();
    unsubscribe('child_process', note);
  });
  const slow = apart.query('SELECT count(*) FROM range(30_000_000) AS a(n), range(5) WHERE hash(n) % 7 = 1');
  // This answer shows that the process is up, so `processes[0]` exists when it is killed. The slow
  // count was sent before and must still yield its number.
  await apart.query('SELECT 1');
  processes[0]?.kill('SIGKILL');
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

  // Left before its first portion, it takes nobody else's answer along.
  const endless = 'SELECT sum(a.range * b.range) FROM range(10_000_000) a, range(10_000_000) b';
  await assert.rejects(apart.query(endless, AbortSignal.timeout(100)), /timeout/);
  assert.deepEqual(await apart.query('SELECT 2'), [[2]]);
  assert.equal(processes.length, 3);

  const ended = assert.rejects(apart.query(endless), /being closed/);
  apart.stop();
  await ended;
  // Unlike after the kill, a statement that `stop` cuts off is not asked again, so no further
  // process appears.
  assert.equal(processes.length, 3);
});

test('files that end their reader again and again spoil no answer about others', async (t) => {
  const apart = new EngineApart(engine.newScratchPath());
  t.after(() => apart.stop());
  const path = engine.newScratchPath();
  writeFileSync(path, FATAL_PARQUET);
  let isOver = false;
  const attack = async () => {
    while (!isOver) await assert.rejects(apart.query(`FROM read_parquet(${quoteText(path)})`));
  };
  const attacks = [attack(), attack()];
  for (let round = 0; round < 6; round++) {
    const [[count] = []] = await apart.query('SELECT count(*) FROM range(20_000_000) AS a(n) WHERE hash(n) % 7 = 1');
    assert.ok(Number(count) > 0);
  }
  // The loops look at the flag only between two reads. Waiting for them lets the last reads finish
  // and brings out an assertion that failed in either.
  isOver = true;
  await Promise.all(attacks);
});
