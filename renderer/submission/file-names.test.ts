/*
 * Checks both what type a file name tells and which sample name is suggested from it.
 */
import { expect, it } from 'vitest';
import { classifyDataFile, type SampleDataType } from '../samples/upload/file-rows';
import { suggestSampleId } from './file-names';

it('a file name tells its type and its sample', () => {
  // Each row holds the file name, the data type given to suggestSampleId, the type expected from
  // classifyDataFile, and the expected sample name. The data type matters: patient_1 loses its _1
  // as fastq, but keeps it as vcf.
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
    expect([classifyDataFile(name), suggestSampleId(name, dataType)], name).toEqual([type, sampleId]);
  }
});
