import type { ChosenFile, SampleDataType, TransferRow } from '../../../samples/upload/file-rows';

/** Only a file's name and size are taken, never the file. */
export function fileEntry({ name, size }: ChosenFile, isDocument = false): TransferRow {
  const type = isDocument ? 'doc' : /fastq|fq/.test(name) ? 'fastq' : 'vcf';
  return { name, size, type, progress: 0, status: 'pending' };
}

/** The first VCF file takes the place of what was there. */
export function withFiles(
  entries: readonly TransferRow[],
  files: readonly ChosenFile[],
  dataType: SampleDataType,
): TransferRow[] {
  const added = files.map((file) => fileEntry(file));
  return dataType === 'vcf' ? added.slice(0, 1) : [...entries, ...added];
}

export function withoutName(entries: readonly TransferRow[], removed: string): TransferRow[] {
  return entries.filter(({ name }) => name !== removed);
}

/** What the choosers of these designs offer. */
export const READ_ENDINGS = '.fastq,.fq,.fastq.gz,.fq.gz';
export const VCF_ENDINGS = '.vcf,.vcf.gz';
