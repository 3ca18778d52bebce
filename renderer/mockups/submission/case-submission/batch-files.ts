import { READ_AND_LANE } from '../../../submission/file-names';
import type { ChosenFile, SampleDataType, TransferRow } from '../../../samples/upload/file-rows';
import { fileEntry } from '../parts/file-entries.ts';

export interface BatchRow {
  readonly id: string;
  readonly sampleId: string;
  readonly files: readonly TransferRow[];
}

/** Without its ending, and for reads without lane and read number. It can be empty. */
export function deriveSampleName(fileName: string, dataType: SampleDataType): string {
  const stem = fileName.replace(/\.(fastq|fq|vcf)(\.gz)?$/i, '');
  return dataType === 'fastq' ? stem.replace(READ_AND_LANE, '') : stem;
}

/** Each file goes to the row of its sample's name, which the user may have typed. */
export function groupFiles(
  rows: readonly BatchRow[],
  files: readonly ChosenFile[],
  dataType: SampleDataType,
): BatchRow[] {
  const result = [...rows];
  for (const file of files) {
    const sampleId = deriveSampleName(file.name, dataType);
    const position = result.findIndex((row) => row.sampleId === sampleId);
    const row = result[position];
    if (!row) result.push({ id: crypto.randomUUID(), sampleId, files: [fileEntry(file)] });
    else if (!row.files.some(({ name }) => name === file.name)) {
      result[position] = { ...row, files: [...row.files, fileEntry(file)] };
    }
  }
  return result.sort((a, b) => a.sampleId.localeCompare(b.sampleId));
}
