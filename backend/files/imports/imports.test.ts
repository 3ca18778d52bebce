/*
 * Drives imports over HTTP and checks both the answers and what lies in the cache and temp
 * directories. It follows handles from opening to release, and caches through restarts, changes on
 * disk, damage and clearing. Tests that mock the clock or harm a cache use the test backend, whose
 * settings name the directories. Those about a killed backend, shared directories or the user's
 * own files start it as a process in a temporary root.
 */
import assert from 'node:assert/strict';
import { globSync, mkdirSync, readdirSync, readFileSync, truncateSync, writeFileSync } from 'node:fs';
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import type { LocalImportStatus } from '#shared/local-import';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import { openFile, settledStatus } from '../../samples/open.fixture.ts';
import { writeRandomVcf } from '../vcf/random-vcf.fixture.ts';
import { startBackendProcess } from './backend-process.fixture.ts';
import { statusUrlOf } from './file-identity.ts';
import { openImport } from './open-import.fixture.ts';

/**
 * From one byte on a file counts as MEDIUM and is not loaded unasked, so the test decides when its
 * cache is made.
 */
const ON_REQUEST = { tierBytes: { MEDIUM: 1, LARGE: 1e12, HUGE: 1e12 } };

/**
 * The path is fixed: a second call overwrites the file, which is how the tests change one that is
 * open. Without multiallelic records they can expect as many rows as records.
 */
const vcfIn = ({ filesDir }: TestBackend, options = {}) =>
  writeRandomVcf(join(filesDir, 'patient.vcf'), { multiAllelic: 0, ...options });

/**
 * Joins status and body, so that one pattern can check both.
 */
async function refusal(answer: Promise<Response>): Promise<string> {
  const response = await answer;
  return `${response.status} ${await response.text()}`;
}

test('every opening has its own handle, and the import lives until the last is released', async () => {
  await using backend = await startTestBackend();
  const path = vcfIn(backend);
  // Opened at the same moment, so that the second opening meets an import that is still starting.
  const [first, second] = await Promise.all([openImport(backend, path), openImport(backend, path)]);
  assert.notEqual(first.importId, second.importId);
  assert.equal(first.fileLocation, second.fileLocation);
  await first.settled();
  const { databaseId } = await first.region({ chromosome: '17', start: 1, end: 1e9 });

  // Released twice on purpose: the repeat must not count against the first handle, which still has
  // to answer below.
  await backend.ask('DELETE', second.url);
  await backend.ask('DELETE', second.url);
  assert.equal((await backend.send('GET', second.statusUrl)).status, 404);
  assert.equal((await first.rows(databaseId)).length, 33);

  // Closing and opening again at once.
  const [, third] = await Promise.all([backend.ask('DELETE', first.url), openImport(backend, path)]);
  assert.equal((await third.rows()).length, 200);
  await backend.ask('DELETE', third.url);
  // The table of the region belonged to the import as well, and goes with its last handle.
  assert.equal((await backend.send('POST', third.tableUrl('records/search', databaseId), {})).status, 404);
});

test('a file id starts the import, also after a restart, and finds the cache of the last time', async () => {
  await using backend = await startTestBackend(ON_REQUEST);
  const path = vcfIn(backend, { records: 1500 });
  const file = await openImport(backend, path);
  await file.run('materialize');
  const stats = await backend.get(`${file.url}/stats`);
  await backend.restart();

  // Built from the source id and not from a new opening, so the requests themselves have to start
  // the import after the restart.
  const statusUrl = statusUrlOf('vcf', file.sourceId);
  assert.equal((await file.search({})).totalSize, 1500);
  assert.partialDeepStrictEqual(await backend.get(statusUrl), { importId: file.sourceId, state: 'READY' });
  assert.deepEqual(await backend.get(statusUrl.replace(/status$/, 'stats')), stats);

  // A cache that has come to harm is made again.
  await backend.restart();
  // Cut short before the first request after the restart, so the damage is met when the cache is
  // opened. The status then falls back to the preview instead of failing.
  for (const name of globSync('**/rows.duckdb', { cwd: backend.settings.cacheDir })) {
    truncateSync(join(backend.settings.cacheDir, name), 5000);
  }
  assert.equal((await backend.get<LocalImportStatus>(statusUrl)).state, 'PREVIEW_ONLY');
  assert.equal((await (await openImport(backend, path)).run('materialize')).rowsMaterialized, 1500);

  await backend.restart();
  // The path stays, but the file id is made from the path and the sample names, so the old id no
  // longer fits what lies there.
  vcfIn(backend, { samples: ['ANOTHER_PATIENT'] });
  assert.match(await refusal(backend.send('GET', statusUrl)), /^409 .*replaced by another file/);
});

test('a cache that is damaged where only a query gets to is told in words, and made again', async () => {
  await using backend = await startTestBackend(ON_REQUEST);
  const path = vcfIn(backend, { records: 12_000 });
  await (await openImport(backend, path)).run('materialize');
  await backend.restart();
  const [name = ''] = globSync('**/rows.duckdb', { cwd: backend.settings.cacheDir });
  const rows = join(backend.settings.cacheDir, name);
  const bytes = readFileSync(rows);
  // Overwrites only the stretch from a third to half of the file, in 6000 bytes those from 2000 to
  // 2999. Start and end stay whole, so the cache still opens and the damage shows first in a query
  // that reads every row.
  writeFileSync(rows, bytes.fill(7, Math.floor(bytes.length / 3), bytes.length >> 1));

  const damaged = await openImport(backend, path);
  // The body is matched as raw JSON, where the quotes around the file name carry a backslash.
  const told = /^410 .*The cache of \\"patient.vcf\\" was damaged. Close this tab and open the file again/;
  const everything = { pageSize: 12_000, skipCount: true };
  assert.match(await refusal(backend.send('POST', damaged.tableUrl('records/search'), everything)), told);
  // Once a query has met the damage, the status is refused with the same words.
  assert.match(await refusal(backend.send('GET', damaged.statusUrl)), told);
  await backend.ask('DELETE', damaged.url);
  assert.equal((await (await openImport(backend, path)).run('materialize')).rowsMaterialized, 12_000);
});

test('a file that changes on disk is not read on, and opening it again ends the old handles', async () => {
  await using backend = await startTestBackend(ON_REQUEST);
  const before = await openImport(backend, vcfIn(backend));
  const path = vcfIn(backend, { records: 300 });
  assert.match(await refusal(backend.send('GET', `${before.url}/body-preview`)), /^400 .*changed on disk/);
  // Work that was started reports the change as the message of its status, while the direct
  // request above is refused with a 400.
  assert.match((await before.run('materialize')).message ?? '', /changed on disk/);

  const after = await openImport(backend, path);
  // Opening the new version has ended the old import, so its handle now gets a 410.
  assert.match(await refusal(backend.send('GET', `${before.url}/status`)), /^410 .*changed on disk/);
  // Releasing a handle that has already ended must not touch the new import of the same file,
  // which is loaded next.
  await backend.ask('DELETE', before.url);
  assert.equal(after.sourceId, before.sourceId);
  assert.equal((await after.run('materialize')).rowsMaterialized, 300);
  await backend.ask('DELETE', after.url);
  const shorter = await openImport(backend, vcfIn(backend, { records: 50 }));
  assert.equal((await shorter.run('materialize')).rowsMaterialized, 50);
  // The cache of 50 rows has taken the place of the one with 300, and does not lie beside it.
  assert.equal(globSync('**/rows.duckdb', { cwd: backend.settings.cacheDir }).length, 1);
});

test('a table that nobody asks for a day is closed, and opened again without a word, unless its file has changed', async (t) => {
  // Mocked before the backend starts, so that its intervals run on this clock. `setTimeout` stays
  // real, and whatever waits on it goes on as usual.
  t.mock.timers.enable({ apis: ['setInterval', 'Date'], now: Date.now() });
  await using backend = await startTestBackend();
  // Each file holds a single variant, whose id ends in the name of the file. Finding that id tells
  // that the table of this file is open.
  const write = (name: string, pos: number) => {
    const path = join(backend.filesDir, `${name}.vcf`);
    const header = '##fileformat=VCFv4.2\n##reference=GRCh38\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';
    writeFileSync(path, `${header}chr1\t${pos}\trs999999999${name}\tA\tC\t.\t.\t.\n`);
    return path;
  };
  const [used, left, changed] = [
    await openImport(backend, write('1', 100)),
    await openImport(backend, write('2', 200)),
    await openImport(backend, write('3', 300)),
  ];
  // Asks the conversion instead of the import, because a request to the import would open a closed
  // table again.
  const isOpen = async (name: string) =>
    /"pos":/.test(JSON.stringify(await backend.get(`/api-x/v1/convert?id=rs999999999${name}&ignoreErrors=true`)));
  const rows = await left.rows();
  assert.deepEqual([await isOpen('1'), await isOpen('2')], [true, true]);
  // 26 hourly ticks lead past the day. The status request in each of them keeps the first table in
  // use, while nobody asks for the second.
  for (let hour = 0; hour < 26; hour++) {
    t.mock.timers.tick(60 * 60_000);
    await used.status();
  }
  assert.deepEqual([await isOpen('1'), await isOpen('2')], [true, false]);
  assert.deepEqual(await left.rows(), rows);
  // Position 3000 instead of 300 makes the file one byte longer, so it no longer matches the
  // version that was opened.
  write('3', 3000);
  assert.match(await refusal(backend.send('GET', changed.statusUrl)), /^410 .*changed on disk/);
});

test('clearing the cache stops what runs, and open tabs are told to close', async () => {
  await using backend = await startTestBackend(ON_REQUEST);
  const path = vcfIn(backend);
  const cached = await openImport(backend, path);
  await cached.run('materialize');
  const loading = await openImport(backend, writeRandomVcf(join(backend.filesDir, 'large.vcf'), { records: 60_000 }));
  // Only started and not waited for, so that the clearing can come upon a load that is still
  // running.
  await backend.post(`${loading.url}/materialize`);

  const { deletedFiles, deletedBytes } = await backend.ask<Record<string, number>>('DELETE', '/api-x/v1/desktop/cache');
  assert.ok(Number(deletedFiles) >= 2 && Number(deletedBytes) > 0);
  // The pattern takes only names with a dot, so folders without one may remain.
  assert.deepEqual(globSync('**/*.*', { cwd: backend.settings.cacheDir }), []);
  const gone = /^410 .*"detail":"The cache was cleared. Close this tab and open the file again."/;
  assert.match(await refusal(backend.send('GET', loading.statusUrl)), gone);
  assert.match(await refusal(backend.send('POST', cached.tableUrl('records/search'), {})), gone);

  await backend.ask('DELETE', cached.url);
  assert.equal((await (await openImport(backend, path)).run('materialize')).rowsMaterialized, 200);
});

test('start, import, "Clear Cache" and a kill leave the user’s own files in its directories, and none of ours', async () => {
  await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-own-'));
  // Names and folders like the backend's own, so that a cleanup going by names alone would delete
  // the user's files and fail here.
  const names = ['rows.duckdb', 'complete.json', 'anna/rows.duckdb', 'anna/notes.txt', 'spill/a.tmp', 'file_1.txt'];
  const own = ['cache/imports', 'cache/tables', 'temp/tables', 'temp/uploads', 'temp/mirevo-99999999-cases']
    .flatMap((folder) => names.map((name) => join(root.path, folder, name)))
    .sort();
  for (const path of own) {
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, 'mine');
  }
  // This backend is killed in the same directories, so the next start also has to deal with what
  // it left.
  await (await startBackendProcess(root.path)).kill();

  await using backend = await startBackendProcess(root.path);
  await settledStatus(backend, (await openFile(backend, writeRandomVcf(join(root.path, 'patient.vcf')))).statusUrl);
  await backend.ask('DELETE', '/api-x/v1/desktop/cache');

  assert.deepEqual(globSync(join(root.path, '{cache,temp}/**/*.*')).sort(), own);
  // The pattern needs two more hyphens after `mirevo-`, which the user's `mirevo-99999999-cases`
  // lacks. The one match is the folder of the running backend, and nothing remains of the killed
  // one.
  assert.equal(globSync(join(root.path, 'temp/mirevo-*-*-*')).length, 1);
});

test('a file of the user’s that is called "imports" stays, and files open all the same', async () => {
  await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-own-'));
  mkdirSync(join(root.path, 'cache'));
  // A plain file now has the name under which the backend would make a folder, so it has to keep
  // its caches elsewhere.
  writeFileSync(join(root.path, 'cache/imports'), 'mine');
  await using backend = await startBackendProcess(root.path);
  const { statusUrl } = await openFile(backend, writeRandomVcf(join(root.path, 'patient.vcf')));
  assert.equal((await settledStatus(backend, statusUrl)).state, 'READY');
  await backend.ask('DELETE', '/api-x/v1/desktop/cache');
  // The pattern also matches folders, so clearing has to remove the one that was used instead.
  assert.deepEqual(globSync('**/*', { cwd: join(root.path, 'cache') }), ['imports']);
});

test('services that share their directories load the same file at once, and what a killed one leaves goes', async () => {
  await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-two-'));
  const path = writeRandomVcf(join(root.path, 'genome.vcf'), { records: 5000, multiAllelic: 0 });
  // Services that run side by side each have a root of their own, and the names of all roots start
  // with `imports`.
  const roots = () => readdirSync(join(root.path, 'cache')).filter((name) => name.startsWith('imports'));
  await using first = await startBackendProcess(root.path);
  const second = await startBackendProcess(root.path);
  const files = await Promise.all([first, second].map((backend) => openImport(backend, path)));
  for (const file of files) assert.equal((await file.settled()).rowsMaterialized, 5000);
  assert.equal(roots().length, 2);

  await second.kill();
  await using third = await startBackendProcess(root.path);
  // Had the root of the killed service stayed beside that of the third, there would be three.
  assert.equal(roots().length, 2);
  assert.equal((await (await openImport(third, path)).settled()).rowsMaterialized, 5000);
  // The first service is still running, so the start of the third must not have touched its cache.
  assert.equal((await files[0]?.search({}))?.totalSize, 5000);
});

test('killed at any moment of an import, the backend never shows half a file as whole', async (t) => {
  await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-kill-'));
  const records = 65_000;
  const path = writeRandomVcf(join(root.path, 'genome.vcf'), { records, multiAllelic: 0 });
  // The border of one byte keeps the file from being loaded unasked, so each load starts with the
  // request in the loop.
  const start = () => startBackendProcess(root.path, { MIREVO_MEDIUM_FILE_BYTES: '1' });
  let backend = await start();
  // The closure reads the variable at the end, and so kills the backend that was started last.
  t.after(() => backend.kill());

  // Early, halfway, and while the cache is being closed.
  for (const rowsBeforeKill of [0, 30_000, records]) {
    const file = await openImport(backend, path);
    await backend.post(`${file.url}/materialize`);
    // A phase is there only while work is running, so the wait also ends when the load finishes or
    // fails before the wanted number of rows is seen.
    for (let status; (status = await file.status()).phase && status.rowsMaterialized < rowsBeforeKill;)
      await setTimeout(5);
    // Up to 30 ms of chance move the kill, so that repeated runs hit different moments.
    await setTimeout(Math.random() * 30);
    await backend.kill();

    backend = await start();
    // Listed before the file is opened again, to see what the restart itself has left.
    const leftOver = globSync('**/rows.*', { cwd: root.path });
    const reopened = await openImport(backend, path);
    const { cacheReady } = await reopened.status();
    // Both outcomes are right, as the kill may fall before or after the cache was complete. The
    // table then has all 65,000 rows or the 1000 of the preview, and no number in between.
    assert.equal((await reopened.search({})).totalSize, cacheReady ? records : 1000);
    // `rows.*` also matches a write-ahead log beside the database. A complete cache is one file,
    // and of an incomplete one nothing may remain.
    assert.equal(leftOver.length, cacheReady ? 1 : 0);
  }
  assert.equal((await (await openImport(backend, path)).run('materialize')).rowsMaterialized, records);
});
