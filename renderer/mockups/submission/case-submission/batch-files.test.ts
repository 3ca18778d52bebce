/*
 * Checks how sample names are derived from file names and how files are gathered into rows by
 * them.
 */
import { expect, it } from 'vitest';
import { deriveSampleName, groupFiles } from './batch-files';

// Lane and read number are cut off only for reads and only at the end, so 'P7_R1_extra' stays
// whole. An unknown ending such as .bcf is kept.
it.each([
  ['P1_S1_L001_R1_001.fastq.gz', 'P1', 'P1_S1_L001_R1_001'],
  ['P2_R1.fq', 'P2', 'P2_R1'],
  ['P3.2.fastq', 'P3', 'P3.2'],
  ['P4_L002_r1.FASTQ.GZ', 'P4', 'P4_L002_r1'],
  ['P5_1_001.fastq.gz', 'P5', 'P5_1_001'],
  ['Sample_2_R1.fastq', 'Sample_2', 'Sample_2_R1'],
  ['P6_S3.fastq.gz', 'P6_S3', 'P6_S3'],
  ['P7_R1_extra.fastq', 'P7_R1_extra', 'P7_R1_extra'],
  ['_R1.fastq', '', '_R1'],
  ['c.bcf', 'c.bcf', 'c.bcf'],
  ['a.vcf.gz', 'a', 'a'],
])('%s belongs to "%s" as reads and to "%s" as VCF', (file, ofReads, ofVariants) => {
  expect([deriveSampleName(file, 'fastq'), deriveSampleName(file, 'vcf')]).toEqual([ofReads, ofVariants]);
});

it('adds files to the rows of their samples, also to a renamed one, and sorts the names as text', () => {
  const shown = (rows: ReturnType<typeof groupFiles>) =>
    rows.map(({ sampleId, files }) => [sampleId, ...files.map(({ name }) => name)]);
  const named = (...names: string[]) => names.map((name) => ({ name, size: 1 }));
  // S2_R1.fq is given twice and kept once. S10 comes before S2 because names are compared as text.
  const first = groupFiles([], named('S2_R1.fq', 'S10_R1.fq', 'S2_R2.fq', 'S2_R1.fq'), 'fastq');
  expect(shown(first)).toEqual([
    ['S10', 'S10_R1.fq'],
    ['S2', 'S2_R1.fq', 'S2_R2.fq'],
  ]);

  // Names are matched exactly, so 's2' gets a row of its own beside 'S2'.
  const renamed = first.map((row) => (row.sampleId === 'S10' ? { ...row, sampleId: 'Z9' } : row));
  expect(shown(groupFiles(renamed, named('Z9_R1.fastq.gz', 's2_R1.fq'), 'fastq'))).toEqual([
    ['s2', 's2_R1.fq'],
    ['S2', 'S2_R1.fq', 'S2_R2.fq'],
    ['Z9', 'S10_R1.fq', 'Z9_R1.fastq.gz'],
  ]);
});
