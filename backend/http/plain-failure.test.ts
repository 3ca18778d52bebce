/*
 * Feeds `plainFailure` errors worded as Node, SQLite and DuckDB word them, and checks the status
 * and the sentence of each. Known reasons get a fixed text, and unknown ones keep their message
 * with the folders taken out.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { HttpError } from './http-error.ts';
import { plainFailure } from './plain-failure.ts';

test('a failure is told in a sentence where there is one, and never tells where files lie', () => {
  // In the last two cases no known reason matches. The cut from `, open '` runs to the end, so the
  // apostrophe in `o'brien` does not stop it. The quoted Windows path keeps just `a.vcf`, while
  // `chr1/2` stays whole because it starts with neither a slash nor a drive.
  const cases: [error: unknown, status: number, text: RegExp][] = [
    [new HttpError(409, 'Not now.'), 409, /^Not now\.$/],
    [new Error('ENOSPC: no space left on device, write'), 507, /^The disk of the Mirevo service is full\./],
    [new Error('IO Error: Could not write file "/home/ada/a.duckdb": No space left on device'), 507, /is full/],
    [new Error('Unknown system error -122: Unknown system error -122, write'), 507, /is full/],
    [new Error('attempt to write a readonly database'), 503, /^One of Mirevo's folders cannot be written to/],
    [new Error("EACCES: permission denied, mkdir '/home/ada'"), 503, /^One of Mirevo's folders cannot be written to/],
    [new Error("ENOENT: no such file or directory, open '/home/ada/a.vcf'"), 500, /^One of Mirevo's files is missing/],
    [
      new Error('IO Error: No files found that match the pattern "/tmp/a/file_6"'),
      500,
      /^One of Mirevo's files is missing/,
    ],
    [
      new Error("EINVAL: invalid argument, open '/home/o'brien/a.vcf'"),
      500,
      /^The local backend failed: EINVAL: invalid argument$/,
    ],
    [
      new Error(String.raw`Cannot open "C:\Users\ada\a.vcf" at "chr1/2"`),
      500,
      /failed: Cannot open "a\.vcf" at "chr1\/2"$/,
    ],
  ];
  for (const [error, status, text] of cases) {
    const { status: answered, message } = plainFailure(error);
    assert.equal(answered, status, message);
    assert.match(message, text);
  }
});
