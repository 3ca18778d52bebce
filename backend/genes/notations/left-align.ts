import type { GenomicVariant } from '#shared/genome-records';
import type { ReferenceSequence } from '../browser-data/reference-sequence.ts';
import { trimmed } from '../variant-alleles.ts';

const WINDOW_BASES = 256;

/** As a VCF has it: an indel at the left end of its repeat, after one unchanged base. HGVS pushes it to the right. */
export async function leftAligned(variant: GenomicVariant, sequence: ReferenceSequence): Promise<GenomicVariant> {
  const change = trimmed(variant);
  if (change.ref && change.alt) return change;

  const { chr } = change;
  let { pos } = change;
  let bases = change.ref || change.alt;
  const alleles = (longer: string, shorter: string) =>
    change.ref ? { ref: longer, alt: shorter } : { ref: shorter, alt: longer };

  while (pos > 1) {
    const before = await sequence.bases({ chr, start: pos - WINDOW_BASES, end: pos - 1 });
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
