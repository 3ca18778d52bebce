/*
 * Checks how byte counts become text and how a file record becomes a table row, mostly at the
 * edges: missing, negative and very large sizes, and records with few fields.
 */
import { describe, expect, it } from 'vitest';
import { formatBytes, toSampleFileEntry } from './sample-file-entry';

describe('formatBytes', () => {
  // The unit is picked before the rounding, so 2 ** 20 - 1 stays in KB and its 1023.999 is written
  // as 1024. Past TB there is no further unit, and 2 ** 50 reads 1024 TB.
  it.each([
    [undefined, '0 B'],
    [-5, '0 B'],
    [Number.NaN, '0 B'],
    [1023, '1023 B'],
    [1536, '1.5 KB'],
    [2 ** 20 - 1, '1024 KB'],
    [2 ** 30, '1 GB'],
    [2 ** 50, '1024 TB'],
  ])('writes %s as %s', (bytes, text) => expect(formatBytes(bytes)).toBe(text));

  it('takes more decimals, without closing zeros', () => {
    expect([42_100_500_100, 1536].map((bytes) => formatBytes(bytes, 2))).toEqual(['39.21 GB', '1.5 KB']);
  });
});

describe('toSampleFileEntry', () => {
  it('keeps the stored id of input files only', () => {
    const file = { id: 7, name: 'reads.bam', extension: 'bam', length: 2048 };
    expect(toSampleFileEntry(file, 'input', 0)).toMatchObject({ rawId: 7, type: 'BAM', size: '2 KB' });
    expect(toSampleFileEntry(file, 'result', 0).rawId).toBeUndefined();
  });

  it('fills what a bare record lacks', () => {
    // `toEqual` ignores keys whose value is undefined, so date, fileRef, fault and rawId are not
    // listed.
    expect(toSampleFileEntry({ name: 'README' }, 'result', 3)).toEqual({
      id: 3,
      name: 'README',
      size: '0 B',
      rawSize: 0,
      type: '—',
      path: '',
      fileCategory: 'result',
    });
  });
});
