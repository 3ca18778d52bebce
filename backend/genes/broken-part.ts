// Which part of a transcript a change breaks, as far as its place tells it.
import type { GenomicVariant } from '#shared/genome-records';
import { holds, type Span } from './span-index.ts';
import { codingParts, genomicPosition, placeInTranscript, type TranscriptModel } from './transcript-model.ts';
import { rangeOf, utmostSpellings } from './variant-alleles.ts';

export type BrokenPart =
  /** `from` is the first base that is another, on the way from the 5' end. */
  | { part: 'codons'; change: GenomicVariant; from: number }
  | { part: 'start codon'; change: GenomicVariant }
  /** Exons that code, wholly deleted or with a changed splice site. */
  | { part: 'exons'; change: GenomicVariant; lost: Span; isDeleted: boolean };

/**
 * In a repeat an indel can be written at several places, and what one of them leaves whole is whole: give it with all
 * its bases, from `acrossRepeat`. Undefined where none of these parts is touched.
 */
export function brokenPart(model: TranscriptModel, variant: GenomicVariant): BrokenPart | undefined {
  const [first, last] = utmostSpellings(variant);
  const inOrder = model.strand === '+' ? [first, last] : [last, first];
  const [earlier, later] = inOrder.map((spelling) => partChangedBy(model, spelling));
  // Where a splice site is repeated, the first one serves, and what follows it joins the exon.
  const joinsExon = later?.part === 'codons' && !later.change.ref && isInIntron(model, inOrder[0]);
  if (!earlier || !later) return joinsExon ? later : undefined;
  // Of two that break the same, only from the later one on the sequence is another.
  return FROM_THE_MILDEST.indexOf(earlier.part) < FROM_THE_MILDEST.indexOf(later.part) ? earlier : later;
}

const FROM_THE_MILDEST: readonly BrokenPart['part'][] = ['codons', 'start codon', 'exons'];

function partChangedBy(model: TranscriptModel, change: GenomicVariant): BrokenPart | undefined {
  const range = rangeOf(change);
  const coding = codingParts(model);
  const isWithin = (exon: Span) => range.start <= exon.start && exon.end <= range.end;
  const exons = model.exons.filter((exon, index, { length }) => {
    const before = index > 0 ? [exon.start - 2, exon.start - 1] : [];
    const behind = index < length - 1 ? [exon.end + 1, exon.end + 2] : [];
    const isLost = isWithin(exon) || changes(change, before) || changes(change, behind);
    return isLost && coding.some(({ start }) => holds(exon, start));
  });
  const [first, last] = [exons[0], exons.at(-1)];
  if (first && last) {
    return { part: 'exons', change, lost: { start: first.start, end: last.end }, isDeleted: exons.some(isWithin) };
  }
  const startCodon = [1, 2, 3].flatMap(
    (place) => genomicPosition({ ...model, uncountedFrom: undefined, counted: undefined }, place) ?? [],
  );
  if (changes(change, startCodon)) return { part: 'start codon', change };
  // What is put between an exon and its splice site becomes a part of the exon.
  const ends = model.strand === '+' ? [range.start, range.end] : [range.end, range.start];
  const regions = ends.map((position) => placeInTranscript(model, position)?.region);
  const from = ends[regions.indexOf('coding')];
  return from && !regions.includes('5-utr') && !regions.includes('3-utr')
    ? { part: 'codons', change, from }
    : undefined;
}

const isInIntron = (model: TranscriptModel, change: GenomicVariant | undefined) =>
  /intron|splice/.test(placeInTranscript(model, change?.pos ?? NaN)?.region ?? '');

/** Whether one of these bases becomes another, or is parted from the next. */
function changes({ pos, ref, alt }: GenomicVariant, bases: readonly number[]): boolean {
  if (!ref) return bases.includes(pos - 1) && bases.includes(pos);
  return bases.some((base) => {
    const at = base - pos;
    return at >= 0 && at < ref.length && (ref.length !== alt.length || ref[at] !== alt[at]);
  });
}
