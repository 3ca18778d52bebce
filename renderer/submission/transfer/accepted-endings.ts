import type { SampleDataType } from '../../samples/upload/file-rows';

export const DATA_FILE_ENDINGS: Record<SampleDataType, string> = {
  vcf: '.vcf,.vcf.gz',
  // Aligned reads are shown only with their index.
  fastq: '.fastq,.fq,.fastq.gz,.fq.gz,.bam,.bai,.cram,.crai',
};

export const DOCUMENT_ENDINGS = '.pdf,.doc,.docx,.txt,.png,.jpg,.jpeg';
