import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  type TemplateRef,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { followDrag } from '../../frame/browser/follow-drag';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { OrderByColumn } from '../../query/query-model';
import { getStickyPrefixLength } from '../columns/pinned-run';
import type { TableColumn } from '../columns/table-column';
import { belowElement, type Point } from '../menus/point-popup';
import type { RowId, TableRow } from '../rows/cell-value';
import { type GridCursor, HEADER_ROW, keepInside, moveCursor } from './grid-cursor';
import {
  columnEdges,
  columnsInView,
  CONTROL_WIDTH,
  cssWidth,
  MIN_COLUMN_WIDTH,
  pinsThatFit,
  ROW_HEIGHT,
  rowsInView,
  sameSpan,
  scrollToShow,
  widthVariable,
} from './grid-geometry';
import { GridHeaderCell } from './grid-header-cell';
import { GridRow } from './grid-row';

export interface ColumnAt {
  column: TableColumn;
  at: Point;
}

export interface CellAt extends ColumnAt {
  row: TableRow;
}

let gridCount = 0;

const isInActionsBar = ({ target }: Event) => target instanceof Element && target.closest('[role=toolbar]') !== null;

/** The header and the rows. Only the pinned columns and what is in view, down and across, are on the page. */
@Component({
  selector: 'app-data-grid',
  imports: [GridHeaderCell, GridRow, NgTemplateOutlet, ScreenState],
  templateUrl: './data-grid.html',
  styleUrl: './data-grid.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'relative isolate block overflow-hidden text-sm' },
})
export class DataGrid {
  readonly rows = input.required<readonly TableRow[]>();
  /** The visible ones. */
  readonly columns = input.required<readonly TableColumn[]>();
  readonly firstSort = input<OrderByColumn>();
  readonly isLoading = input(false);
  readonly fetchError = input<string | null>();
  readonly actionsEnabled = input(false);
  readonly heldRowIds = input.required<ReadonlySet<RowId>>();
  readonly highlightedRowId = input<RowId | null>(null);
  readonly expandedRowId = input<RowId | null>(null);
  readonly actionsBar = input.required<TemplateRef<{ $implicit: TableRow; width: number; height: number }>>();
  readonly selectedRowIds = model.required<ReadonlySet<RowId>>();

  readonly sortRequested = output<string>();
  readonly headerMenuRequested = output<ColumnAt>();
  readonly cellMenuRequested = output<CellAt>();
  readonly rowClicked = output<TableRow>();
  readonly markerClicked = output<{ row: TableRow; anchor: HTMLElement }>();
  readonly columnResized = output<{ key: string; width: number }>();

  private readonly viewport = viewChild.required<ElementRef<HTMLElement>>('viewport');
  private readonly digit = viewChild.required<ElementRef<HTMLElement>>('digit');
  private readonly scrollTop = signal(0);
  private readonly scrollLeft = signal(0);
  /** One "ch", measured once for the whole grid: a cell's own font must not move its column. */
  private readonly digitWidth = signal(8);
  /** While an edge is dragged only its width variable changes; the column list hears of it on release. */
  private readonly dragged = signal<{ key: string; width: number } | null>(null);
  protected readonly size = signal({ width: 1280, height: 720 });
  protected readonly rowHeight = ROW_HEIGHT;
  protected readonly cssWidth = cssWidth;

  protected readonly shownRows = computed(() => (this.fetchError() ? [] : this.rows()));
  protected readonly lines = computed(() =>
    this.shownRows().flatMap((row) => {
      const line = { id: row._row_number, row, isActionsBar: false };
      return line.id === this.expandedRowId()
        ? [line, { id: `__actions_bar__:${line.id}`, row, isActionsBar: true }]
        : line;
    }),
  );
  protected readonly rowSpan = computed(() => rowsInView(this.lines().length, this.scrollTop(), this.size().height), {
    equal: sameSpan,
  });
  protected readonly drawnLines = computed(() => this.lines().slice(this.rowSpan().start, this.rowSpan().end));
  protected readonly isAllSelected = computed(
    () => this.shownRows().length > 0 && this.shownRows().every((row) => this.selectedRowIds().has(row._row_number)),
  );

  private readonly controlsWidth = computed(() => CONTROL_WIDTH * (this.actionsEnabled() ? 2 : 1));
  private readonly pinCount = computed(() => {
    const run = this.columns().slice(0, getStickyPrefixLength(this.columns()));
    const widths = run.map((column) => this.storedWidthOf(column));
    return pinsThatFit(widths, this.size().width - this.controlsWidth());
  });
  protected readonly pinned = computed(() => this.columns().slice(0, this.pinCount()));
  private readonly scrolling = computed(() => this.columns().slice(this.pinCount()));
  private readonly fixedWidth = computed(() =>
    this.pinned().reduce((sum, column) => sum + this.widthOf(column), this.controlsWidth()),
  );
  private readonly roomToScroll = computed(() => Math.max(0, this.size().width - this.fixedWidth()));
  private readonly edges = computed(() => columnEdges(this.scrolling().map((column) => this.widthOf(column))));
  private readonly columnSpan = computed(() => columnsInView(this.edges(), this.scrollLeft(), this.roomToScroll()), {
    equal: sameSpan,
  });
  protected readonly drawn = computed(() => this.scrolling().slice(this.columnSpan().start, this.columnSpan().end));
  /** Dragging an edge changes one of these, and scrolling none: a changed variable restyles every cell. */
  protected readonly widthVariables = computed(() =>
    Object.fromEntries(this.columns().map((column) => [widthVariable(column), `${this.widthOf(column)}px`])),
  );
  protected readonly drawnStart = computed(() => this.edges()[this.columnSpan().start]);
  protected readonly totalWidth = computed(() => this.fixedWidth() + (this.edges().at(-1) ?? 0));

  private readonly placedCursor = signal<GridCursor>({ row: HEADER_ROW, column: 0 });
  private readonly extent = computed(() => ({ rows: this.shownRows().length, columns: this.columns().length }));
  private readonly cursor = computed(() => keepInside(this.placedCursor(), this.extent()));
  protected readonly cursorRow = computed(() => this.shownRows()[this.cursor().row]);
  protected readonly cursorColumn = computed(() => this.columns()[this.cursor().column]);
  protected readonly cursorId = `grid-cursor-${++gridCount}`;

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // Without a layout engine there is nothing to measure.
      if (typeof ResizeObserver === 'undefined') return;
      const observer = new ResizeObserver(() => this.measure());
      observer.observe(this.viewport().nativeElement);
      observer.observe(this.digit().nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });

    // Other rows are read from their top; the same rows, fetched again with other columns, stay where they are.
    const listing = computed(() =>
      this.rows()
        .map((row) => row._row_number)
        .join(),
    );
    effect(() => {
      listing();
      this.viewport().nativeElement.scrollTop = 0;
      this.scrollTop.set(0);
      this.placedCursor.update((cursor) => ({ ...cursor, row: Math.min(cursor.row, 0) }));
    });

    // Under the lowest row on screen, the actions bar would open out of sight.
    afterRenderEffect(() => {
      this.expandedRowId();
      untracked(() => this.revealLine(this.lines().findIndex((line) => line.isActionsBar)));
    });
  }

  scrollToColumn(key: string): void {
    const span = this.spanOfColumn(key);
    if (!span) return;
    const left = (span.start + span.end - this.roomToScroll()) / 2;
    this.viewport().nativeElement.scrollTo({ left, behavior: 'smooth' });
  }

  /** Takes the keyboard back from anything inside the grid, before that leaves the page. */
  keepFocus(): void {
    const viewport = this.viewport().nativeElement;
    if (viewport.matches(':focus-within')) viewport.focus({ preventScroll: true });
  }

  /** A checkbox or button that kept the keyboard would lose it on being scrolled out or hidden. */
  protected onFocusIn(event: FocusEvent): void {
    if (!isInActionsBar(event)) this.keepFocus();
  }

  protected readScroll(): void {
    const { scrollTop, scrollLeft } = this.viewport().nativeElement;
    this.scrollTop.set(scrollTop);
    this.scrollLeft.set(scrollLeft);
  }

  protected requestSort(column: TableColumn): void {
    if (column.sortable) this.sortRequested.emit(column.key);
  }

  protected toggleRowSelection(id: RowId): void {
    this.selectedRowIds.update((ids) => ids.symmetricDifference(new Set([id])));
  }

  protected toggleAllSelection(): void {
    const page = new Set(this.shownRows().map((row) => row._row_number));
    this.selectedRowIds.update((ids) => (this.isAllSelected() ? ids.difference(page) : ids.union(page)));
  }

  protected startColumnResize(column: TableColumn, press: PointerEvent): void {
    const start = this.widthOf(column);
    let resized = { key: column.key, width: start };
    followDrag(
      press,
      (dx) => this.dragged.set((resized = { ...resized, width: Math.max(MIN_COLUMN_WIDTH, Math.round(start + dx)) })),
      () => {
        this.columnResized.emit(resized);
        this.dragged.set(null);
      },
    );
  }

  /** The keys go on from where the pointer last pressed; without a row, that is the header. */
  protected placeCursor(event: MouseEvent, row?: TableRow): void {
    const column = this.columnAt(event) ?? this.cursorColumn();
    this.placedCursor.set({
      row: row ? this.shownRows().indexOf(row) : HEADER_ROW,
      column: column ? this.columns().indexOf(column) : 0,
    });
  }

  protected onRowContextMenu(row: TableRow, event: MouseEvent): void {
    const column = this.columnAt(event);
    if (!column) return;
    event.preventDefault();
    this.cellMenuRequested.emit({ row, column, at: { x: event.clientX, y: event.clientY } });
  }

  protected onKey(event: KeyboardEvent): void {
    const column = this.cursorColumn();
    if (!column || isInActionsBar(event) || event.altKey || this.isLoading()) return;

    const row = this.cursorRow();
    const rowsPerScreen = Math.floor(this.size().height / ROW_HEIGHT) - 1;
    const moved = moveCursor(this.cursor(), event.key, event.ctrlKey || event.metaKey, {
      ...this.extent(),
      rowsPerScreen,
    });
    if (moved) {
      this.placedCursor.set(moved);
      this.revealCursor();
    } else if (event.key === 'Enter') {
      this.revealCursorRow();
      if (row) this.rowClicked.emit(row);
      else this.requestSort(column);
    } else if (event.key === ' ') {
      this.revealCursorRow();
      if (row) this.toggleRowSelection(row._row_number);
      else this.toggleAllSelection();
    } else if (event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey)) {
      this.revealCursor();
      const viewport = this.viewport().nativeElement;
      const at = belowElement(viewport.querySelector(`#${this.cursorId}`) ?? viewport);
      if (row) this.cellMenuRequested.emit({ row, column, at });
      else this.headerMenuRequested.emit({ column, at });
    } else return;
    event.preventDefault();
  }

  private columnAt({ target }: MouseEvent): TableColumn | undefined {
    const key = target instanceof Element ? target.closest('[data-column]')?.getAttribute('data-column') : undefined;
    return this.columns().find((column) => column.key === key);
  }

  private revealCursor(): void {
    const viewport = this.viewport().nativeElement;
    const across = this.spanOfColumn(this.cursorColumn()?.key);
    if (across) viewport.scrollLeft = scrollToShow(across, viewport.scrollLeft, this.roomToScroll());
    this.revealCursorRow();
  }

  private revealCursorRow(): void {
    this.revealLine(this.lines().findIndex((line) => line.row === this.cursorRow()));
  }

  private revealLine(index: number): void {
    if (index === -1) return;
    const viewport = this.viewport().nativeElement;
    const down = { start: index * ROW_HEIGHT, end: (index + 1) * ROW_HEIGHT };
    viewport.scrollTop = scrollToShow(down, viewport.scrollTop, this.size().height - ROW_HEIGHT);
  }

  /** Nothing for a pinned or hidden column: no scrolling shows more of it. */
  private spanOfColumn(key: string | undefined) {
    const index = this.scrolling().findIndex((column) => column.key === key);
    const [start, end] = [this.edges()[index], this.edges()[index + 1]];
    return start === undefined || end === undefined ? undefined : { start, end };
  }

  private widthOf(column: TableColumn): number {
    const dragged = this.dragged();
    return dragged?.key === column.key ? dragged.width : this.storedWidthOf(column);
  }

  private storedWidthOf({ width, widthUnit }: TableColumn): number {
    return Math.round(widthUnit === 'CH' ? width * this.digitWidth() : width);
  }

  private measure(): void {
    const { clientWidth: width, clientHeight: height } = this.viewport().nativeElement;
    // A hidden grid measures nothing, and keeps what it knew for when it is shown again.
    if (width === 0) return;
    this.size.set({ width, height });
    this.digitWidth.set(this.digit().nativeElement.getBoundingClientRect().width);
    this.readScroll();
  }
}
