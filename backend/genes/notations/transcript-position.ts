// Positions along a transcript as HGVS writes them, such as "1066-11", "-32" and "*110", and their places in the genome.
import { holds, lengthOf, type Span } from '../span-index.ts';
import { codingLength, exonsInOrder, isCounted, type TranscriptModel } from '../transcript-model.ts';

/** "c." counts from the first coding base, "n." from the transcript's first. */
export type Numbering = 'c' | 'n';

export const numberingOf = ({ coding }: TranscriptModel): Numbering => (coding ? 'c' : 'n');

/**
 * How far from a transcript its promoter is looked for, as annotators do. So far the count goes on into the genome, too:
 * higher numbers are those of older papers, which began elsewhere.
 */
export const BESIDE_BASES = 5000;

const POSITION = /^([-*]?)(\d+)([+-]\d+)?$/;

/** On the line that runs with the transcript: there the places of a reverse one are negative. */
interface Exon extends Span {
  /** Bases of the exons before it. */
  before: number;
}

const along = ({ strand }: TranscriptModel, place: number) => (strand === '+' ? place : -place);

function exonsAlong(model: TranscriptModel): Exon[] {
  let before = 0;
  return exonsInOrder(model).map((exon) => {
    const [start = 0, end = 0] = [exon.start, exon.end].map((place) => along(model, place)).sort((a, b) => a - b);
    before += lengthOf(exon);
    return { start, end, before: before - lengthOf(exon) };
  });
}

/** Those with a plain number: how many bases lie before the "1", and how many there are. */
function numberedBases(model: TranscriptModel, exons: Exon[], numbering: Numbering) {
  const last = exons.at(-1);
  if (numbering === 'n') return last && { before: 0, count: last.before + lengthOf(last) };
  if (!model.coding) return undefined;
  const first = model.strand === '+' ? model.coding.start : model.coding.end;
  const exon = exons.find((one) => holds(one, along(model, first)));
  if (!exon || !isCounted(model, first)) return undefined;
  return { before: exon.before + along(model, first) - exon.start, count: codingLength(model) };
}

/** Undefined where the transcript has no such position, or where it cannot be counted. */
export function placeOfPosition(model: TranscriptModel, numbering: Numbering, written: string): number | undefined {
  const [, sign, digits, offset = '0'] = POSITION.exec(written) ?? [];
  const exons = exonsAlong(model);
  const [bases, number, steps] = [numberedBases(model, exons, numbering), Number(digits), Number(offset)];
  if (!bases || !number || (!sign && number > bases.count)) return undefined;

  const before = bases.before + (sign === '-' ? -number : sign === '*' ? bases.count + number - 1 : number - 1);
  const index = Math.max(
    exons.findLastIndex((exon) => exon.before <= before),
    0,
  );
  const [exon, neighbour] = [exons[index], exons[index + Math.sign(steps)]];
  if (!exon || !neighbour) return undefined;
  const base = exon.start + before - exon.before;
  // An intron is counted from the bases beside it. Another number is a mistake, or that of another transcript.
  if (steps > 0 && (base !== exon.end || base + steps >= neighbour.start)) return undefined;
  if (steps < 0 && (base !== exon.start || base + steps <= neighbour.end)) return undefined;
  const place = along(model, base + steps);
  return isInReach(model, place) ? place : undefined;
}

function isInReach(model: TranscriptModel, place: number): boolean {
  const [first, last] = [model.exons[0], model.exons.at(-1)];
  if (!first || !last || !isCounted(model, place)) return false;
  return holds({ start: first.start - BESIDE_BASES, end: last.end + BESIDE_BASES }, place);
}

/** In an intron, from the nearer exon; from the one before it where both are as near. */
export function positionOfPlace(model: TranscriptModel, place: number): string | undefined {
  const exons = exonsAlong(model);
  const bases = numberedBases(model, exons, numberingOf(model));
  const at = along(model, place);
  const index = exons.findIndex(({ end }) => at <= end);
  const [previous, exon] = [exons[index - 1], exons.at(index)];
  if (!bases || !exon || !isInReach(model, place)) return undefined;

  const numberAfter = (before: number) => {
    const number = before - bases.before;
    if (number < 0) return String(number);
    return number < bases.count ? String(number + 1) : `*${number - bases.count + 1}`;
  };
  if (!previous || at >= exon.start) return numberAfter(exon.before + at - exon.start);
  const [since, until] = [at - previous.end, exon.start - at];
  return since <= until ? `${numberAfter(exon.before - 1)}+${since}` : `${numberAfter(exon.before)}-${until}`;
}
