import type { SampleDataType } from '#shared/sample-files';

export const DATA_FILE_ENDINGS: Record<SampleDataType, string> = {
  vcf: '.vcf,.vcf.gz',
  fastq: '.fastq,.fq,.fastq.gz,.fq.gz,.bam',
};

export const DOCUMENT_ENDINGS = '.pdf,.doc,.docx,.txt,.png,.jpg,.jpeg';
