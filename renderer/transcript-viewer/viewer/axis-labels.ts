// Which columns the position axis labels.
import type { AlignedColumn, RegionDetails } from '../mutation-effect-engine.ts';
import type { ColumnRun } from './sequence-changes.ts';
import type { ShownColumns } from './shown-columns.ts';

export interface AxisLabel {
  column: number;
  text: string;
}

/** From which pixels per column on the steps hold. */
const STEPS: [zoom: number, bases: number, residues: number][] = [
  [20, 5, 2],
  [10, 10, 5],
  [5, 50, 20],
  [1, 100, 50],
  [0.1, 1000, 300],
  [0, 5000, 2000],
];

function stepsAt(zoom: number): { bases: number; residues: number } {
  const [, bases = 5000, residues = 2000] = STEPS.find(([least]) => zoom >= least) ?? [];
  return { bases, residues };
}

/** The multiples of the step from `from` up to, but without, `to`. */
function multiples(step: number, from: number, to: number): number[] {
  const first = Math.ceil(from / step) * step;
  return Array.from({ length: Math.max(0, Math.ceil((to - first) / step)) }, (_, index) => first + index * step);
}

export function genomicLabels(columns: readonly AlignedColumn[], range: ColumnRun, zoom: number): AxisLabel[] {
  return multiples(stepsAt(zoom).bases, range.start, range.end).flatMap((column) => {
    const position = columns[column]?.genomicPos;
    return position === undefined ? [] : { column, text: position.toLocaleString() };
  });
}

type DetailsOf = (column: number) => RegionDetails | undefined;

/** Every so many shown columns, counted from the left end of the region. */
export function codingLabels(shown: ShownColumns, range: ColumnRun, zoom: number, detailsOf: DetailsOf): AxisLabel[] {
  const [from, to] = [shown.countBefore(range.start) + 1, shown.countBefore(range.end) + 1];
  return multiples(stepsAt(zoom).bases, from, to).map((count) => {
    const column = shown.at(count - 1);
    const position = detailsOf(column)?.cdsIndex;
    return { column, text: position === undefined ? '' : `c.${position}` };
  });
}

/** Every so many codons. `middles` are the columns of the codons' middle bases, from the left. */
export function residueLabels(middles: Uint32Array, range: ColumnRun, zoom: number, detailsOf: DetailsOf): AxisLabel[] {
  const [from, to] = [countBelow(middles, range.start) + 1, countBelow(middles, range.end) + 1];
  return multiples(stepsAt(zoom).residues, from, to).flatMap((count) => {
    const column = middles[count - 1] ?? 0;
    const position = detailsOf(column)?.cdsIndex;
    return position === undefined ? [] : { column, text: `p.${Math.ceil(position / 3)}` };
  });
}

function countBelow(sorted: Uint32Array, limit: number): number {
  let [low, high] = [0, sorted.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((sorted[middle] ?? 0) < limit) low = middle + 1;
    else high = middle;
  }
  return low;
}
