const GENOMIC_NAME = /\.((gvcf|vcf|bcf|bam|cram|sam|fastq|fq|bed)(\.b?gz)?|tbi|csi|bai|crai|fai)$/i;

/** Why a file of this name is not taken, or null. Genomic files are handed to tools that bear fewer characters. */
export function validateUploadFileName(name: string): string | null {
  if (GENOMIC_NAME.test(name)) {
    return /^[\w.-]+$/.test(name) ? null : 'genomic files (VCF/BAM/FASTQ) may contain only letters, digits, _ - and .';
  }
  // oxlint-disable-next-line no-control-regex
  const isUsable = name.trim() !== '' && name !== '.' && name !== '..' && !/[/\\\x00-\x1f\x7f]/.test(name);
  return isUsable ? null : 'file name contains an invalid character (no / \\ or control characters)';
}
