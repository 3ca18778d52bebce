/*
 * Pins down how `addBatchFiles` sorts files into samples. Both tests feed it names, turn the
 * resulting rows into short texts and compare those, so row ids, labels and states play no part.
 * The first replays several drops from an empty batch; the second starts from rows that the user
 * has renamed.
 */
import { expect, it } from 'vitest';
import type { ChosenFile, SampleDataType } from '../../samples/upload/file-rows';
import { addBatchFiles, type BatchSampleRow } from './batch-samples';

type Rows = BatchSampleRow<ChosenFile>[];
/**
 * Names are split at spaces, so no file name in these tests may contain one.
 */
const chosen = (names: string, size = 1) => names.split(' ').map((name) => ({ name, size }));
/** Like "Sample_A: A_R1.fq=1 A_R2.fq=1", with the size of each file. */
const shown = (rows: Rows) =>
  rows.map(({ sampleId, files }) => `${sampleId}: ${files.map(({ file }) => `${file.name}=${file.size}`).join(' ')}`);

it('each drop adds to the samples that its names tell, and never mixes two patients', () => {
  // Each case holds the data type, the drops in their order, and the rows expected after the last
  // drop, sorted by sample name.
  const cases: [SampleDataType, string[], string[]][] = [
    [
      'fastq',
      ['N_S1_L001_R1_001.fq', 'N_S1_L002_R2_001.fq'],
      ['Sample_N: N_S1_L001_R1_001.fq=1 N_S1_L002_R2_001.fq=2'],
    ],
    ['fastq', ['A_R1.fq A_R2.fq', 'A_R2.fq A_R1.fq'], ['Sample_A: A_R1.fq=2 A_R2.fq=2']],
    ['fastq', ['A.bam', 'A_R1.fastq.gz'], ['Sample_A: A.bam=1 A_R1.fastq.gz=2']],
    ['fastq', ['c_1.bam c_2.bam', 'c_2.bam c_R1.fq'], ['Sample_c: c_1.bam=1 c_R1.fq=2', 'Sample_c_2: c_2.bam=2']],
    [
      'fastq',
      ['c_1.bai c_2.bai', 'c_3.bam c_2.bam c_1.bam', 'c_3.bam.bai'],
      ['Sample_c: c_1.bai=1 c_1.bam=2', 'Sample_c_2: c_2.bai=1 c_2.bam=2', 'Sample_c_3: c_3.bam=2 c_3.bam.bai=3'],
    ],
    [
      'fastq',
      ['P-1_R1.fq P_1_R1.fq P_1_2_R1.fq', 'P_1_R2.fq'],
      ['Sample_P_1: P-1_R1.fq=1', 'Sample_P_1_2: P_1_R1.fq=1 P_1_R2.fq=2', 'Sample_P_1_2_2: P_1_2_R1.fq=1'],
    ],
    ['vcf', ['B.vcf A.vcf', 'A.vcf.gz', 'A.vcf.gz'], ['Sample_A: A.vcf.gz=3', 'Sample_B: B.vcf=1']],
    ['vcf', ['Иванов.vcf Петров.vcf', 'Петров.vcf'], ['Sample_sample: Иванов.vcf=1', 'Sample_sample_2: Петров.vcf=2']],
    ['vcf', ['report.pdf'], ['Sample_report: report.pdf=1']],
  ];
  for (const [dataType, drops, expected] of cases) {
    // The size is the number of the drop, counted from 1. After `A_R1.fq A_R2.fq` and then
    // `A_R2.fq A_R1.fq`, the text `A_R1.fq=2 A_R2.fq=2` proves that the second drop replaced both
    // files.
    const rows = drops.reduce<Rows>(
      (before, names, index) => addBatchFiles(before, chosen(names, index + 1), dataType),
      [],
    );
    expect(shown(rows)).toEqual(expected);
  }
});

it('a row is found by the name that the user gave it', () => {
  // Writing to a frozen object throws in a module, so the test also fails if `addBatchFiles`
  // changes the rows it was given.
  const renamed = (names: string, sampleId: string, dataType: SampleDataType): Rows =>
    addBatchFiles([], chosen(names), dataType).map((row) => Object.freeze({ ...row, sampleId }));

  // `Jan_R1.fq` asks for `Sample_Jan`, a name that `run7_R1.fq` does not yield, so the user must
  // have given it and the read joins. `run7_R2.fq` asks for `Sample_run7`, which no row bears any
  // more, and gets a new row.
  const reads = Object.freeze(renamed('run7_R1.fq', 'Sample_Jan', 'fastq'));
  expect(shown(addBatchFiles(reads, chosen('Jan_R1.fq run7_R2.fq', 2), 'fastq'))).toEqual([
    'Sample_Jan: run7_R1.fq=1 Jan_R1.fq=2',
    'Sample_run7: run7_R2.fq=2',
  ]);
  // The next patient's file bears the same name, as laboratories' files do.
  expect(shown(addBatchFiles(renamed('calls.vcf', 'Sample_calls_1', 'vcf'), chosen('calls.vcf', 2), 'vcf'))).toEqual([
    'Sample_calls: calls.vcf=2',
    'Sample_calls_1: calls.vcf=1',
  ]);
  // With VCF data a name given by the user does not draw a file in, as `A.vcf` would push out
  // `x.vcf`; it gets the next number instead.
  expect(shown(addBatchFiles(renamed('x.vcf', 'Sample_A', 'vcf'), chosen('A.vcf', 2), 'vcf'))).toEqual([
    'Sample_A: x.vcf=1',
    'Sample_A_2: A.vcf=2',
  ]);
});
