// Positions along a transcript as HGVS writes them, such as "1066-11", "-32" and "*110", and their places in the genome.
import { holds, lengthOf, type Span } from '../span-index.ts';
import {
  countedBases,
  exonsInOrder,
  type CountedBases,
  type CountedStretch,
  type TranscriptModel,
} from '../transcript-model.ts';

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
function stretchesAlong(model: TranscriptModel, { stretches }: CountedBases, exons: readonly Span[]): CountedStretch[] {
  return stretches.map((stretch) => {
    const { start, end } = spanAlong(model, stretch);
    const inFront = start === exons[0]?.start ? BESIDE_BASES : 0;
    const behind = end === exons.at(-1)?.end ? BESIDE_BASES : 0;
    return { start: start - inFront, end: end + behind, before: stretch.before - inFront };
  });
}

/** Those with a plain number: how many bases lie before the "1", and how many there are. */
function numberedBases({ bases, basesBeforeCoding, codingBases }: CountedBases, numbering: Numbering) {
  return numbering === 'n' ? { before: 0, count: bases } : { before: basesBeforeCoding, count: codingBases };
}

/** Undefined where the transcript has no such position, or where it cannot be counted. */
export function placeOfPosition(model: TranscriptModel, numbering: Numbering, written: string): number | undefined {
  const [, sign, digits, offset = '0'] = POSITION.exec(written) ?? [];
  const exons = exonsInOrder(model).map((exon) => spanAlong(model, exon));
  const counted = countedBases(model);
  const [bases, number, steps] = [numberedBases(counted, numbering), Number(digits), Number(offset)];
  if ((numbering === 'c' && !model.coding) || !number || (!sign && number > bases.count)) return undefined;

  const before = bases.before + (sign === '-' ? -number : sign === '*' ? bases.count + number - 1 : number - 1);
  const stretches = stretchesAlong(model, counted, exons);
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
  const counted = countedBases(model);
  const stretches = stretchesAlong(model, counted, exons);
  const bases = numberedBases(counted, numberingOf(model));
  const numberOf = (base: number) => {
    const stretch = stretches.find((one) => holds(one, base));
    if (!stretch) return undefined;
    const before = stretch.before + base - stretch.start;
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
