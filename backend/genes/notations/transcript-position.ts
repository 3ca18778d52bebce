// Positions along a transcript as HGVS writes them, such as "1066-11", "-32" and "*110", and their places in the genome.
import { holds, lengthOf, type Span } from '../span-index.ts';
import { codingLength, exonsInOrder, type CountedStretch, type TranscriptModel } from '../transcript-model.ts';

/** "c." counts from the first coding base, "n." from the transcript's first. */
export type Numbering = 'c' | 'n';

export const numberingOf = ({ coding }: TranscriptModel): Numbering => (coding ? 'c' : 'n');

/**
 * How far from a transcript its promoter is looked for, as annotators do. So far the count goes on into the genome, too:
 * higher numbers are those of older papers, which began elsewhere.
 */
export const BESIDE_BASES = 5000;

const POSITION = /^([-*]?)(\d+)([+-]\d+)?$/;

const along = ({ strand }: TranscriptModel, place: number) => (strand === '+' ? place : -place);

/** On the line that runs with the transcript: there the places of a reverse one are negative. */
function spanAlong({ strand }: TranscriptModel, { start, end }: Span): Span {
  return strand === '+' ? { start, end } : { start: -end, end: -start };
}

/** On the same line as its exons are, and with what lies beside the transcript. */
function stretchesAlong(model: TranscriptModel, exons: readonly Span[]): CountedStretch[] {
  return (model.counted?.stretches ?? stretchesOf(model)).map((stretch) => {
    const { start, end } = spanAlong(model, stretch);
    const inFront = start === exons[0]?.start ? BESIDE_BASES : 0;
    const behind = end === exons.at(-1)?.end ? BESIDE_BASES : 0;
    return { start: start - inFront, end: end + behind, before: stretch.before - inFront };
  });
}

/** The exons, up to the first base that the transcript has not. */
function stretchesOf(model: TranscriptModel): CountedStretch[] {
  const { strand, uncountedFrom } = model;
  const [lowest, highest] = strand === '+' ? [-Infinity, uncountedFrom] : [uncountedFrom, Infinity];
  let before = 0;
  return exonsInOrder(model).flatMap((exon) => {
    const start = Math.max(exon.start, (lowest ?? -Infinity) + 1);
    const end = Math.min(exon.end, (highest ?? Infinity) - 1);
    before += lengthOf(exon);
    return start > end ? [] : { start, end, before: before - lengthOf(exon) };
  });
}

/** Those with a plain number: how many bases lie before the "1", and how many there are. */
function numberedBases(model: TranscriptModel, stretches: readonly CountedStretch[], numbering: Numbering) {
  const { counted, coding, exons, strand } = model;
  if (numbering === 'n')
    return { before: 0, count: counted?.bases ?? exons.reduce((sum, one) => sum + lengthOf(one), 0) };
  if (!coding) return undefined;
  if (counted) return { before: counted.basesBeforeCoding, count: counted.codingBases };
  const before = basesBefore(stretches, along(model, strand === '+' ? coding.start : coding.end));
  return before === undefined ? undefined : { before, count: codingLength(model) };
}

/** How many of the transcript's bases come before this one. */
function basesBefore(stretches: readonly CountedStretch[], at: number): number | undefined {
  const stretch = stretches.find((one) => holds(one, at));
  return stretch && stretch.before + at - stretch.start;
}

/** Undefined where the transcript has no such position, or where it cannot be counted. */
export function placeOfPosition(model: TranscriptModel, numbering: Numbering, written: string): number | undefined {
  const [, sign, digits, offset = '0'] = POSITION.exec(written) ?? [];
  const exons = exonsInOrder(model).map((exon) => spanAlong(model, exon));
  const stretches = stretchesAlong(model, exons);
  const [bases, number, steps] = [numberedBases(model, stretches, numbering), Number(digits), Number(offset)];
  if (!bases || !number || (!sign && number > bases.count)) return undefined;

  const before = bases.before + (sign === '-' ? -number : sign === '*' ? bases.count + number - 1 : number - 1);
  const stretch = stretches.find((one) => one.before <= before && before < one.before + lengthOf(one));
  if (!stretch) return undefined;
  const base = stretch.start + before - stretch.before;
  return steps === 0 || isInIntron(exons, base, steps) ? along(model, base + steps) : undefined;
}

/** An intron is counted from the bases beside it. Another number is a mistake, or that of another transcript. */
function isInIntron(exons: readonly Span[], base: number, steps: number): boolean {
  return exons.slice(1).some(({ start }, index) => {
    const end = exons[index]?.end ?? NaN;
    return base === (steps > 0 ? end : start) && base + steps > end && base + steps < start;
  });
}

/** In an intron, from the nearer exon; from the one before it where both are as near. */
export function positionOfPlace(model: TranscriptModel, place: number): string | undefined {
  const exons = exonsInOrder(model).map((exon) => spanAlong(model, exon));
  const stretches = stretchesAlong(model, exons);
  const bases = numberedBases(model, stretches, numberingOf(model));
  const numberOf = (base: number) => {
    const before = basesBefore(stretches, base);
    if (before === undefined || !bases) return undefined;
    const number = before - bases.before;
    if (number < 0) return String(number);
    return number < bases.count ? String(number + 1) : `*${number - bases.count + 1}`;
  };

  const at = along(model, place);
  const index = exons.findIndex(({ end }) => at <= end);
  const [previous, exon] = [exons[index - 1], exons[index]];
  if (!previous || !exon || at >= exon.start) return numberOf(at);
  const [since, until] = [at - previous.end, exon.start - at];
  const [number, steps] = since <= until ? [numberOf(previous.end), `+${since}`] : [numberOf(exon.start), `-${until}`];
  return number && `${number}${steps}`;
}
