import { chromosomeKey } from '#shared/chromosome-key';
import { NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import type { GenomicRange } from '#shared/genome-records';
import { lazily } from '#shared/lazily';

/** Counts from 1, with both ends included. */
export interface Span {
  start: number;
  end: number;
}

const BIN_BASES = 250_000;
const binOf = (position: number) => Math.floor(position / BIN_BASES);

export const lengthOf = ({ start, end }: Span) => end - start + 1;
/** What two spans share. It ends before it starts when they share nothing. */
export const overlap = (a: Span, b: Span): Span => ({ start: Math.max(a.start, b.start), end: Math.min(a.end, b.end) });
export const sharedBases = (a: Span, b: Span) => Math.max(lengthOf(overlap(a, b)), 0);
export const touch = (a: Span, b: Span) => a.start <= b.end && b.start <= a.end;
export const contains = (outer: Span, inner: Span) => outer.start <= inner.start && inner.end <= outer.end;
export const holds = ({ start, end }: Span, position: number) => start <= position && position <= end;

/** Gives a search for the items that overlap a range, in any spelling of its chromosome. It answers in the order of `items`. */
export function indexByPlace<Item>(
  items: readonly Item[],
  placeOf: (item: Item) => GenomicRange,
): (wanted: GenomicRange) => Item[] {
  const chromosomes = new Map<string, number[][]>();
  items.forEach((item, index) => {
    const { chr, start, end } = placeOf(item);
    const bins = chromosomes.get(chr) ?? [];
    chromosomes.set(chr, bins);
    for (let bin = binOf(start); bin <= binOf(end); bin++) (bins[bin] ??= []).push(index);
  });

  return ({ chr, start, end }) => {
    const near =
      chromosomes.get(chromosomeKey(chr))?.slice(binOf(Math.max(start, 0)), binOf(Math.max(end, 0)) + 1) ?? [];
    return [...new Set(near.flat())]
      .sort((a, b) => a - b)
      .flatMap((index) => items[index] ?? [])
      .filter((item) => placeOf(item).start <= end && placeOf(item).end >= start);
  };
}

/** Indexes one chromosome at a time: making every row of a table would hold up a variant's page for most of a second. */
export function searchByChromosome<Row>(
  rowsOn: (chr: string) => Promise<readonly Row[]>,
  rangeOf: (row: Row) => GenomicRange,
): (range: GenomicRange) => Promise<Row[]> {
  const indexes = new Map(
    [...NUCLEAR_CHROMOSOMES, 'M'].map((chr) => [chr, lazily(async () => indexByPlace(await rowsOn(chr), rangeOf))]),
  );
  return async (range) => (await indexes.get(chromosomeKey(range.chr))?.())?.(range) ?? [];
}
