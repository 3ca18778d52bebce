/*
 * Runs one small header through the grouping, the filter and the reading of sample names. The
 * expected labels, ids and detail keys are compared in display order.
 */
import { describe, expect, it } from 'vitest';
import { sampleNames, structuredGroups } from './vcf-header-entries';

/**
 * Holds the awkward cases: a bare "##", which yields no entry, and a quoted description with a
 * comma, escaped quotes, "=" and ">" inside it.
 */
const HEADER = [
  '##fileformat=VCFv4.2',
  '##',
  '##contig=<ID=chr1,length=248956422>',
  '##FORMAT=<ID=GT,Number=1,Description="Genotype">',
  '##INFO=<ID=DP,Description="Depth, \\"raw\\" if x=1 > 0">',
  '##INFO=<ID=AF,Description="Frequency",Source=cohort>',
  '##assembly=<name=GRCh38>',
  '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT\tmother\tchild',
];

describe('the entries of a VCF header', () => {
  it('are grouped with the known kinds first and the others by name', () => {
    const groups = structuredGroups(HEADER, '');
    expect(groups.map(({ label, items, detailKeys }) => [label, items.map((item) => item.id), detailKeys])).toEqual([
      ['INFO', ['DP', 'AF'], ['Description', 'Source']],
      ['FORMAT', ['GT'], ['Number', 'Description']],
      ['contig', ['chr1'], ['length']],
      ['ASSEMBLY', ['assembly'], ['name']],
      ['FILEFORMAT', ['fileformat'], ['Value']],
    ]);
    expect(groups[0]?.items[0]?.details.get('Description')).toBe('Depth, \\"raw\\" if x=1 > 0');
    expect(sampleNames(HEADER)).toEqual(['mother', 'child']);
  });

  // "description" is a key in three of the entries yet finds none, while "frequency" finds
  // "Frequency" whatever its case.
  it.each([
    ['frequency', ['AF']],
    ['description', []],
  ])('are filtered by their values, not their names: %s', (filter, ids) => {
    expect(structuredGroups(HEADER, filter).flatMap((group) => group.items.map((item) => item.id))).toEqual(ids);
  });
});
