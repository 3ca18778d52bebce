/*
 * Checks how typed text is split into contig, start, end, genome and type, with or without "del"
 * or "dup" at either end, and which texts give no range.
 */
import { expect, it } from 'vitest';
import { parseRangeString } from './typed-range';

it('a range is read as it was typed', () => {
  for (const [text, expected] of [
    ['del 7-72846244-74187855', '7 72846244 74187855 hg19 DEL'],
    [' chr7:72,846,244-74,187,855 dup ', 'chr7 72846244 74187855 hg19 DUP'],
    ['dup 1:100-200 del', '1 100 200 hg19 DUP'],
    ['Dup_7_100_200', '7 100 200 hg19 DUP'],
    ['del:X:100-200', 'X 100 200 hg19 DEL'],
    ['del:chr6_GL000250v2_alt:100-200', 'chr6_GL000250v2_alt 100 200 hg19 DEL'],
    ['chr6_cox_hap2:100-200', 'chr6_cox_hap2 100 200 hg19'],
    ['7:100-200del', '7 100 200 hg19 DEL'],
    ['chr7 foo 123 bar 456', 'chr7 123 456 hg19'],
    ['7:100-200-300', '7 100 300 hg19'],
    ['7:1000', '7 100 0 hg19'],
    ['INV 7:100-200', 'INV 7 200 hg19'],
    ['deletion 7:100-200', 'etion 7 200 hg19 DEL'],
    ['7:1.5-2.5', '7 15 25 hg19'],
    ['7:100-200 deletion', ''],
    ['del', ''],
    [`${'1'.repeat(2000)}x`, ''],
  ] as const) {
    // The values are joined in the order their keys were set, so a change of that order in the
    // result fails here too. No range at all is compared as an empty text.
    expect(Object.values(parseRangeString(text, 'hg19') ?? {}).join(' '), text).toBe(expected);
  }
});
