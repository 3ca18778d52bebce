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

/** Callers that write whole haplotypes begin so many bases before a change. */
const MOST_BASES_BEFORE = 50;

/** Where a file may let the same change begin, with fewer or more unchanged bases before it. */
export function placesOf({ chr, pos, ref, alt }: GenomicVariant): GenomicRange {
  return { chr, start: pos - MOST_BASES_BEFORE, end: pos + Math.min(ref.length, alt.length) };
}

/**
 * Whether both make the same of the genome, also where they write an indel at different places of its repeat. Their
 * reference alleles tell it when they overlap or touch, for then they spell out that stretch together.
 */
export function isSameChange(one: GenomicVariant, other: GenomicVariant): boolean {
  const [first, second] = one.pos <= other.pos ? [one, other] : [other, one];
  const [firstEnd, secondEnd] = [first.pos + first.ref.length, second.pos + second.ref.length];
  if (chromosomeKey(one.chr) !== chromosomeKey(other.chr) || firstEnd < second.pos) return false;
  const before = first.ref.slice(0, second.pos - first.pos);
  const afterFirst = second.ref.slice(second.ref.length - Math.max(secondEnd - firstEnd, 0));
  const afterSecond = first.ref.slice(first.ref.length - Math.max(firstEnd - secondEnd, 0));
  return (
    first.alt + afterFirst === before + second.alt + afterSecond &&
    first.ref + afterFirst === before + second.ref + afterSecond
  );
}

/** Of an indel. Two with the same unit are one change if that unit fills the bases between them. */
export function repeatUnit(variant: GenomicVariant): string | undefined {
  const { pos, ref, alt } = trimmed(variant);
  if (!ref === !alt) return undefined;
  const bases = ref || alt;
  // Read from the first position that their number divides, all rotations along a repeat are equal.
  return `${ref ? '-' : '+'}${turned(bases, bases.length - (pos % bases.length))}`;
}

/** Of every place where the variant's own bases let the change begin: those of `acrossRepeat` tell them all. */
export function identitiesOf(variant: GenomicVariant): string[] {
  const change = trimmed(variant);
  return Array.from({ length: farthestShift(variant, change) + 1 }, (_, by) => variantIdentity(shifted(change, by)));
}

/** At the first and at the last of these places. */
export function utmostSpellings(variant: GenomicVariant): [first: GenomicVariant, last: GenomicVariant] {
  const change = trimmed(variant);
  return [change, shifted(change, farthestShift(variant, change))];
}

function farthestShift(variant: GenomicVariant, { pos, ref, alt }: GenomicVariant): number {
  if (!ref === !alt) return 0;
  const unit = ref || alt;
  const behind = variant.ref.slice(pos + ref.length - variant.pos);
  const other = behind.split('').findIndex((base, index) => base !== unit[index % unit.length]);
  return other < 0 ? behind.length : other;
}

function shifted({ chr, pos, ref, alt }: GenomicVariant, by: number): GenomicVariant {
  return { chr, pos: pos + by, ref: ref && turned(ref, by), alt: alt && turned(alt, by) };
}

const turned = (unit: string, by: number) => unit.slice(by % unit.length) + unit.slice(0, by % unit.length);
