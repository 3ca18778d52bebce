import { computed, inject, Injectable } from '@angular/core';
import type { ColumnRun } from './sequence-changes';
import { TranscriptView } from './transcript-view';

/** Both ends are included. */
const RANGE = { start: 100_120, end: 100_125 };

/** A fixed place that the tracks and the minimap mark wherever a region holds it. */
@Injectable()
export class HighlightedRange {
  private readonly view = inject(TranscriptView);

  readonly columns = computed<ColumnRun | undefined>(() => {
    const lastColumn = this.view.columns().length - 1;
    const [start, end] = [this.view.columnOf(RANGE.start), this.view.columnOf(RANGE.end)];
    if (start === undefined && end === undefined) return undefined;
    const [one, other] = [start ?? 0, end ?? lastColumn];
    return { start: Math.min(one, other), end: Math.max(one, other) };
  });
}
