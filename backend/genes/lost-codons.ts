// A deletion that takes the codon at which the protein starts or ends changes more than the protein's length.
import { geneticCodeOf, translate } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { ReferenceSequence } from './browser-data/reference-sequence.ts';
import { onStrand } from './notations/coding-name.ts';
import { holds } from './span-index.ts';
import { codingLength, exonsInOrder, genomicPosition, placeInTranscript } from './transcript-model.ts';
import type { Transcript } from './transcripts.ts';
import { rangeOf, trimmed } from './variant-alleles.ts';

export const START_CODON = 'ATG';

/** Where all three bases go, and no codon of the same kind is known to take their place. */
export async function lostCodons(
  model: Transcript,
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<string[]> {
  const { chr, ref, alt } = trimmed(variant);
  // The mitochondrion's stop codons are completed only after the transcript is made.
  if (ref.length <= alt.length || geneticCodeOf(chr) === 'mitochondrial') return [];
  const known = sequence?.lengthOf(chr) === undefined ? undefined : sequence;
  const spellings = await spellingsNear(model, variant, known);
  const without = (first: number) =>
    spellings.find((one) =>
      [first, first + 1, first + 2].every((codingPosition) =>
        holds(rangeOf(one), genomicPosition(model, codingPosition) ?? NaN),
      ),
    );

  const [withoutStart, withoutStop] = [without(1), without(codingLength(model) - 2)];
  const isStartLost = withoutStart && (known && (await nextCodon(model, withoutStart, known))) !== START_CODON;
  const isStopLost = withoutStop && !(known && (await isStopNext(model, withoutStop, known)));
  return [...(isStartLost ? ['start_lost'] : []), ...(isStopLost ? ['stop_lost'] : [])];
}

/** In a repeat, a deletion that only touches a codon can be the same as one that takes it. */
async function spellingsNear(
  model: Transcript,
  variant: GenomicVariant,
  sequence: ReferenceSequence | undefined,
): Promise<GenomicVariant[]> {
  const change = trimmed(variant);
  if (change.alt) return [change];
  const { chr } = change;
  const baseAt = async (position: number): Promise<string | undefined> => {
    const place = placeInTranscript(model, position);
    const ofStart = place?.region === 'coding' && START_CODON[(place.codingPosition ?? 0) - 1];
    return (
      variant.ref[position - variant.pos] ??
      (await sequence?.bases({ chr, start: position, end: position })) ??
      (ofStart ? onStrand(model, ofStart) : undefined)
    );
  };

  const spellings = [change];
  for (const step of [1, -1]) {
    let { pos, ref } = change;
    for (let moved = 0; moved < 2; moved++) {
      const leaving = step > 0 ? ref.charAt(0) : ref.slice(-1);
      if (leaving === 'N' || leaving !== (await baseAt(step > 0 ? pos + ref.length : pos - 1))) break;
      pos += step;
      ref = step > 0 ? ref.slice(1) + leaving : leaving + ref.slice(0, -1);
      spellings.push({ chr, pos, ref, alt: '' });
    }
  }
  return spellings;
}

async function isStopNext(model: Transcript, change: GenomicVariant, sequence: ReferenceSequence): Promise<boolean> {
  const { start, end } = rangeOf(change);
  const place = placeInTranscript(model, model.strand === '+' ? start : end);
  const isInFrame = place?.region === 'coding' && (place.codingPosition ?? 0) % 3 === 1;
  return isInFrame && translate(await nextCodon(model, change, sequence), 'standard') === '*';
}

/** The first three bases of the transcript from the change on. */
async function nextCodon(model: Transcript, change: GenomicVariant, sequence: ReferenceSequence): Promise<string> {
  const { chr, start, end } = rangeOf(change);
  const isForward = model.strand === '+';
  let codon = onStrand(model, change.alt);
  for (const exon of exonsInOrder(model)) {
    const [first, last] = isForward
      ? [Math.max(exon.start, end + 1), exon.end]
      : [exon.start, Math.min(exon.end, start - 1)];
    const missing = Math.min(3 - codon.length, last - first + 1);
    if (missing <= 0) continue;
    const from = isForward ? first : last - missing + 1;
    codon += onStrand(model, await sequence.bases({ chr, start: from, end: from + missing - 1 }));
  }
  return codon.slice(0, 3);
}
