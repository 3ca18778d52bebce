// How a variant is written in addresses, links, lists and reports.
import type { GenomicVariant } from '#shared/genome-records';

/** "chr17-43044295-G-A". An allele may be empty, and a chromosome's name may hold a "-" too. */
export function variantText({ chr, pos, ref, alt }: GenomicVariant): string {
  return `${chr}-${pos}-${ref}-${alt}`;
}
