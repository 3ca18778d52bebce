import { chromosomeKey } from '#shared/chromosome-key';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';

/** Cuts the bases that both alleles share, the last ones first. An insertion then lies before its `pos`. */
export function trimmed({ chr, pos, ref, alt }: GenomicVariant): GenomicVariant {
  const shorter = Math.min(ref.length, alt.length);
  let [head, tail] = [0, 0];
  while (tail < shorter && ref.at(-1 - tail) === alt.at(-1 - tail)) tail++;
  while (head + tail < shorter && ref[head] === alt[head]) head++;
  return { chr, pos: pos + head, ref: ref.slice(head, ref.length - tail), alt: alt.slice(head, alt.length - tail) };
}

/** Equal for two spellings of one variant, such as 13-20189547-C- and chr13-20189546-AC-A. */
export function variantIdentity(variant: GenomicVariant): string {
  const { chr, pos, ref, alt } = trimmed(variant);
  return `${chromosomeKey(chr)}-${pos}-${ref}-${alt}`;
}

/** The bases of the reference allele. Of an empty one, the range ends before it starts. */
export function rangeOf({ chr, pos, ref }: GenomicVariant): GenomicRange {
  return { chr, start: pos, end: pos + ref.length - 1 };
}
