/*
 * Pins down what is concluded from file names alone: whether a file is taken, what type it has,
 * and which sample it joins. Most tests run a table of cases through one loop. Files are plain
 * objects with a name and a size, and batch rows are flattened to short strings, so that an
 * expected result reads as one line per sample. The batch cases replay several drops in order,
 * each on the rows that the one before returned.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  addBatchFiles,
  type BatchSampleRow,
  type ChosenFile,
  classifyDataFile,
  driveTransferLabel,
  groupFastqFiles,
  type SampleDataType,
  suggestSampleId,
  validateUploadFileName,
} from './sample-files.ts';

test('genomic files are held to plainer names than others', () => {
  // The ending decides which rule applies, and the genomic one comes first: "a/b.bed" gets its
  // message despite the slash. In "a.bed\n" the line break hides the ending, so the name fails as
  // one with a control character.
  const verdicts: [RegExp, string[]][] = [
    [/^null$/, ['my_targets.bed', 'a.g.vcf.gz', 'my report (v2).pdf', 'my ref.fa', 'my.bed.txt ü']],
    [/^genomic files/, ['S 1.vcf.gz', 'é.BAM', 'r 1.fq.bgz', 'a b.bam.bai', 'a/b.bed']],
    [/^file name contains/, ['a/b.pdf', 'a\\b', '.', '..', '', '  ', 'a\u007f.pdf', 'a.bed\n']],
  ];
  for (const [verdict, names] of verdicts) {
    // An accepted name yields null, which String() turns into the text that the first pattern
    // expects.
    for (const name of names) assert.match(String(validateUploadFileName(name)), verdict, name);
  }
});

test('a file name tells its type and its sample', () => {
  // Only reads lose a trailing read number: "patient_1" becomes "patient" as BAM but stays whole
  // as VCF. Near misses stay too, such as ".R2" with a dot or "_L01" with two digits. A name
  // without any Latin letter or digit falls back to "sample".
  const cases: [string, SampleDataType, string, string][] = [
    ['NA12878_S1_L001_R2_001.fastq.gz', 'fastq', 'fastq', 'Sample_NA12878'],
    ['patient_1.BAM', 'fastq', 'bam', 'Sample_patient'],
    ['patient_1.bam.bai', 'fastq', 'bai', 'Sample_patient'],
    ['fq7.crai', 'fastq', 'crai', 'Sample_fq7'],
    ['patient_1.vcf', 'vcf', 'vcf', 'Sample_patient_1'],
    ['HG002.R2.fq', 'fastq', 'fastq', 'Sample_HG002_R2'],
    ['HG002.2.fq.gz', 'fastq', 'fastq', 'Sample_HG002'],
    ['x_L01_R1.fastq', 'fastq', 'fastq', 'Sample_x_L01'],
    ['Łódź case 7.vcf.gz', 'vcf', 'vcf', 'Sample_Lodz_case_7'],
    ['.vcf', 'vcf', 'vcf', 'Sample_sample'],
    ['Иванов.vcf', 'vcf', 'vcf', 'Sample_sample'],
    ['report.pdf', 'vcf', 'vcf', 'Sample_report_pdf'],
  ];
  for (const [name, dataType, type, sampleId] of cases) {
    assert.deepEqual([classifyDataFile(name), suggestSampleId(name, dataType)], [type, sampleId], name);
  }
});

test('a copy from Google Drive is told in megabytes', () => {
  assert.equal(driveTransferLabel(5_242_880, 10_485_760), '5.0 MB of 10.0 MB copied from Google Drive');
  // A total of 0 counts as unknown and drops the "of" part.
  assert.equal(driveTransferLabel(undefined, 0), '0.0 MB copied from Google Drive');
});

type Rows = BatchSampleRow<ChosenFile>[];
const chosen = (names: string, size = 1) => names.split(' ').map((name) => ({ name, size }));
/** Like "Sample_A: A_R1.fq=1 A_R2.fq=1", with the size of each file. */
const shown = (rows: Rows) =>
  rows.map(({ sampleId, files }) => `${sampleId}: ${files.map(({ file }) => `${file.name}=${file.size}`).join(' ')}`);

test('each drop adds to the samples that its names tell, and never mixes two patients', () => {
  // Numbered rows arise where names collide: "c_1.bai" takes Sample_c, and "c_2.bai" yields the
  // same id but is another alignment, so it gets Sample_c_2. Later "c_2.bam" finds that row
  // through its index, whatever the order of the drop.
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
    // The number of the drop serves as file size, so "A_R1.fq=2" shows that the second drop's file
    // replaced the first's.
    const rows = drops.reduce<Rows>(
      (before, names, index) => addBatchFiles(before, chosen(names, index + 1), dataType),
      [],
    );
    // Rows come back sorted by sample id, not in the order of the drops.
    assert.deepEqual(shown(rows), expected);
  }
});

test('a row is found by the name that the user gave it', () => {
  // Writing to a field of a frozen row throws, so these cases also prove that rows are copied, not
  // changed.
  const renamed = (names: string, sampleId: string, dataType: SampleDataType): Rows =>
    addBatchFiles([], chosen(names), dataType).map((row) => Object.freeze({ ...row, sampleId }));

  const reads = Object.freeze(renamed('run7_R1.fq', 'Sample_Jan', 'fastq'));
  // "Jan_R1.fq" joins by the name the user gave. "run7_R2.fq" opens a new row, because rows are
  // looked up by their present id and Sample_run7 is no longer one.
  assert.deepEqual(shown(addBatchFiles(reads, chosen('Jan_R1.fq run7_R2.fq', 2), 'fastq')), [
    'Sample_Jan: run7_R1.fq=1 Jan_R1.fq=2',
    'Sample_run7: run7_R2.fq=2',
  ]);
  // The next patient's file bears the same name, as laboratories' files do.
  assert.deepEqual(shown(addBatchFiles(renamed('calls.vcf', 'Sample_calls_1', 'vcf'), chosen('calls.vcf', 2), 'vcf')), [
    'Sample_calls: calls.vcf=2',
    'Sample_calls_1: calls.vcf=1',
  ]);
  // Unlike reads, a VCF file does not join a renamed row, where it would replace "x.vcf".
  assert.deepEqual(shown(addBatchFiles(renamed('x.vcf', 'Sample_A', 'vcf'), chosen('A.vcf', 2), 'vcf')), [
    'Sample_A: x.vcf=1',
    'Sample_A_2: A.vcf=2',
  ]);
});

test('the reads of a run are grouped into samples, or refused together', () => {
  const grouped = groupFastqFiles(
    chosen('B_S2_L001_R2_001.fastq.gz Sample_A.R0.fastq.gz B_S2_L001_R1_001.fastq.gz B_S2_L002_R1_001.fastq.gz'),
  );
  const names = (files: ChosenFile[]) => files.map(({ name }) => name).join(' ');
  // The check for "samples" narrows the union; an error answer would give false and fail the
  // comparison. Sample_B stays first because its file came first, and a name that already starts
  // with "Sample_" gets no second prefix.
  assert.deepEqual(
    'samples' in grouped &&
      grouped.samples.map((one) => [one.name, ...[one.r0files, one.r1files, one.r2files].map(names)]),
    [
      ['Sample_B', '', 'B_S2_L001_R1_001.fastq.gz B_S2_L002_R1_001.fastq.gz', 'B_S2_L001_R2_001.fastq.gz'],
      ['Sample_A', 'Sample_A.R0.fastq.gz', '', ''],
    ],
  );
  // Each name breaks the pattern in one way: read 3, a short ending, capitals, no sample before
  // the read. The valid file beside it does not save the choice.
  for (const name of ['A_R3.fastq.gz', 'A_R1.fq.gz', 'A_R1.FASTQ.GZ', '_R1.fastq.gz']) {
    const error = `Selected files has invalid name pattern. Please name them correctly. For example: ${name}`;
    assert.deepEqual(groupFastqFiles(chosen(`A_R1.fastq.gz ${name}`)), { error });
  }
});
