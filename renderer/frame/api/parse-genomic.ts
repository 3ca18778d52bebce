import type { GenomeVersion } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';

const NOTATION = /^(?:CHR)?([1-9]|1\d|2[0-2]|X|Y|MT?)[\s:>-]+(\d+)[\s:>-]+([ACGTN]+)[\s:>-]+([ACGTN]+)$/;

/** Reads "chr1:12345:G:GA", "X 100 A > T" and the like; null for anything else. */
export function parseGenomic(text: string | null | undefined, genome: GenomeVersion): GenomicVariant | null {
  const [, chromosome, position, ref, alt] = NOTATION.exec(text?.trim().toUpperCase() ?? '') ?? [];
  if (!chromosome || !ref || !alt) return null;
  return { chr: `chr${chromosome === 'MT' ? 'M' : chromosome}`, pos: Number(position), ref, alt, genome };
}
