import type { GenomicVariant } from '#shared/genome-records';
import type { KnownBases, ReferenceSequence } from '../browser-data/reference-sequence.ts';
import { trimmed } from '../variant-alleles.ts';

const WINDOW_BASES = 256;

/** As a VCF has it: an indel at the left end of its repeat, after one unchanged base. HGVS pushes it to the right. */
export async function leftAligned(variant: GenomicVariant, sequence: KnownBases): Promise<GenomicVariant> {
  const change = trimmed(variant);
  if (change.ref && change.alt) return change;

  // What both alleles share is cut from the end first, so a base that is left before the change differs from its last.
  const own = variant.ref[change.pos - variant.pos - 1];
  if (own && own !== 'N') return { ...change, pos: change.pos - 1, ref: own + change.ref, alt: own + change.alt };

  const { chr } = change;
  let { pos } = change;
  let bases = change.ref || change.alt;
  const alleles = (longer: string, shorter: string) =>
    change.ref ? { ref: longer, alt: shorter } : { ref: shorter, alt: longer };

  while (pos > 1) {
    const before = await sequence.bases({ chr, start: pos - WINDOW_BASES, end: pos - 1 });
    // A damaged file may name a place behind the chromosome's end.
    if (!before) return change;
    for (const base of before.split('').reverse()) {
      pos--;
      // A gap of unknown bases is no repeat, and can be millions long.
      if (base === 'N' || !bases.endsWith(base)) return { chr, pos, ...alleles(base + bases, base) };
      bases = base + bases.slice(0, -1);
    }
  }
  // Nothing stands before a chromosome's first base, so the unchanged base follows.
  const after = await sequence.bases({ chr, start: change.ref.length + 1, end: change.ref.length + 1 });
  return { chr, pos, ...alleles(bases + after, after) };
}

/**
 * With all bases among which the same indel can be written: any other spelling of it then overlaps this one, as
 * `isSameChange` needs it. Other changes stay as they are, and so does everything without the sequence.
 */
export async function acrossRepeat(
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<GenomicVariant> {
  if (sequence?.lengthOf(variant.chr) === undefined) return variant;
  const first = await leftAligned(variant, sequence);
  const change = trimmed(first);
  if (change.ref && change.alt) return first;

  const { chr } = first;
  const unit = change.ref || change.alt;
  const unitsFrom = change.pos + change.ref.length;
  const from = first.pos + first.ref.length;
  let after = '';
  for (;;) {
    const start = from + after.length;
    const bases = await sequence.bases({ chr, start, end: start + WINDOW_BASES - 1 });
    const repeated = bases.split('').findIndex((base, index) => {
      return base === 'N' || base !== unit[(start + index - unitsFrom) % unit.length];
    });
    // With the base that ends the repeat: a record that has another one there is not on this genome.
    after += repeated < 0 ? bases : bases.slice(0, repeated) + (bases[repeated] ?? '').replace('N', '');
    if (repeated >= 0 || bases.length < WINDOW_BASES) break;
  }
  return { ...first, ref: first.ref + after, alt: first.alt + after };
}
