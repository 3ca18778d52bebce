/*
 * Computes the labels, scale and stacked boxes of an age histogram from plain counts, with no
 * drawing of its own.
 */
import type { PlotBox } from './carrier-plot';

export interface AgeSeries {
  name: string;
  color: string;
  counts: readonly number[];
}

const AGE_BINS = [
  '<30',
  '30-35',
  '35-40',
  '40-45',
  '45-50',
  '50-55',
  '55-60',
  '60-65',
  '65-70',
  '70-75',
  '75-80',
  '>80',
];

/** One column for each age, with the series stacked in their order. */
export function ageHistogram(series: readonly AgeSeries[]): { ages: string[]; yMax: number; boxes: PlotBox[] } {
  // At least the twelve known bins; a longer series adds columns named "Range 13" and on.
  const length = Math.max(AGE_BINS.length, ...series.map(({ counts }) => counts.length));
  const ages = Array.from({ length }, (_, bin) => AGE_BINS[bin] ?? `Range ${bin + 1}`);
  const total = (some: readonly AgeSeries[], bin: number) =>
    some.reduce((sum, { counts }) => sum + (counts[bin] ?? 0), 0);
  const highest = Math.max(...ages.map((_, bin) => total(series, bin)));
  // The lowest of the round tops that holds the highest column, or else the next multiple of ten:
  // 35 gives 50, and 101 gives 110.
  const yMax = [10, 20, 50, 100].find((top) => highest <= top) ?? Math.ceil(highest / 10) * 10;
  const slot = 100 / length;

  const boxes = ages.flatMap((age, bin) =>
    series.flatMap(({ name, color, counts }, level) => {
      // A shorter series has no count in the late bins, which is the same as 0: no box.
      const count = counts[bin] ?? 0;
      if (count <= 0) return [];
      // A box fills the middle 80% of its slot and starts where the series before it end. With
      // counts of 30 and 20 and a top of 50, the second box starts at 60% and is 40% high.
      return {
        left: (bin + 0.1) * slot,
        width: 0.8 * slot,
        bottom: (100 * total(series.slice(0, level), bin)) / yMax,
        height: (100 * count) / yMax,
        color,
        text: `${age}: ${count} ${name.toLowerCase()} carriers`,
      };
    }),
  );
  return { ages, yMax, boxes };
}
