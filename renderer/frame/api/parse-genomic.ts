import type { GenomeVersion } from '#shared/enumerations';
import { mainChromosome } from '#shared/genome-build';
import type { GenomicVariant } from '#shared/genome-records';
import { readVariant } from '#shared/variant-text';

/** Null for a text without both alleles, or on no chromosome of people. */
export function parseGenomic(text: string | null | undefined, genome: GenomeVersion): GenomicVariant | null {
  const variant = readVariant(text?.toUpperCase() ?? '');
  const chr = variant && mainChromosome(variant.chr);
  return chr && variant.ref && /^[ACGTN]/.test(variant.alt) ? { ...variant, chr: `chr${chr}`, genome } : null;
}
