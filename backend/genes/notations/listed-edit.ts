// Without the user's hg38.fa, ClinVar's alleles tell some of the bases that a name leaves out.
import type { GenomicVariant } from '#shared/genome-records';
import type { KnownBases } from '../browser-data/reference-sequence.ts';
import { clinvarIn, CLINVARS_BASES, NEAR_BASES } from '../clinvar.ts';
import { lengthOf } from '../span-index.ts';
import { trimmed } from '../variant-alleles.ts';
import type { Edit } from './read-notation.ts';

/** Those of ClinVar's alleles, and those that the text itself says, as in "delCTT". */
export function basesKnownFor({ range, stated }: Edit): KnownBases {
  return {
    ...CLINVARS_BASES,
    async bases(wanted) {
      const known = await CLINVARS_BASES.bases(wanted);
      return known.replaceAll('N', (base, index: number) => stated[wanted.start + index - range.start] ?? base);
    },
  };
}

/** An entry that deletes or doubles as many bases, within a repeat that nothing known interrupts. It may be the same. */
export async function possibleEntryFor(edit: Edit): Promise<GenomicVariant | undefined> {
  const { chr, start, end } = edit.range;
  const length = lengthOf(edit.range);
  const made = edit.altOf('N'.repeat(length)).length;
  if (length === 0 || (made !== 0 && made !== 2 * length)) return undefined;
  const near = await clinvarIn({ chr, start: start - NEAR_BASES - length, end });
  for (const entry of near.toReversed()) {
    const { pos, ref, alt } = trimmed(entry);
    const [unit, other] = made === 0 ? [ref, alt] : [alt, ref];
    if (pos > start || other || unit.length !== length) continue;
    const bases = await basesKnownFor(edit).bases({ chr, start: pos, end });
    if (bases.split('').every((base, index) => base === 'N' || base === unit[index % length])) return entry;
  }
  return undefined;
}
