// A transcript with its positions counted along itself, as the transcript viewer and the protein viewer draw it.
import type {
  ProteinStretch,
  ProteinViewerData,
  TranscriptPiece,
  TranscriptStructure,
  UniprotFeature,
} from '#shared/transcript-structure';
import type { FrequencyEntry } from '#shared/region-data';
import { variantText } from '#shared/variant-text';
import { classOfFive, type PathogenicVariant } from '../genes/clinvar.ts';
import type { ProteinFeature } from '../genes/protein-features.ts';
import { holds, lengthOf, overlap, type Span } from '../genes/span-index.ts';
import { codingLength, exonsInOrder } from '../genes/transcript-model.ts';
import type { Transcript } from '../genes/transcripts.ts';

/**
 * The Record makes the compiler ask for an entry when a kind is added. `domain` and
 * `uniprotFeature` both take the type from here, so a feature has the same label in both forms.
 */
const KINDS: Record<ProteinFeature['kind'], { type: string; color: string }> = {
  domain: { type: 'Domain', color: 'var(--color-track-blue)' },
  'signal-peptide': { type: 'Signal peptide', color: 'var(--color-track-teal)' },
  'in-membrane': { type: 'Transmembrane region', color: 'var(--color-track-orange)' },
  'beside-membrane': { type: 'Topological domain', color: 'var(--color-track-amber)' },
};

/** What a transcript's own model does not hold. A sequence that nobody asked for is absent. */
export interface AboutTranscript {
  /**
   * May end in the * of a stop codon, which is cut off before the protein is counted and sent.
   */
  protein?: string;
  bases?: string;
  features: readonly ProteinFeature[];
  clinvar: readonly PathogenicVariant[];
  frequencies: readonly FrequencyEntry[];
}

/**
 * Positions go through `along`, which counts from the start on the plus strand and back from the
 * end on the minus strand. In a transcript from 100 to 200, the span 110 to 120 becomes 10 to 20
 * or 80 to 90. The pieces keep these offsets from 0, both ends included; exons, the coding ends,
 * ntPos and frequencies add 1.
 */
export function transcriptStructure(transcript: Transcript, about: AboutTranscript): TranscriptStructure {
  const { name, gene, chr, start, end, strand } = transcript;
  /** From 0 at the 5' end. */
  const along = (span: Span): Span =>
    strand === '+'
      ? { start: span.start - start, end: span.end - start }
      : { start: end - span.end, end: end - span.start };

  const exons = exonsInOrder(transcript).map(along);
  // Without a protein all exons stand before the coding part, which is empty.
  const coding = transcript.coding ? along(transcript.coding) : { start: lengthOf(transcript), end: end - start };
  // Cuts a part of the transcript into one piece for each exon it touches. The number is the
  // exon's place in the whole list, so it stays right when earlier exons drop out.
  const partsOfExons = (part: Span, labelOf: (exon: number) => string) =>
    exons.flatMap((exon, index) => piece(labelOf(index + 1), overlap(exon, part)));
  // Without a protein `coding` starts one past the last base, so this part takes in all exons
  // whole, and the 3' part below comes out empty.
  const utr5 = partsOfExons({ start: 0, end: coding.start - 1 }, (exon) =>
    transcript.coding ? "5' UTR" : `Exon ${exon}`,
  );
  const utr3 = partsOfExons({ start: coding.end + 1, end: end - start }, () => "3' UTR");

  const protein = about.protein?.replace(/\*$/, '');
  /** From 1, as the protein viewer counts. */
  const positionOf = (pos: number) => along({ start: pos, end: pos }).start + 1;

  return {
    transcriptId: name,
    featureName: gene.symbol,
    chr,
    strand: strand === '+' ? 1 : -1,
    transcriptStart: start,
    transcriptEnd: end,
    utr5,
    cdss: partsOfExons(coding, (number) => `Exon ${number}`),
    introns: exons.slice(1).flatMap((exon, index) => {
      // The slice begins at the second exon, so the same index in the full list is the exon
      // before. Exons that end at 9 and start at 30 leave the intron 10 to 29.
      const before = exons[index]?.end ?? 0;
      return piece(`Intron ${index + 1}`, { start: before + 1, end: exon.start - 1 });
    }),
    utr3,

    name: `${gene.symbol} (${name})`,
    // Some mitochondrial transcripts end inside their stop codon, which is completed later.
    aaLength: protein?.length ?? Math.max(0, Math.ceil(codingLength(transcript) / 3) - 1),
    ntLength: lengthOf(transcript),
    aminoAcidSequence: protein ?? '',
    transcriptSequence: about.bases ?? '',
    exons: exons.map((exon, index) => ({ id: `${index + 1}`, ntStart: exon.start + 1, ntEnd: exon.end + 1 })),
    cdsStartNt: coding.start + 1,
    cdsEndNt: coding.end + 1,
    utr5Length: basesOf(utr5),
    utr3Length: basesOf(utr3),
    domains: about.features.map(domain),
    regionsOfInterest: [],
    conservation: [],
    graphData: [],
    pathogenicity: about.clinvar
      .filter(({ pos }) => holds(transcript, pos))
      .map((variant) => ({
        id: `${variant.clinvarId}-${variant.alt}`,
        ntPos: positionOf(variant.pos),
        category: classOfFive(variant) === 'Pathogenic' ? ('P' as const) : ('LP' as const),
        description: `${variantText(variant)}: ${variant.classification}`,
      })),
    frequencies: about.frequencies.flatMap((entry) => frequency(entry, transcript, along)),
  };
}

/**
 * Returns a list so that `flatMap` drops an empty span. Equal ends are a piece of one base.
 */
function piece(id: string, { start, end }: Span): TranscriptPiece[] {
  return start <= end ? [{ id, ntStart: start, ntEnd: end }] : [];
}

/**
 * Both ends count: pieces from 0 to 9 and from 20 to 24 make 10 + 5 = 15.
 */
function basesOf(pieces: TranscriptPiece[]): number {
  return pieces.reduce((sum, { ntStart, ntEnd }) => sum + ntEnd - ntStart + 1, 0);
}

function domain(feature: ProteinFeature, index: number): ProteinStretch & { id: string; description: string } {
  const { kind, name, accession, start, end } = feature;
  const { type, color } = KINDS[kind];
  return { id: `${index + 1}`, name: name || type, start, end, color, description: [type, accession].join(' ').trim() };
}

function frequency(
  { pos, posEnd = pos, ref, alt, source, alleleFrequency }: FrequencyEntry,
  transcript: Transcript,
  along: (span: Span) => Span,
): ProteinViewerData['frequencies'] {
  // A variant that reaches over an edge is clipped: 95 to 104 on a plus-strand transcript from 100
  // becomes 100 to 104, sent as 1 to 5.
  const place = along(overlap(transcript, { start: pos, end: posEnd }));
  // Without an overlap the start lies past the end, and stays so when the minus strand swaps the
  // two. A frequency of 0 is kept; only a missing one is dropped.
  if (alleleFrequency === undefined || place.start > place.end) return [];
  const id = `${pos}-${ref}-${alt}-${source}`;
  return [{ id, ntStart: place.start + 1, ntEnd: place.end + 1, frequency: alleleFrequency, source }];
}

export function uniprotFeature({ kind, name, accession, start, end }: ProteinFeature): UniprotFeature {
  return { type: KINDS[kind].type, description: name, id: accession, beginPosition: start, endPosition: end };
}
