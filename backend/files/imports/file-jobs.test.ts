/*
 * Moves a BED file away and back between two lookups, to check that a failed read is not kept as
 * the answer for that file.
 */
import assert from 'node:assert/strict';
import { mkdtempDisposableSync, renameSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { inspectFile } from '../compression/source-file.ts';
import type { RunFileJob } from './file-jobs.ts';
import { foundRecords } from './find-records.ts';

const run: RunFileJob = (job, input) => job.run(input);

test('a file that was out of reach for a moment is read when it is back', async () => {
  using folder = mkdtempDisposableSync(join(tmpdir(), 'mirevo-test-'));
  const [path, elsewhere] = ['a.bed', 'b.bed'].map((name) => join(folder.path, name));
  assert.ok(path && elsewhere);
  writeFileSync(path, '1\t5\t9\n');
  const file = await inspectFile(path);
  renameSync(path, elsewhere);
  await assert.rejects(foundRecords.find(file, run), /cannot be read/);
  renameSync(elsewhere, path);
  // The same file object is passed as before, with the same path, size and time, so a remembered
  // failure would be returned here again.
  assert.equal((await foundRecords.find(file, run))?.format, 'bed');
});
