/*
 * Checks how file names are sorted into samples and read numbers, and that one bad name refuses
 * the whole choice.
 */
import { expect, it } from 'vitest';
import type { ChosenFile } from '../../samples/upload/file-rows';
import { groupFastqFiles } from './run-samples';

const chosen = (names: string, size = 1) => names.split(' ').map((name) => ({ name, size }));

it('the reads of a run are grouped into samples, or refused together', () => {
  // Sample_B comes first because its R2 file does, and its lanes L001 and L002 end up in one
  // sample.
  const grouped = groupFastqFiles(
    chosen('B_S2_L001_R2_001.fastq.gz Sample_A.R0.fastq.gz B_S2_L001_R1_001.fastq.gz B_S2_L002_R1_001.fastq.gz'),
  );
  const names = (files: ChosenFile[]) => files.map(({ name }) => name).join(' ');
  expect(
    'samples' in grouped &&
      grouped.samples.map((one) => [one.name, ...[one.r0files, one.r1files, one.r2files].map(names)]),
  ).toEqual([
    ['Sample_B', '', 'B_S2_L001_R1_001.fastq.gz B_S2_L002_R1_001.fastq.gz', 'B_S2_L001_R2_001.fastq.gz'],
    ['Sample_A', 'Sample_A.R0.fastq.gz', '', ''],
  ]);
  // The names fail by read number 3, by the ending .fq.gz, by capital letters, and by having
  // nothing before the read.
  for (const name of ['A_R3.fastq.gz', 'A_R1.fq.gz', 'A_R1.FASTQ.GZ', '_R1.fastq.gz']) {
    const error = `Selected files has invalid name pattern. Please name them correctly. For example: ${name}`;
    expect(groupFastqFiles(chosen(`A_R1.fastq.gz ${name}`))).toEqual({ error });
  }
});
