import type { TransferRow } from '#shared/sample-files';

/** The pipeline takes the aligned reads then, and leaves the others. */
export function hasBamAndFastq(rows: readonly TransferRow[]): boolean {
  return rows.some(({ type }) => type === 'bam') && rows.some(({ type }) => type === 'fastq');
}
