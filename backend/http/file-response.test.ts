/*
 * Shortens a file after its response is made but before the body is read, and expects an error.
 */
import assert from 'node:assert/strict';
import { mkdtempDisposableSync, truncateSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { fileResponse } from './file-response.ts';

test('a file that is cut short while it is sent fails its answer', async () => {
  using folder = mkdtempDisposableSync(join(tmpdir(), 'mirevo-response-'));
  const path = join(folder.path, 'reads.bam');
  // Far more than the stream reads ahead, so the cut comes before the end is reached.
  writeFileSync(path, Buffer.alloc(4_000_000));
  const response = await fileResponse(path, 'application/octet-stream');
  truncateSync(path, 2_000_000);
  await assert.rejects(response.bytes(), /became shorter/);
});
