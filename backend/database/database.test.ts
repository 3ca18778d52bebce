/*
 * Runs the database code, mostly on real SQLite files in temporary directories, from the first
 * start to a disk without room. An earlier data layout, rebuilt from a JSON fixture, is opened
 * through a test backend and by two racing workers, and must give the same answers and lose
 * nothing. Other tests move, replace, empty or update the file behind an open `Database`, by file
 * operations or a second raw connection, and expect a refusal instead of a write that is silently
 * lost.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdir, mkdtempDisposable, readFile, readdir, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { test } from 'node:test';
import { Worker } from 'node:worker_threads';
import { startTestBackend } from '../backend.fixture.ts';
import { Database } from './database.ts';
import { migrate } from './migrate.ts';
import { MIGRATIONS } from './migrations.ts';
import { sql } from './sql.ts';

/** The rows that the last version without tables wrote, and what it answered from them. */
const before: {
  /**
   * A tuple has the order of the four parameters of the INSERT in `writeEarlierVersion`.
   */
  records: [kind: string, id: string, parent: string | null, body: unknown][];
  answers: Record<string, unknown>;
} = JSON.parse(await readFile(join(import.meta.dirname, 'before-tables.fixture.json'), 'utf8'));

/**
 * The last record of a kind wins, and a kind that the fixture lacks gives an empty string, not an
 * error.
 */
const idOf = (wanted: string) => before.records.findLast(([kind]) => kind === wanted)?.[1] ?? '';
/**
 * Hold it with `await using`, which removes the directory also after a failed assertion. A
 * connection declared later with `using` is closed first, since disposal runs in reverse order.
 */
const newDirectory = () => mkdtempDisposable(join(tmpdir(), 'mirevo-database-'));
const connectTo = (dataDir: string) => new DatabaseSync(join(dataDir, 'records.sqlite'));

/**
 * Leaves `user_version` at 0, so that the next open runs all migrations, and the first of them
 * finds `records` and moves its rows.
 */
function writeEarlierVersion(dataDir: string): void {
  using connection = connectTo(dataDir);
  connection.exec(`
    PRAGMA journal_mode = WAL;
    CREATE TABLE records (
      position INTEGER PRIMARY KEY, kind TEXT NOT NULL, id TEXT NOT NULL, parent TEXT, body TEXT NOT NULL,
      UNIQUE (kind, id)
    )`);
  const insert = connection.prepare('INSERT INTO records (kind, id, parent, body) VALUES (?, ?, ?, ?)');
  // `position` is left out, so SQLite numbers the rows in the fixture's order. The body goes in as
  // JSON text because the migration takes it apart with `->` and `->>`.
  for (const [kind, id, parent, body] of before.records) insert.run(kind, id, parent, JSON.stringify(body));
}

test('a data directory of the version without tables answers as it did, also when opened again, and only at the desktop', async () => {
  await using data = await newDirectory();
  writeEarlierVersion(data.path);
  await mkdir(join(data.path, 'managed-files'));
  await writeFile(join(data.path, 'managed-files', idOf('managed-file')), 'template');

  await using backend = await startTestBackend({ dataDir: data.path });
  // The first opening migrates the old table; the second finds `user_version` up to date and
  // applies nothing.
  for (const opening of ['first', 'second']) {
    for (const [path, answer] of Object.entries(before.answers)) {
      // Answers may have grown members since.
      assert.partialDeepStrictEqual(await backend.get(path), answer, `${path} at the ${opening} opening`);
    }
    await backend.restart();
  }
  const people = await backend.people();
  const admin = people.administrator();
  people.connectDesktop(admin);
  for (const [path, answer] of Object.entries(before.answers)) {
    assert.partialDeepStrictEqual(await backend.get(path), answer, `${path} on the connected desktop`);
    const atWebDoor = await fetch(people.url(path), { headers: admin.headers });
    // A 404 passes, and so does an empty list, bare or as the one member of an object, such as
    // `{"items":[]}`. Anything else would show the local user's records at the web door.
    if (atWebDoor.status !== 404) assert.match(await atWebDoor.text(), /^({"\w+":)?\[\]}?$/, `${path} at the web door`);
  }
  const read = async (path: string) => (await backend.send('GET', path)).text();
  assert.equal(await read(`/api-x/v1/managed-files/${idOf('managed-file')}/download`), 'template');
  assert.match(await read(`/api-x/v1/desktop/local-files/files/${idOf('sample-file')}/content`), /notes\.txt/);
});

/**
 * Runs as CommonJS, hence the `import()`. Each worker adds 1 to the gate and spins until it reads
 * 2, so that both open the directory at nearly the same moment. The escaped templates are filled
 * in by the worker, not here. Count and insert share one `atomically`: `local` is already there,
 * so the first insert takes id 2, and two workers that read the same count would collide on the
 * primary key.
 */
const OPEN_AND_COUNT = `
  const { parentPort, workerData: { module, dataDir, gate } } = require('node:worker_threads');
  import(module).then(async ({ Database }) => {
    Atomics.add(gate, 0, 1);
    while (Atomics.load(gate, 0) < 2);
    const database = await Database.open(dataDir);
    for (let round = 0; round < 20; round++) {
      database.atomically(() => {
        const { count } = database.get\`SELECT count(*) AS count FROM owners\`;
        database.run\`INSERT INTO owners (id, kind) VALUES (\${count + 1}, 'test')\`;
      });
    }
    database.close();
    parentPort.postMessage('done');
  })`;

for (const [state, prepare] of Object.entries({ 'a new': () => {}, 'an earlier': writeEarlierVersion })) {
  test(`two services that start at once on ${state} directory migrate once and lose no write`, async () => {
    await using data = await newDirectory();
    prepare(data.path);
    // One 32-bit integer. `workerData` is cloned, but a SharedArrayBuffer in it stays the same
    // memory for both workers.
    const gate = new Int32Array(new SharedArrayBuffer(4));
    const workerData = { module: import.meta.resolve('./database.ts'), dataDir: data.path, gate };
    // `once` rejects when a worker emits `error`, so a failed open or insert ends the test instead
    // of leaving it waiting.
    await Promise.all([1, 2].map(() => once(new Worker(OPEN_AND_COUNT, { eval: true, workerData }), 'message')));

    using connection = connectTo(data.path);
    // The row `local` and 20 rounds of 2 workers: 1 + 2 * 20 = 41.
    assert.equal(connection.prepare('SELECT * FROM owners').all().length, 41);
  });
}

test('migrations are applied all or none, and a newer database is refused in words', () => {
  using connection = new DatabaseSync(':memory:');
  const first = 'CREATE TABLE a (id INTEGER PRIMARY KEY); CREATE TABLE b (a REFERENCES a); INSERT INTO a VALUES (1)';
  const second = 'INSERT INTO b VALUES (1)';
  migrate(connection, [first]);

  assert.throws(() => migrate(connection, [first, second, 'INSERT INTO nowhere VALUES (1)']), /nowhere/);
  // Foreign keys are off while migrations run, so this DELETE goes through and leaves the row of
  // `b` without its target. The check at the end finds that, and the insert of `second` is undone
  // as well.
  assert.throws(() => migrate(connection, [first, second, 'DELETE FROM a']), /left as it is/);
  migrate(connection, [first, second]);
  // Pairs each row of `a` with each row of `b`: 1 * 1 = 1. An insert left over from a refused
  // attempt would make it 2 or more.
  assert.equal(connection.prepare('SELECT * FROM a, b').all().length, 1);
  // Shows that enforcement is on again after a migration that succeeded.
  assert.throws(() => connection.exec('DELETE FROM a'), /FOREIGN KEY/);
  assert.throws(() => migrate(connection, [first]), /newer version of Mirevo/);
});

test('a service that runs while another one updates the data says so, and writes nothing any more', async () => {
  await using data = await newDirectory();
  const database = await Database.open(data.path);
  const add = () => database.run`INSERT INTO owners (kind) VALUES ('late')`;
  add();
  using updated = connectTo(data.path);
  // One version more than this code knows, and a renamed column on which the old SELECT must fail.
  updated.exec(`ALTER TABLE owners RENAME COLUMN kind TO sort; PRAGMA user_version = ${MIGRATIONS.length + 1}`);

  const refusal = { status: 503, message: 'Mirevo was updated. Start it again.' };
  // The write and the transaction meet the version check before they start. The SELECT skips it
  // and fails on the missing column; only then is the version looked at, which turns SQLite's
  // error into the same refusal.
  for (const work of [add, () => database.all`SELECT kind FROM owners`, () => database.atomically(() => {})]) {
    assert.throws(work, refusal);
  }
  database.close();
  assert.equal(updated.prepare("SELECT * FROM owners WHERE sort = 'late'").all().length, 1);
});

test('values are bound, also inside pieces, and work that fails is undone alone', async () => {
  await using data = await newDirectory();
  const database = await Database.open(data.path);
  const hostile = "'); DROP TABLE owners; --\0é";
  const add = (kind: string) => database.run`INSERT INTO owners (kind) VALUES (${sql`${kind}`})`;
  database.atomically(() => {
    add(hostile);
    // The error is caught inside the outer work, which goes on to commit: `hostile` stays, and
    // `undone` goes with the inner call.
    assert.throws(() =>
      database.atomically(() => {
        add('undone');
        throw new Error('Refused');
      }),
    );
  });

  // `id > 1` leaves out the row `local`. `absent` is NULL, and `all` drops such columns, so not
  // even its key may appear.
  const rows = database.all`SELECT kind, ${undefined} AS absent FROM owners WHERE ${sql`id > ${1}`} AND id < ${9}`;
  database.close();
  assert.deepEqual(rows, [{ kind: hostile }]);
  assert.deepEqual(await readdir(data.path), ['records.sqlite'], 'once closed, the one file holds everything');
});

test('nothing counts as saved in a file that was replaced or taken away, and its log is not laid over the new one', async () => {
  await using data = await newDirectory();
  const path = join(data.path, 'records.sqlite');
  const add = (database: Database, kind: string) => database.run`INSERT INTO owners (kind) VALUES (${kind})`;

  const replaced = await Database.open(data.path);
  add(replaced, 'in both');
  replaced.run`VACUUM INTO ${join(data.path, 'backup')}`;
  // Enough that the log is folded into the file, which it then no longer fits.
  for (let round = 0; round < 10; round++) add(replaced, 'x'.repeat(1_000_000));
  // The path now leads to another inode, while the connection still holds the old file.
  await rename(join(data.path, 'backup'), path);
  assert.throws(() => add(replaced, 'after'), { status: 503, message: /moved or replaced/ });
  assert.throws(() => replaced.atomically(() => {}), { status: 503 });
  replaced.close();

  const again = await Database.open(data.path);
  // The copy was made after the first insert, so the large rows must be missing. They could come
  // back if the old log were applied to this file.
  assert.deepEqual(again.all`SELECT kind FROM owners WHERE kind <> 'local'`, [{ kind: 'in both' }]);
  await rm(path);
  // The check goes by the text of the statement, not by the method: an INSERT through `get` is a
  // write, too.
  assert.throws(() => again.get`INSERT INTO owners (kind) VALUES ('lost') RETURNING id`, { status: 503 });
  again.close();
});

test('a database that was moved away takes along all that was confirmed, and leaves the log of another service alone', async () => {
  await using data = await newDirectory();
  const path = join(data.path, 'records.sqlite');
  const add = (database: Database, kind: string) => database.run`INSERT INTO owners (kind) VALUES (${kind})`;
  const [first, second] = [await Database.open(data.path), await Database.open(data.path)];
  add(first, 'confirmed');
  await rename(path, join(data.path, 'away'));
  // This attempt makes `first` notice the move: it empties its log into the file now called
  // `away`, which completes `confirmed` there, and then renames its log files.
  assert.throws(() => add(first, 'refused'), { status: 503 });

  const fresh = await Database.open(data.path);
  add(fresh, 'fresh');
  // The log at the path now belongs to `fresh` and has another inode than `second` remembered, so
  // it must stay.
  assert.throws(() => add(second, 'refused'), { status: 503 });
  assert.ok((await readdir(data.path)).includes('records.sqlite-wal'));
  for (const database of [first, second, fresh]) database.close();

  for (const kind of ['fresh', 'confirmed']) {
    const again = await Database.open(data.path);
    assert.deepEqual(again.all`SELECT kind FROM owners WHERE kind <> 'local'`, [{ kind }]);
    again.close();
    if (kind === 'fresh') await rename(join(data.path, 'away'), path);
  }
});

test('a directory that has lost its database is no new one, and a damaged one is named', async () => {
  await using data = await newDirectory();
  const path = join(data.path, 'records.sqlite');
  await mkdir(join(data.path, 'attachments'));
  (await Database.open(data.path)).close();
  await writeFile(join(data.path, 'attachments', 'letter'), 'text');
  // An empty file and a missing one count alike, because neither has a size above zero.
  for (const lose of [() => writeFile(path, ''), () => rm(path)]) {
    await lose();
    await assert.rejects(Database.open(data.path), new RegExp(`${data.path}.*missing or empty.*backup`));
  }
  // With 12,000 bytes it passes the check for a lost database, and SQLite itself has to refuse it.
  await writeFile(path, 'no database '.repeat(1000));
  await assert.rejects(Database.open(data.path), new RegExp(`${path}.*no database.*Nothing was changed`));
});

test('a start that finds no room names the disk, and not a fault of it', async (t) => {
  await using folder = await mkdtempDisposable(join(tmpdir(), 'mirevo-'));
  const failure = Object.assign(new Error('database or disk is full'), { errcode: 13 });
  // The first `exec` of an open switches the journal mode. Code 13 is not the busy code 5, so it
  // is thrown on at once instead of being tried again for a minute.
  t.mock.method(DatabaseSync.prototype, 'exec', () => {
    throw failure;
  });
  await assert.rejects(Database.open(folder.path), /The disk that holds ".*" is full/);
});
