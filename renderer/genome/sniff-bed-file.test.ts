/*
 * Checks which line decides whether a text passes for a BED file, and the reason given when it
 * does not.
 */
import { expect, it } from 'vitest';
import { sniffBedFile } from './sniff-bed-file';

// In the last case 32768 comment lines of 2 bytes fill the 65536 bytes that are read, so the good
// row after them goes unseen.
it.each([
  ['headers before a row', 'track name=a\r\nbrowser hide\r\n\r\n# note\r\nchr1\t1\t2\r\nbroken', 'null'],
  ['blanks for tabs', 'chr1 1 2\nchr1\t1\t2', 'at least 3 tab-separated columns'],
  ['an empty third column', 'chr1\t1\t\r\n', 'at least 3 tab-separated columns'],
  ['nothing', '', 'no data rows found'],
  ['a row beyond what is read', `${'#\n'.repeat(32768)}chr1\t1\t2`, 'no data rows found'],
])('judges %s', async (_name, text, verdict) => {
  expect(String(await sniffBedFile(new Blob([text])))).toContain(verdict);
});
