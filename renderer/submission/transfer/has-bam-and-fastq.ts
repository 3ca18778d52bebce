import type { TransferRow } from '../../samples/upload/file-rows';

/** The pipeline takes the aligned reads then, and leaves the others. */
export function hasBamAndFastq(rows: readonly TransferRow[]): boolean {
  return rows.some(({ type }) => type === 'bam') && rows.some(({ type }) => type === 'fastq');
}
