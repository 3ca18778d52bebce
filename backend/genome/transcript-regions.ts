// Gene models as the genome viewers draw them.
import type { UniprotFeatureType } from '#shared/enumerations';
import { geneticCodeOf, reverseComplement, translate } from '#shared/genetic-code';
import type { ProteinDomain, TranscriptRegion, TranscriptSubregion } from '#shared/region-data';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import type { ProteinFeature } from '../genes/protein-features.ts';
import { lengthOf } from '../genes/span-index.ts';
import { codingParts, exonsInOrder, isCounted, type TranscriptModel } from '../genes/transcript-model.ts';
import type { Transcript } from '../genes/transcripts.ts';

/**
 * The `Record` type makes the compiler demand an entry for every kind of feature.
 */
const FEATURE_TYPES: Record<ProteinFeature['kind'], UniprotFeatureType> = {
  domain: 'domain',
  'signal-peptide': 'signal_peptide',
  'in-membrane': 'transmembrane_region',
  'beside-membrane': 'topological_domain',
};

/** Each with the number of coding bases that come before it. */
function countedCodingParts(model: TranscriptModel) {
  // The running count is right only because the parts come from the 5' end on both strands.
  let counted = 0;
  return codingParts(model).map((part) => {
    const before = counted;
    counted += lengthOf(part);
    return { ...part, before };
  });
}

/** With the residues of its coding parts when the protein is given, as far as they can be counted. */
export function transcriptRegion(transcript: Transcript, protein?: string): TranscriptRegion {
  const { name, gene, start, end, isFirst, mane } = transcript;
  const strand = transcript.strand === '+';
  const exons = exonsInOrder(transcript).map((exon): TranscriptSubregion => ({ type: 'exon', ...exon, strand }));
  const coding = countedCodingParts(transcript).map(({ before, ...part }): TranscriptSubregion => {
    // The number of bases to pass over before the first whole codon. After 74 bases, two belong to
    // a codon already begun, so one is left and the frame is 1.
    const frame = (3 - (before % 3)) % 3;
    // Asks about the last base of the part in reading direction, which is its lowest position on
    // the minus strand.
    const isRead = isCounted(transcript, strand ? part.end : part.start);
    // Rounded outwards, so a codon split by an intron gives its residue to both parts. With 74
    // bases before and 22 in the part, `slice(24, 32)` takes residues 25 to 32.
    const residues = isRead
      ? protein?.slice(Math.floor(before / 3), Math.ceil((before + lengthOf(part)) / 3))
      : undefined;
    // The first letter stands for the codon begun in the part before. With frame 0 there is none,
    // so "-" holds its place; without it the letters would shift by one codon.
    return { type: 'CDS', ...part, frame, strand, aminoacids: residues && (frame === 0 ? `-${residues}` : residues) };
  });
  const isMain = isFirst || !!mane;
  return { id: name, gene: gene.symbol, isMain, strand, start, end, subregions: [...exons, ...coding] };
}

/** Undefined when the sequence does not reach over the transcript. */
export async function proteinOf(transcript: Transcript, sequence: ReferenceSequence): Promise<string | undefined> {
  const { chr, coding, strand } = transcript;
  // There is no protein for a non-coding transcript, nor for a chromosome that the sequence lacks.
  if (!coding || (sequence.lengthOf(chr) ?? 0) < coding.end) return undefined;
  const parts = await Promise.all(codingParts(transcript).map((part) => sequence.bases({ chr, ...part })));
  // The parts are already in reading order, so each is reversed by itself. Reversing the joined
  // bases would also reverse the order of the exons.
  return translate((strand === '+' ? parts : parts.map(reverseComplement)).join(''), geneticCodeOf(chr));
}

/** From the 5' end, introns included. */
export async function basesOf(transcript: Transcript, sequence: ReferenceSequence): Promise<string> {
  const bases = await sequence.bases(transcript);
  return transcript.strand === '+' ? bases : reverseComplement(bases);
}

export function proteinDomain(model: TranscriptModel, feature: ProteinFeature): ProteinDomain {
  const pieces = countedCodingParts(model).flatMap(({ before, ...part }) => {
    // In bases from the part's 5' end, the last one excluded.
    const from = Math.max(3 * (feature.start - 1) - before, 0);
    // For residues 25 to 30 and a part with 74 bases before it and 22 of its own, `from` is 0 and
    // `to` is 90 - 74 = 16.
    const to = Math.min(3 * feature.end - before, lengthOf(part));
    // The feature ends before this part or begins after it.
    if (to <= from) return [];
    // On the minus strand the count runs down from the part's end. In a part from 382 to 403,
    // offsets 0 to 16 give 388 to 403.
    return model.strand === '+'
      ? { start: part.start + from, end: part.start + to - 1 }
      : { start: part.end - to + 1, end: part.end - from };
  });
  const { kind, name, accession, start, end } = feature;
  return {
    type: FEATURE_TYPES[kind],
    name,
    description: `${name}${accession ? ` (${accession})` : ''}, residues ${start}-${end}`,
    ntStart: pieces.map((piece) => piece.start),
    ntEnd: pieces.map((piece) => piece.end),
  };
}
