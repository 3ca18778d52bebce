/*
 * Checks the switch to a larger unit at exactly 1024, and that 2048 TB finds no unit above it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { formatBytes } from '#shared/format-bytes';

test('sizes take the largest unit that fits, up to terabytes', () => {
  const sizes = [0, 1023, 1024, 1536, 1024 ** 2, 2 * 1024 ** 5];
  assert.deepEqual(sizes.map(formatBytes), ['0 B', '1023 B', '1.0 KB', '1.5 KB', '1.0 MB', '2048.0 TB']);
});
