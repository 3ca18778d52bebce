// Which columns take room on the axis. A gene has millions of them, so nothing here is kept per column but numbers.
import type { AminoAcidSegment, RegionItem, RegionType } from '../mutation-effect-engine.ts';

const HIDDEN_KINDS: ReadonlySet<RegionType> = new Set(['intron', 'utr5', 'utr3', 'upstream', 'downstream']);

export class ShownColumns {
  readonly count: number;
  /** For each column, and once more at the end, how many shown ones come before it. Absent when all are shown. */
  private readonly before?: Uint32Array;

  constructor(count: number, before?: Uint32Array) {
    this.count = count;
    this.before = before;
  }

  /** Exons, and whatever else the reference's protein is read from. */
  static coding(count: number, regions: readonly RegionItem[], residues: readonly AminoAcidSegment[]): ShownColumns {
    const hidden = new Uint8Array(count);
    for (const { kind, columns } of regions) if (HIDDEN_KINDS.has(kind)) hidden.fill(1, columns.start, columns.end + 1);
    for (const { codonColumns } of residues) for (const column of codonColumns) hidden[column] = 0;
    const before = new Uint32Array(count + 1);
    let shown = 0;
    for (let column = 0; column < count; column++) {
      before[column] = shown;
      if (hidden[column] === 0) shown++;
    }
    before[count] = shown;
    return new ShownColumns(count, before);
  }

  get total(): number {
    return this.countBefore(this.count);
  }

  countBefore(column: number): number {
    return this.before ? (this.before[column] ?? 0) : column;
  }

  isHidden(column: number): boolean {
    return this.before !== undefined && this.countBefore(column + 1) === this.countBefore(column);
  }

  /** The first shown column that is not before this one. */
  nextFrom(column: number): number {
    return this.at(this.countBefore(column));
  }

  /** The shown column with so many shown ones before it. Past the last one it is `count`. */
  at(index: number): number {
    if (!this.before) return index;
    let [low, high] = [0, this.count];
    while (low < high) {
      const middle = Math.ceil((low + high) / 2);
      if (this.countBefore(middle) <= index) low = middle;
      else high = middle - 1;
    }
    return low;
  }
}
