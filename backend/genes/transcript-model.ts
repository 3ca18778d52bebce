// The arithmetic between a place in the genome and a place in a transcript.
import { holds, lengthOf, overlap, touch, type Span } from './span-index.ts';

export interface TranscriptModel {
  strand: '+' | '-';
  /** Ascending with the genome, on either strand. */
  exons: readonly Span[];
  /** From the lowest coding base to the highest. The stop codon is coding. Absent where no protein is coded. */
  coding?: Span;
  /**
   * Here, on the way from the 5' end, the reference has other bases than the transcript, and more or fewer of them. From
   * this base on only `counted` tells a position, and what is read without a break is not the protein.
   */
  uncountedFrom?: number;
  /** Known beyond that base where a repaired piece of the reference has the whole transcript. */
  counted?: CountedBases;
}

/** The transcript's own bases. */
export interface CountedBases {
  bases: number;
  basesBeforeCoding: number;
  codingBases: number;
  /** Where the reference has the same, in the order in which they are transcribed. */
  stretches: readonly CountedStretch[];
}

/** A stretch of the reference, and how many of the transcript's bases come before it. */
export interface CountedStretch extends Span {
  before: number;
}

/** Exons count from the 5' end, coding or not. An intron has the number of the exon before it. */
export type PlaceInTranscript =
  | { region: 'coding'; exon: number; codingPosition?: number }
  | { region: '5-utr' | '3-utr' | 'noncoding-exon'; exon: number }
  | { region: 'intron' | 'splice-donor' | 'splice-acceptor'; intron: number };

const SPLICE_SITE_BASES = 2;

/** In the order in which they are transcribed. */
export function exonsInOrder({ strand, exons }: TranscriptModel): readonly Span[] {
  return strand === '+' ? exons : exons.toReversed();
}

/** In the order in which they are translated. */
export function codingParts(model: TranscriptModel): Span[] {
  return model.coding ? codingPartsIn(model, model.coding) : [];
}

/** Those parts of the coding bases that lie in a range of the genome, in the order in which they are translated. */
export function codingPartsIn(model: TranscriptModel, range: Span): Span[] {
  const { coding } = model;
  // A long copy-number variant asks for thousands of genes, and most of them lie elsewhere.
  if (!coding || !touch(coding, range)) return [];
  const wanted = overlap(coding, range);
  return exonsInOrder(model)
    .filter((exon) => touch(exon, wanted))
    .map((exon) => overlap(exon, wanted));
}

export function codingLength(model: TranscriptModel): number {
  return codingParts(model).reduce((sum, part) => sum + lengthOf(part), 0);
}

/** How many bases of these spans are transcribed from that position on. */
export function basesFrom({ strand }: TranscriptModel, position: number, spans: readonly Span[]): number {
  return spans
    .map(({ start, end }) => (strand === '+' ? end - Math.max(start, position) : Math.min(end, position) - start) + 1)
    .reduce((sum, bases) => sum + Math.max(bases, 0), 0);
}

export function codingBasesBefore(model: TranscriptModel, position: number): number {
  return codingLength(model) - basesFrom(model, position, codingParts(model));
}

/** Whether the reference has had as many bases as the transcript up to there. */
export function isCounted({ strand, uncountedFrom }: TranscriptModel, position: number): boolean {
  return uncountedFrom === undefined || (strand === '+' ? position < uncountedFrom : position > uncountedFrom);
}

const counts = new WeakMap<TranscriptModel, CountedBases>();

/** Kept, for every place of a variant asks for it. */
export function countedBases(model: TranscriptModel): CountedBases {
  const known = model.counted ?? counts.get(model) ?? countAlong(model);
  counts.set(model, known);
  return known;
}

function countAlong(model: TranscriptModel): CountedBases {
  const { strand, exons, coding, uncountedFrom } = model;
  const basesOf = (spans: readonly Span[]) => spans.reduce((sum, span) => sum + lengthOf(span), 0);
  const bases = basesOf(exons);
  const firstCoding = coding && (strand === '+' ? coding.start : coding.end);
  const basesBeforeCoding = firstCoding === undefined ? 0 : bases - basesFrom(model, firstCoding, exons);
  const common = { bases, basesBeforeCoding, codingBases: codingLength(model) };
  if (firstCoding !== undefined && !isCounted(model, firstCoding)) return { ...common, stretches: [] };

  const known =
    strand === '+'
      ? { start: -Infinity, end: (uncountedFrom ?? Infinity) - 1 }
      : { start: (uncountedFrom ?? -Infinity) + 1, end: Infinity };
  let before = 0;
  const stretches = exonsInOrder(model).flatMap((exon) => {
    before += lengthOf(exon);
    return touch(exon, known) ? { ...overlap(exon, known), before: before - lengthOf(exon) } : [];
  });
  return { ...common, stretches };
}

/** Undefined outside the transcript. */
export function placeInTranscript(model: TranscriptModel, position: number): PlaceInTranscript | undefined {
  const forward = model.strand === '+';
  /** Bases from a span's 5' end on to the position; negative when the position comes first. */
  const into = ({ start, end }: Span) => (forward ? position - start : end - position);
  const exons = exonsInOrder(model);
  const number = exons.findLastIndex((exon) => into(exon) >= 0) + 1;
  const [exon, next] = [exons[number - 1], exons[number]];
  if (!exon) return undefined;

  if (!holds(exon, position)) {
    if (!next) return undefined;
    // Nothing is known to depend on the splicing of a transcript without a protein.
    if (!model.coding) return { region: 'intron', intron: number };
    if (into(exon) < lengthOf(exon) + SPLICE_SITE_BASES) return { region: 'splice-donor', intron: number };
    return { region: into(next) >= -SPLICE_SITE_BASES ? 'splice-acceptor' : 'intron', intron: number };
  }
  if (!model.coding) return { region: 'noncoding-exon', exon: number };
  if (!holds(model.coding, position)) return { region: into(model.coding) < 0 ? '5-utr' : '3-utr', exon: number };
  const { stretches, basesBeforeCoding } = countedBases(model);
  const stretch = stretches.find((one) => holds(one, position));
  const codingPosition = stretch && stretch.before + into(stretch) - basesBeforeCoding + 1;
  return { region: 'coding', exon: number, codingPosition };
}

/** Where "c.N" lies. Undefined when the transcript has no such base, or when it cannot be counted. */
export function genomicPosition(model: TranscriptModel, codingPosition: number): number | undefined {
  const { stretches, basesBeforeCoding, codingBases } = countedBases(model);
  if (codingPosition < 1 || codingPosition > codingBases) return undefined;
  const before = basesBeforeCoding + codingPosition - 1;
  const stretch = stretches.find((one) => one.before <= before && before < one.before + lengthOf(one));
  if (!stretch) return undefined;
  const into = before - stretch.before;
  return model.strand === '+' ? stretch.start + into : stretch.end - into;
}
