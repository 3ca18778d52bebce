// An indel can do more to a protein than change its length: end it, or take the codon at which it starts or ends.
import { geneticCodeOf, translate } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { ReferenceSequence } from './browser-data/reference-sequence.ts';
import { onStrand } from './notations/coding-name.ts';
import { holds } from './span-index.ts';
import {
  codingBasesBefore,
  codingLength,
  exonsInOrder,
  genomicPosition,
  isCounted,
  placeInTranscript,
} from './transcript-model.ts';
import type { Transcript } from './transcripts.ts';
import { rangeOf, trimmed } from './variant-alleles.ts';

export const START_CODON = 'ATG';
const CODON_BASES = 3;

/**
 * Of the coding bases, and none where only its length tells what it does. `change` is the variant without the bases that
 * both alleles share, at one of the places where it can be written.
 */
export async function indelTerms(
  model: Transcript,
  change: GenomicVariant,
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<string[]> {
  const { chr, ref, alt } = change;
  const known = sequence?.lengthOf(chr) === undefined ? undefined : sequence;
  const read = ref.length === alt.length ? undefined : await codonsWith(change, model, known);
  if (!read) return [];
  const { before, until, codons } = read;
  const isShifted = (before + alt.length - until) % CODON_BASES !== 0;
  const isWithinCoding = until - before === ref.length;

  const stop = translate(codons, geneticCodeOf(chr)).indexOf('*');
  const last = codingLength(model) - CODON_BASES;
  if (stop >= 0 && before - (before % CODON_BASES) + stop * CODON_BASES === last) return ['stop_retained_variant'];

  const touchesCodonAt = (start: number) => before < start + CODON_BASES && until > start;
  const [touchesStart, touchesStop] = [touchesCodonAt(0), touchesCodonAt(last)];
  if (!touchesStart && !touchesStop) {
    const isChanged = isShifted || alt !== '' || before % CODON_BASES > 0;
    return isWithinCoding && isChanged && stop >= 0 ? ['stop_gained', termByLength(change)] : [];
  }
  // The mitochondrion has several start codons, and its stop codons are completed only after the transcript is made.
  if (geneticCodeOf(chr) === 'mitochondrial') return [];
  const keepsStart = codons.startsWith(START_CODON) && (before > 0 || !isShifted);
  const lost = known
    ? [...(touchesStart && !keepsStart ? ['start_lost'] : []), ...(touchesStop && stop < 0 ? ['stop_lost'] : [])]
    : wholeCodonsLost(model, variant);
  return lost.length > 0 && isWithinCoding && isShifted ? [...lost, termByLength(change)] : lost;
}

interface ChangedCodons {
  /** Coding bases before the change, and up to its end. */
  before: number;
  until: number;
  /** From the first that is touched to the last, or else the one that follows. Unknown bases are N. */
  codons: string;
}

async function codonsWith(
  { chr, pos, ref, alt }: GenomicVariant,
  model: Transcript,
  sequence: ReferenceSequence | undefined,
): Promise<ChangedCodons | undefined> {
  const [first, next] = model.strand === '+' ? [pos, pos + ref.length] : [pos + ref.length - 1, pos - 1];
  if (!isCounted(model, first) || !isCounted(model, next)) return undefined;
  const before = codingBasesBefore(model, first);
  let codons = '';
  for (let place = before - (before % CODON_BASES) + 1; place <= before; place++) {
    const at = genomicPosition(model, place) ?? NaN;
    codons += onStrand(model, (await sequence?.bases({ chr, start: at, end: at })) || 'N');
  }
  codons += onStrand(model, alt);
  const missing = codons ? (CODON_BASES - (codons.length % CODON_BASES)) % CODON_BASES : CODON_BASES;
  codons += await basesFollowing(model, next, missing, sequence);
  return { before, until: codingBasesBefore(model, next), codons };
}

export function termByLength({ ref, alt }: GenomicVariant): string {
  if ((alt.length - ref.length) % CODON_BASES !== 0) return 'frameshift_variant';
  return alt.length > ref.length ? 'inframe_insertion' : 'inframe_deletion';
}

/** Of the transcript, from a place in the genome on. */
async function basesFollowing(
  model: Transcript,
  place: number,
  count: number,
  sequence: ReferenceSequence | undefined,
): Promise<string> {
  const { chr, strand } = model;
  let bases = '';
  for (const exon of exonsInOrder(model)) {
    const [first, last] =
      strand === '+' ? [Math.max(exon.start, place), exon.end] : [exon.start, Math.min(exon.end, place)];
    const missing = Math.min(count - bases.length, last - first + 1);
    if (missing <= 0) continue;
    const start = strand === '+' ? first : last - missing + 1;
    bases += onStrand(model, (await sequence?.bases({ chr, start, end: start + missing - 1 })) ?? 'N'.repeat(missing));
  }
  return bases;
}

/**
 * Without the sequence: where all three bases go. In a repeat, a deletion that only touches a codon can be the same as
 * one that takes it.
 */
function wholeCodonsLost(model: Transcript, variant: GenomicVariant): string[] {
  const spellings = spellingsNear(model, variant);
  const takes = (first: number) =>
    spellings.some((one) =>
      [first, first + 1, first + 2].every((place) => holds(rangeOf(one), genomicPosition(model, place) ?? NaN)),
    );
  return [...(takes(1) ? ['start_lost'] : []), ...(takes(codingLength(model) - 2) ? ['stop_lost'] : [])];
}

function spellingsNear(model: Transcript, variant: GenomicVariant): GenomicVariant[] {
  const change = trimmed(variant);
  if (change.alt) return [change];
  const baseAt = (position: number): string | undefined => {
    const place = placeInTranscript(model, position);
    const ofStart = place?.region === 'coding' && START_CODON[(place.codingPosition ?? 0) - 1];
    return variant.ref[position - variant.pos] ?? (ofStart ? onStrand(model, ofStart) : undefined);
  };

  const spellings = [change];
  for (const step of [1, -1]) {
    let { pos, ref } = change;
    for (let moved = 0; moved < 2; moved++) {
      const leaving = step > 0 ? ref.charAt(0) : ref.slice(-1);
      if (leaving === 'N' || leaving !== baseAt(step > 0 ? pos + ref.length : pos - 1)) break;
      pos += step;
      ref = step > 0 ? ref.slice(1) + leaving : leaving + ref.slice(0, -1);
      spellings.push({ chr: change.chr, pos, ref, alt: '' });
    }
  }
  return spellings;
}
