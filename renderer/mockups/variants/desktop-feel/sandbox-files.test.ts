/*
 * Checks the built-in data together with the functions that filter and place it. The expected
 * values name actual records and reads, so a change to the data can fail these tests even where
 * the rules stay as they are.
 */
import { describe, expect, it } from 'vitest';
import {
  BAM_READS,
  filterVcfRecords,
  getBedPercentLeft,
  getBedPercentWidth,
  isMismatch,
  VCF_RECORDS,
} from './sandbox-files';

describe('the built-in files', () => {
  it.each([
    ['', 'all', 'all', 6],
    ['brca2', 'all', 'all', 'rs80357901'],
    ['4304', 'all', 'all', 'rs80357711 rs1799971'],
    ['43,044', 'all', 'all', ''],
    ['RS169', 'all', 'all', 'rs169400'],
    [' brca1', 'all', 'all', ''],
    ['', 'HIGH', 'all', 'rs80358112 rs80357901'],
    ['', 'all', 'Pathogenic', 'rs80357711 rs80358112 rs80357901'],
    ['', 'all', 'Benign', 'rs1799971 rs169400'],
    ['', 'HIGH', 'Benign', ''],
  ])('filtered by "%s", %s and %s show %s', (search, impact, significance, expected) => {
    const found = filterVcfRecords(VCF_RECORDS, { search, impact, significance });
    // A number stands for how many records are found, a text for their ids in order; an empty text
    // means none.
    expect(typeof expected === 'number' ? found.length : found.map(({ id }) => id).join(' ')).toBe(expected);
  });

  it('hold reads that leave the repeat only at their mismatches', () => {
    // An empty array adds nothing in flatMap, so only mismatches leave an entry: read, index and
    // base.
    const odd = BAM_READS.flatMap((read) =>
      Array.from(read.sequence).flatMap((base, index) =>
        isMismatch(index, read) ? `${read.name} ${index} ${base}` : [],
      ),
    );
    expect(odd).toEqual(['SRR001.3 6 T', 'SRR001.5 15 C']);
    expect(BAM_READS.map(({ sequence }) => sequence.slice(0, 8))).toEqual([
      'ATCGATCG',
      'CGATCGAT',
      'TCGATCTA',
      'GATCGATC',
      'ATCGATCG',
      'GATCGATC',
      'CGATCGAT',
    ]);
  });

  it.each([
    [43_030_000, 43_055_000, 30, 25],
    [42_990_000, 42_991_000, 0, 8],
    [43_100_000, 43_400_000, 100, 100],
  ])('place a region from %i to %i at %i%, %i% wide', (start, end, left, width) => {
    // The second and third cases lie beyond the track and show the limits at both ends.
    expect([getBedPercentLeft(start), getBedPercentWidth(start, end)]).toEqual([left, width]);
  });
});
