/*
 * Checks that a preview ends at its limit of row bytes and still estimates the rows of the whole
 * file.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { previewOf } from './first-rows.ts';
import type { RecordFormat } from './record-format.ts';

test('the first rows end by their weight, and tell how many the whole file has', () => {
  const file = { path: '', name: 'a', size: 8000, modifiedMs: 0, compression: 'plain' } as const;
  // The 100 lines are 500 of 5000 bytes, so the estimate is 1000 rows.
  const first = { records: Buffer.from('line\n'.repeat(100)), bytes: 500, recordBytes: 5000, estimatedBytes: 5000 };
  const rowsOf = (megabytes: number) => {
    const line = Buffer.alloc(megabytes * 1024 * 1024, 'x');
    const format: RecordFormat = {
      locate: () => undefined,
      writeRows(_text, _start, _end, rows) {
        rows.copy(line, 0, line.length);
        rows.endRow();
      },
    };
    const { batch, estimatedRows } = previewOf(file, format, { ...first, warnings: [] });
    return [batch.rows, estimatedRows];
  };
  // Eight rows of 8 MB reach the limit of 64 MB, and a single row of 70 MB is still kept.
  assert.deepEqual([0, 8, 70].map(rowsOf), [
    [100, 1000],
    [8, 1000],
    [1, 1000],
  ]);
});
