import { computed, type Signal, signal } from '@angular/core';
import { followDrag } from '../../frame/browser/follow-drag';
import type { TableColumn } from '../../query/columns/table-column';
import { getStickyPrefixLength } from '../columns/pinned-run';
import {
  columnEdges,
  columnsInView,
  MIN_COLUMN_WIDTH,
  pinsThatFit,
  sameSpan,
  type Span,
  widthVariable,
} from './grid-geometry';

export interface ColumnWidth {
  key: string;
  width: number;
}

export interface DrawnColumns {
  columns: readonly TableColumn[];
  /** How many columns were scrolled out of the page before them. */
  skipped: number;
  /** The width of those. */
  start: number;
}

interface Viewport {
  columns: () => readonly TableColumn[];
  width: () => number;
  /** Of the fixed cells before the first column. */
  controlsWidth: () => number;
  /** One "ch", measured once for the whole grid: a cell's own font must not move its column. */
  digitWidth: () => number;
}

/** A grid from left to right: how wide its columns are, which stay in place, and which of the others are drawn. */
export class ColumnWindow {
  /** While an edge is dragged only its width variable changes; the column list hears of it on release. */
  private readonly dragged = signal<ColumnWidth | null>(null);

  private readonly pinCount = computed(() => {
    const run = this.viewport.columns().slice(0, getStickyPrefixLength(this.viewport.columns()));
    const widths = run.map((column) => this.storedWidthOf(column));
    return pinsThatFit(widths, this.viewport.width() - this.viewport.controlsWidth());
  });
  private readonly scrolling = computed(() => this.viewport.columns().slice(this.pinCount()));
  private readonly fixedWidth = computed(() =>
    this.pinned().reduce((sum, column) => sum + this.widthOf(column), this.viewport.controlsWidth()),
  );
  private readonly edges = computed(() => columnEdges(this.scrolling().map((column) => this.widthOf(column))));

  readonly pinned = computed(() => this.viewport.columns().slice(0, this.pinCount()));
  readonly roomToScroll = computed(() => Math.max(0, this.viewport.width() - this.fixedWidth()));
  readonly totalWidth = computed(() => this.fixedWidth() + (this.edges().at(-1) ?? 0));
  /** Dragging an edge changes one of these, and scrolling none: a changed variable restyles every cell. */
  readonly widthVariables = computed(() =>
    Object.fromEntries(this.viewport.columns().map((column) => [widthVariable(column), `${this.widthOf(column)}px`])),
  );

  constructor(private readonly viewport: Viewport) {}

  drawnAt(scrollLeft: () => number): Signal<DrawnColumns> {
    const span = computed(() => columnsInView(this.edges(), scrollLeft(), this.roomToScroll()), { equal: sameSpan });
    const columns = computed(() => this.scrolling().slice(span().start, span().end));
    const start = computed(() => this.edges()[span().start] ?? 0);
    return computed(() => ({ columns: columns(), skipped: span().start, start: start() }));
  }

  /** Nothing for a pinned or hidden column: no scrolling shows more of it. */
  spanOf(key: string | undefined): Span | undefined {
    const index = this.scrolling().findIndex((column) => column.key === key);
    const [start, end] = [this.edges()[index], this.edges()[index + 1]];
    return start === undefined || end === undefined ? undefined : { start, end };
  }

  widened(column: TableColumn, by: number): ColumnWidth {
    return { key: column.key, width: Math.max(MIN_COLUMN_WIDTH, Math.round(this.storedWidthOf(column) + by)) };
  }

  dragEdge(column: TableColumn, press: PointerEvent, onRelease: (resized: ColumnWidth) => void): void {
    let resized = this.widened(column, 0);
    followDrag(
      press,
      (dx) => this.dragged.set((resized = this.widened(column, dx))),
      () => {
        onRelease(resized);
        this.dragged.set(null);
      },
    );
  }

  private widthOf(column: TableColumn): number {
    const dragged = this.dragged();
    return dragged?.key === column.key ? dragged.width : this.storedWidthOf(column);
  }

  private storedWidthOf({ width, widthUnit }: TableColumn): number {
    return Math.round(widthUnit === 'CH' ? width * this.viewport.digitWidth() : width);
  }
}
