import { geneticCodeOf, residueName, translate } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { TranscriptEffect } from '#shared/variant-record';
import type { KnownBases } from './browser-data/reference-sequence.ts';
import { onStrand } from './notations/coding-name.ts';
import { countedBases, codingPartsIn, genomicPosition, placeInTranscript } from './transcript-model.ts';
import type { Transcript } from './transcripts.ts';

export type CodonChange = Pick<TranscriptEffect, 'hgvsProtein' | 'aaRef' | 'aaAlt' | 'proteinStart'> & { term: string };

/** Of coding bases that are replaced by as many others. Undefined where the sequence does not tell the codons. */
export async function codonChange(
  transcript: Transcript,
  { chr, pos, ref, alt }: GenomicVariant,
  sequence: KnownBases,
): Promise<CodonChange | undefined> {
  const places = [pos, pos + ref.length - 1].map((position) => {
    const place = placeInTranscript(transcript, position);
    return (place?.region === 'coding' && place.codingPosition) || NaN;
  });
  const [from, to] = [Math.min(...places), Math.max(...places)];
  const [first, last] = [Math.ceil(from / 3), Math.ceil(to / 3)];
  if (!first || sequence.lengthOf(chr) === undefined) return undefined;

  const ends = [3 * first - 2, 3 * last].map((place) => genomicPosition(transcript, place) ?? NaN);
  // An intron may part a codon.
  const parts = codingPartsIn(transcript, { start: Math.min(...ends), end: Math.max(...ends) });
  const read = parts.map(async (part) => onStrand(transcript, await sequence.bases({ chr, ...part })));
  const before = (await Promise.all(read)).join('');
  if (before.length !== 3 * (last - first + 1)) return undefined;
  const offset = from - (3 * first - 2);
  const after = before.slice(0, offset) + onStrand(transcript, alt) + before.slice(offset + ref.length);
  if (/N/.test(before + after)) return undefined;

  const endsProtein = 3 * last === countedBases(transcript).codingBases;
  const [refs = '', alts = ''] = [before, after].map((bases) => translate(bases, geneticCodeOf(chr)));
  // A stop codon inside a coding sequence is read as selenocysteine, which the code's table does not know.
  if ((endsProtein ? refs.slice(0, -1) : refs).includes('*')) return undefined;
  // ATA begins a protein of the mitochondrion as well as ATG.
  const keepsStart = refs.startsWith('M') && alts.startsWith('M');
  if (first === 1 && before.slice(0, 3) !== after.slice(0, 3) && !keepsStart) {
    // Where the start is not ATG, as often in the mitochondrion, another codon may start as well.
    if (!before.startsWith('ATG')) return undefined;
    return { term: 'start_lost', hgvsProtein: 'p.Met1?', aaRef: 'M', aaAlt: alts[0], proteinStart: 1 };
  }
  return residueChange(refs, alts, first);
}

export function residueChange(refs: string, alts: string, first: number): CodonChange {
  const changed = refs.split('').flatMap((residue, index) => (residue === alts[index] ? [] : index));
  const [start = 0] = changed;
  const end = (changed.at(-1) ?? start) + 1;
  const [aaRef, aaAlt, proteinStart] = [refs.slice(start, end), alts.slice(start, end), first + start];
  const term = termOf(aaRef, aaAlt);
  const outcome = aaRef === aaAlt ? '=' : `${residueName(aaAlt)}${term === 'stop_lost' ? 'ext*?' : ''}`;
  const hgvsProtein = aaRef.length === 1 ? `p.${residueName(aaRef)}${proteinStart}${outcome}` : undefined;
  return { term, hgvsProtein, aaRef, aaAlt, proteinStart };
}

function termOf(aaRef: string, aaAlt: string): string {
  if (aaRef === aaAlt) return aaRef === '*' ? 'stop_retained_variant' : 'synonymous_variant';
  if (aaAlt.includes('*')) return 'stop_gained';
  return aaRef.includes('*') ? 'stop_lost' : 'missense_variant';
}
