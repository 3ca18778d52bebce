/*
 * Pins down which typed or pasted texts the readers of variants and regions accept. Each raw text
 * goes through a reader, and the result is joined into one string, so a table row shows input and
 * outcome side by side. Incomplete or ambiguous texts must give undefined rather than a guess.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { findVariant, readRegion, readVariant, variantParts, variantText } from '#shared/variant-text';

test('a variant is read from an address, a cell, a sheet and a report alike', () => {
  // A final stop goes after an allele, as in "C-T.", but stays after a sign, so "C-." has no
  // second allele and is refused. In "1,226,811,G,A" the commas group the digits into 1226811,
  // which leaves no chromosome.
  for (const [text, expected] of [
    ['2-166000000-C-T', '2-166000000-C-T'],
    ['chr2:166,000,000 C>T', 'chr2-166000000-C-T'],
    ['chr2:166000000-C>T', 'chr2-166000000-C-T'],
    ['chr2:166000000C>T', 'chr2-166000000-C-T'],
    ['chr2\t166000000\tC\tT\r\n', 'chr2-166000000-C-T'],
    ['chr2\t166000000\trs12\tC\tT', 'chr2-166000000-C-T'],
    ['2,166000000,C,T', '2-166000000-C-T'],
    ['2,166000000,.,C,T', '2-166000000-C-T'],
    ['2,166000000,rs12,C,T', '2-166000000-C-T'],
    [' x 100 . a\u2192g,', 'x-100-a-g'],
    ['16\u2013226811\u2013G\u2013A', '16-226811-G-A'],
    ['MT-73-A/G', 'MT-73-A-G'],
    ['1-100-C-', '1-100-C-'],
    ['1-100--C', '1-100--C'],
    ['chr1:100:->C', 'chr1-100--C'],
    ['chr1:100:C>-', 'chr1-100-C-'],
    ['1-100-A-*', '1-100-A-*'],
    ['chr6_GL000250v2_alt-5-A-N', 'chr6_GL000250v2_alt-5-A-N'],
    ['HLA-A*01:01:01:01-7-C-T', 'HLA-A*01:01:01:01-7-C-T'],
    ['17-7675088-C-T.', '17-7675088-C-T'],
    ['"17-7675088-C-T",', '17-7675088-C-T'],
    ['\u201e17-7675088-C-T.\u201c', '17-7675088-C-T'],
    ["'chr17:7675088 C>T'.", 'chr17-7675088-C-T'],
    ['17-7675088-C-.', undefined],
    ['17\t7675088\t.\tC\t.', undefined],
    // Each of these may be another variant than it seems.
    ['1,226,811,G,A', undefined],
    ['1:226,81 G>A', undefined],
    ['1:226.811 G>A', undefined],
    ['1-5-A', undefined],
    ['1-5-A-R', undefined],
    ['1-5-A-C-G', undefined],
  ] as const) {
    const variant = readVariant(text);
    // The `&&` lets a refusal through as undefined, and the last argument names the text that
    // failed.
    assert.equal(variant && variantText(variant), expected, text);
  }
});

test('a variant is found within a text, and never a part of another one', () => {
  // In the first text "hg38" is tried as the chromosome with position 1, fails for want of bases,
  // and the search moves on to "1-17538".
  for (const [text, expected] of [
    ['hg38 1-17538-C-A (het)', '1-17538-C-A'],
    ['1\t17538\t.\tC\tA\t50\tPASS', '1-17538-C-A'],
    ['chr2:166,000,000 C>T', 'chr2-166000000-C-T'],
    ['NC_000002.12:166000000:C:T', 'NC_000002.12-166000000-C-T'],
    ['1:17538', undefined],
    ['1-17538-C-AX', undefined],
  ] as const) {
    const variant = findVariant(text);
    assert.equal(variant && variantText(variant), expected, text);
  }
});

test('the parts of a written variant come back, whatever they are', () => {
  // Written as "chr7-x--G-T": the first three dashes separate, and the rest is joined again as
  // `alt`.
  const parts = { chr: 'chr7', pos: 'x', ref: '', alt: 'G-T' };
  assert.deepEqual(variantParts(variantText(parts)), parts);
  assert.equal(variantParts('HLA-A*01:01-7-C-<DEL>')?.chr, 'HLA-A*01:01');
  assert.equal(variantParts('7-100-A'), undefined);
});

test('a region is read with and without an end', () => {
  // "1:1000,2000" is refused, but "1:1,0000-2,0000" has a dash between its ends, so its commas can
  // simply go.
  for (const [text, expected] of [
    ['chr7:100-200', 'chr7 100 200'],
    [' 7:1,000\u20132,000 ', '7 1000 2000'],
    ['7 1000..2000', '7 1000 2000'],
    ['"7:1000-2000".', '7 1000 2000'],
    ['7\t100\t200', '7 100 200'],
    ['7-100-200', '7 100 200'],
    ['chr7:100', 'chr7 100'],
    ['chr6_GL000250v2_alt:100-200', 'chr6_GL000250v2_alt 100 200'],
    ['HLA-A*01:01:01:01:100-200', 'HLA-A*01:01:01:01 100 200'],
    ['LG-1:500', 'LG-1 500'],
    ['7:100-200,8:300-400', undefined],
    ['TP53', undefined],
    ['0/1', undefined],
    ['1, 2', undefined],
    ['0|1', undefined],
    ['7:140.453', undefined],
    ['1:226 811', undefined],
    ['1: 226 811', undefined],
    ['1:1000,2000', undefined],
    ['1 1000,2000', undefined],
    ['1:1000-2000,3000', undefined],
    ['1:1,0000-2,0000', '1 10000 20000'],
    ['17,578,406', undefined],
    ['7-100-A-T', undefined],
  ] as const) {
    const region = readRegion(text);
    // Relies on the key order chr, start, end. An `end` key holding undefined would leave a
    // trailing blank, so "chr7 100" also proves that the key is absent.
    assert.equal(region && Object.values(region).join(' '), expected, text);
  }
});
