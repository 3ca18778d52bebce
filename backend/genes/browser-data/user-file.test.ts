/*
 * Races findUserFile against the creation of the very file it looks for, where a rejected look
 * fails the test just as a wrong path does.
 */
import assert from 'node:assert/strict';
import { mkdtempDisposableSync, writeFileSync } from 'node:fs';
import { link } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { findUserFile } from './user-file.ts';

test('a file that appears while it is looked for is there or not yet, never a broken link', async () => {
  using folder = mkdtempDisposableSync(join(tmpdir(), 'mirevo-user-file-'));
  const source = join(folder.path, 'source');
  writeFileSync(source, 'ACGT');

  for (let round = 0; round < 50; round++) {
    const path = join(folder.path, `${round}`);
    const looks = Array.from({ length: 3 }, () => findUserFile(path));
    // A hard link shows up with its content already there, so no look can meet an empty file.
    await link(source, path);
    for (const found of await Promise.all(looks)) assert.ok(!found || found.path === path);
  }
});
