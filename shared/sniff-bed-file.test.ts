/*
 * Feeds small in-memory files to sniffBedFile and matches its answer as text, so that the null of
 * an accepted file can be matched too.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { sniffBedFile } from '#shared/sniff-bed-file';

/**
 * The 32768 two-byte comment lines fill the 65536 bytes that are read, so the row after them goes
 * unseen.
 */
const CASES: [string, string | Uint8Array<ArrayBuffer>, RegExp][] = [
  ['headers before a row', 'track name=a\r\nbrowser hide\r\n\r\n# note\r\nchr1\t1\t2\r\nbroken', /^null$/],
  ['blanks for tabs', 'chr1 1 2\nchr1\t1\t2', /at least 3 tab-separated columns/],
  ['an empty third column', 'chr1\t1\t\r\n', /at least 3 tab-separated columns/],
  ['nothing', '', /no data rows found/],
  ['a row beyond what is read', `${'#\n'.repeat(32768)}chr1\t1\t2`, /no data rows found/],
  ['a packed file', Uint8Array.from(gzipSync('chr1\t1\t2')), /compressed\. Unpack it/],
];

for (const [name, content, verdict] of CASES) {
  test(`a BED file is judged by its start: ${name}`, async () => {
    assert.match(String(await sniffBedFile(new Blob([content]))), verdict);
  });
}
