/*
 * Runs piecewise saves in a real temporary folder and looks at what is left on disk. Three saves
 * to the same path follow each other: one abandoned, one cut off by abandonAllSaves and one
 * finished, and the last alone may change the file.
 */
import assert from 'node:assert/strict';
import { mkdtemp, readdir, readFile, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { deflateSync } from 'node:zlib';
import { abandonAllSaves, abandonSave, appendPiece, beginSave, finishSave } from './piecewise-save.ts';

test('a file is replaced only by a whole one, which is as private as it was', async (t) => {
  const folder = await mkdtemp(join(tmpdir(), 'mirevo-save-'));
  t.after(() => rm(folder, { recursive: true }));
  const path = join(folder, 'variants.csv');
  await writeFile(path, 'old', { mode: 0o600 });

  const broken = await beginSave(path);
  await appendPiece(broken, deflateSync('half'));
  await abandonSave(broken);
  // Abandoning has removed the id, so finishing must fail and the old contents must stay.
  await assert.rejects(finishSave(broken));
  assert.equal(await readFile(path, 'utf8'), 'old');

  await appendPiece(await beginSave(path), deflateSync('a window closes'));
  abandonAllSaves();

  const whole = await beginSave(path);
  for (const piece of ['a,', 'b']) await appendPiece(whole, deflateSync(piece));
  assert.equal(await finishSave(whole), path);
  assert.equal(await readFile(path, 'utf8'), 'a,b');
  assert.equal((await stat(path)).mode & 0o777, 0o600);
  // No part file may be left behind, whether its save was given up or finished.
  assert.deepEqual(await readdir(folder), ['variants.csv']);
});
