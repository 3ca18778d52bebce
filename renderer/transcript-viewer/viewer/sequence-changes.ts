// Where the edited copy differs from the reference.
import type { AlignedColumn, AminoAcidSegment } from '../mutation-effect-engine.ts';

/** Columns as shown, both included. */
export interface ColumnRun {
  start: number;
  end: number;
}

export function isMismatch({ wild, mutated }: AlignedColumn): boolean {
  return wild.nt !== mutated.nt || wild.isGap !== mutated.isGap;
}

/** A character code for each column that a residue is read from, and 0 elsewhere. */
export function residueCodes(segments: readonly AminoAcidSegment[], columnCount: number): Uint8Array {
  const codes = new Uint8Array(columnCount);
  for (const { aa, codonColumns } of segments) for (const column of codonColumns) codes[column] = aa.charCodeAt(0);
  return codes;
}

/** The longest stretches in which every column passes. */
export function runsOf(columnCount: number, passes: (column: number) => boolean): ColumnRun[] {
  const runs: ColumnRun[] = [];
  let start: number | undefined;
  for (let column = 0; column <= columnCount; column++) {
    const isInside = column < columnCount && passes(column);
    if (isInside) start ??= column;
    else if (start !== undefined) {
      runs.push({ start, end: column - 1 });
      start = undefined;
    }
  }
  return runs;
}
