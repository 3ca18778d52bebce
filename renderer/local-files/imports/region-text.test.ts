/*
 * Covers both readers of typed regions: what they return, which texts they leave to the gene
 * lookup by giving null, and which coordinates they refuse by throwing.
 */
import { describe, expect, it } from 'vitest';
import { parseBedRegion, parseRegion } from './region-text';

describe('a typed VCF region', () => {
  it('keeps its coordinates and its chromosome as typed', () => {
    expect(parseRegion(' chr17:43,044,295-43,170,245 ')).toEqual({
      chromosome: 'chr17',
      start: 43_044_295,
      end: 43_170_245,
      label: 'chr17:43,044,295-43,170,245',
    });
  });

  // A null is no error here: hyphens alone, a missing end, inner spaces or trailing letters mean
  // the text isn't a region.
  it.each(['BRCA1', 'KRTAP10-1-2', 'chr1:100', 'chr1 : 1-2', 'chr1:1-2x'])('leaves %s to the gene lookup', (text) => {
    expect(parseRegion(text)).toBeNull();
  });

  // The last end is 2 to the power 53 plus 1, beyond the integers a number holds exactly.
  it.each(['chr1:0-10', 'chr1:20-10', 'chr1:1-9007199254740993'])('refuses %s', (text) => {
    expect(() => parseRegion(text)).toThrow('Region coordinates must satisfy 1 <= start <= end.');
  });
});

describe('a typed BED region', () => {
  // Both results are 0-based with the end excluded: the single base 5-5 becomes 4 to 5, while
  // 0-1,000 keeps its numbers.
  it.each([
    ['chr1:5-5', 'one-based-inclusive', { start: 4, end: 5, label: 'chr1:5-5 (1-based inclusive)' }],
    ['chr1:0-1,000', 'zero-based-half-open', { start: 0, end: 1000, label: 'chr1:0-1,000 (0-based half-open)' }],
  ] as const)('reads %s as %s', (text, mode, region) => {
    expect(parseBedRegion(text, mode)).toEqual({ chromosome: 'chr1', ...region });
  });

  // The span 5-5 is one base when both ends count, but empty when the end is excluded.
  it.each([
    ['chr1:5-5', 'zero-based-half-open', 'BED coordinates must satisfy 0 <= start < end.'],
    ['chr1:0-10', 'one-based-inclusive', '1-based coordinates must satisfy 1 <= start <= end.'],
    ['chr1:1-9007199254740993', 'one-based-inclusive', 'Region coordinates must be integers.'],
  ] as const)('refuses %s as %s', (text, mode, message) => {
    expect(() => parseBedRegion(text, mode)).toThrow(message);
  });
});
