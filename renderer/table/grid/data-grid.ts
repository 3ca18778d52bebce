/*
 * Draws a scrollable table of which only the lines and columns near the view are on the page, and
 * lets it be worked by pointer or keys. The viewport element's scroll position and size are copied
 * into signals, and from these the drawn lines and columns are derived. One cursor, kept as a row
 * and column index, serves both pointer and keys. Sorting, menus, row clicks and new widths are
 * only emitted for the host to act on; the row selection is a two-way model that the grid replaces
 * itself.
 */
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
import type { OrderByColumn } from '#shared/query-model';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { RowId, TableRow } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';
import { belowElement, type Point } from '../menus/point-popup';
import { type CellHint, cellHint } from './cell-hint';
import { type ColumnWidth, ColumnWindow } from './column-window';
import { type GridCursor, HEADER_ROW, keepInside, moveCursor } from './grid-cursor';
import { CONTROL_WIDTH, cssWidth, ROW_HEIGHT, rowsInView, sameSpan, scrollToShow } from './grid-geometry';
import { GridHeaderCell } from './grid-header-cell';
import { GridRow } from './grid-row';

export interface ColumnAt {
  column: TableColumn;
  at: Point;
}

export interface CellAt extends ColumnAt {
  row: TableRow;
}

/**
 * How long a sideways scroll must pause before the rows off screen catch up.
 */
const SCROLL_REST_MS = 120;
/** Of a column, by Shift and an arrow on its heading. */
const WIDTH_STEP = 16;

/**
 * Shared by all grids on the page, so that each gets a cursor id of its own.
 */
let gridCount = 0;

/**
 * The bar's buttons keep their own focus and keys, so both onFocusIn and onKey step aside for
 * them.
 */
const isInActionsBar = ({ target }: Event) => target instanceof Element && target.closest('[role=toolbar]') !== null;

/** The header and the rows. Only the pinned columns and what is in view, down and across, are on the page. */
@Component({
  selector: 'app-data-grid',
  imports: [GridHeaderCell, GridRow, NgTemplateOutlet, ScreenState],
  templateUrl: './data-grid.component.html',
  styleUrl: './data-grid.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'relative isolate block overflow-hidden text-sm' },
})
export class DataGrid {
  readonly rows = input.required<readonly TableRow[]>();
  /** The visible ones. */
  readonly columns = input.required<readonly TableColumn[]>();
  /** Of the first row, among all that match. */
  readonly offset = input(0);
  /** Of all that match, where it is known. */
  readonly totalRows = input<number | null>(null);
  readonly firstSort = input<OrderByColumn>();
  readonly isLoading = input(false);
  readonly fetchError = input<string | null>();
  /** Set while only this many rows from the beginning of the file are searched. */
  readonly firstRows = input<number>();
  /** Why there are no rows, where that is no filter's doing. */
  readonly emptyReason = input<string>();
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
  readonly columnResized = output<ColumnWidth>();
  readonly retried = output();

  private readonly viewport = viewChild.required<ElementRef<HTMLElement>>('viewport');
  private readonly digit = viewChild.required<ElementRef<HTMLElement>>('digit');
  private readonly scrollTop = signal(0);
  private readonly scrollLeft = signal(0);
  /**
   * Follows scrollLeft late, after a pause or as soon as the scroll turns vertical. See
   * readScroll.
   */
  private readonly restingLeft = signal(0);
  private restTimer?: ReturnType<typeof setTimeout>;
  /**
   * A stand-by width in pixels until the digit element has been measured.
   */
  private readonly digitWidth = signal(8);
  protected readonly size = signal({ width: 1280, height: 720 });
  protected readonly rowHeight = ROW_HEIGHT;
  protected readonly cssWidth = cssWidth;

  /**
   * The Set names a sample once, however many columns hold its calls, in the order of the columns.
   * Columns without a sample add nothing.
   */
  protected readonly samples = computed(() => [
    ...new Set(this.columns().flatMap(({ configEntry }) => configEntry?.call?.sample ?? [])),
  ]);
  /**
   * After a failed fetch there are no rows for the cursor, the selection or the lines, even if the
   * host still passes the old ones.
   */
  protected readonly shownRows = computed(() => (this.fetchError() ? [] : this.rows()));
  protected readonly lines = computed(() =>
    this.shownRows().flatMap((row, place) => {
      const line = { id: row._row_number, row, place, isActionsBar: false };
      return line.id === this.expandedRowId()
        ? [line, { ...line, id: `__actions_bar__:${line.id}`, isActionsBar: true }]
        : line;
    }),
  );
  /**
   * As long as a scroll leaves the span the same, sameSpan keeps the drawn lines from being worked
   * out again.
   */
  protected readonly rowSpan = computed(() => rowsInView(this.lines().length, this.scrollTop(), this.size().height), {
    equal: sameSpan,
  });
  protected readonly drawnLines = computed(() => this.lines().slice(this.rowSpan().start, this.rowSpan().end));
  /**
   * The length is checked first because `every` is true of an empty list.
   */
  protected readonly isAllSelected = computed(
    () => this.shownRows().length > 0 && this.shownRows().every((row) => this.selectedRowIds().has(row._row_number)),
  );

  protected readonly controlCount = computed(() => (this.actionsEnabled() ? 2 : 1));
  /**
   * The columns and digitWidth signals are handed over as they are, so they must be declared
   * above; the other two are read only when called.
   */
  protected readonly across = new ColumnWindow({
    columns: this.columns,
    width: () => this.size().width,
    controlsWidth: () => CONTROL_WIDTH * this.controlCount(),
    digitWidth: this.digitWidth,
  });
  protected readonly drawn = this.across.drawnAt(this.scrollLeft);
  /** Half the rows are a buffer that nobody sees. They sit out a sideways scroll, and catch up when it ends or turns. */
  protected readonly drawnOffScreen = this.across.drawnAt(this.restingLeft);

  private readonly placedCursor = signal<GridCursor>({ row: HEADER_ROW, column: 0 });
  private readonly extent = computed(() => ({ rows: this.shownRows().length, columns: this.columns().length }));
  /**
   * The placed cursor can lie outside after rows or columns have gone. It is fitted on reading and
   * not overwritten, so it is back in its place when they return.
   */
  private readonly cursor = computed(() => keepInside(this.placedCursor(), this.extent()));
  /**
   * Undefined while the cursor is on the header, which onKey takes as the sign for it.
   */
  protected readonly cursorRow = computed(() => this.shownRows()[this.cursor().row]);
  protected readonly cursorColumn = computed(() => this.columns()[this.cursor().column]);
  protected readonly cursorId = `grid-cursor-${++gridCount}`;

  protected readonly isReadByKeys = signal(false);
  /** What a pointer would learn by resting on the cursor's cell. */
  protected readonly hint = signal<CellHint | undefined>(undefined);

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // Without a layout engine there is nothing to measure.
      if (typeof ResizeObserver === 'undefined') return;
      const observer = new ResizeObserver(() => this.measure());
      observer.observe(this.viewport().nativeElement);
      // The digit is watched too, because a change of font alters column widths without resizing
      // the viewport.
      observer.observe(this.digit().nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });

    // Other rows are read from their top; the same rows, fetched again with other columns, stay where they are.
    const listing = computed(() =>
      this.rows()
        .map((row) => row._row_number)
        .join(),
    );
    // The listing is a string, so fetching the same row numbers again gives an equal value and
    // doesn't run this.
    effect(() => {
      listing();
      this.viewport().nativeElement.scrollTop = 0;
      this.scrollTop.set(0);
      // A cursor on row 7 goes to row 0, while one on the header stays there.
      this.placedCursor.update((cursor) => ({ ...cursor, row: Math.min(cursor.row, 0) }));
    });

    // The first three reads are there to run this again when the cursor moves or the grid scrolls.
    // It has to follow the render, since it measures the cell on the page.
    afterRenderEffect(() => {
      this.cursor();
      this.scrollTop();
      this.scrollLeft();
      const viewport = this.viewport().nativeElement;
      const cell = this.isReadByKeys() ? viewport.querySelector(`#${this.cursorId}`) : null;
      this.hint.set(cell ? cellHint(cell, viewport) : undefined);
    });

    // Under the lowest row on screen, the actions bar would open out of sight.
    afterRenderEffect(() => {
      this.expandedRowId();
      // Untracked, so that only expanding a row scrolls to its bar. Tracked, any change of the
      // lines would pull the view back there.
      untracked(() => this.revealLine(this.lines().findIndex((line) => line.isActionsBar)));
    });
  }

  /**
   * Brings the column to the middle of the room beside the pinned ones. A column from 600 to 700
   * in a room of 400 gives a left of 450, which puts its middle, 650, at 200.
   */
  scrollToColumn(key: string): void {
    const span = this.across.spanOf(key);
    if (!span) return;
    const left = (span.start + span.end - this.across.roomToScroll()) / 2;
    this.viewport().nativeElement.scrollTo({ left, behavior: 'smooth' });
  }

  focus(): void {
    this.viewport().nativeElement.focus({ preventScroll: true });
  }

  /** Takes the keyboard back from anything inside the grid, before that leaves the page. */
  keepFocus(): void {
    if (this.viewport().nativeElement.matches(':focus-within')) this.focus();
  }

  /** A checkbox or button that kept the keyboard would lose it on being scrolled out or hidden. */
  protected onFocusIn(event: FocusEvent): void {
    if (isInActionsBar(event)) return;
    this.keepFocus();
    // The wheel may have taken the cursor's cell off the page, and a reader would be told of nothing.
    if (event.target === event.currentTarget && this.viewport().nativeElement.matches(':focus-visible')) {
      this.revealCursor();
      this.isReadByKeys.set(true);
    }
  }

  protected readScroll(): void {
    const { scrollTop, scrollLeft } = this.viewport().nativeElement;
    clearTimeout(this.restTimer);
    // Must compare before scrollTop is set below. A vertical move brings the hidden rows into
    // view, so they need the present columns at once; a purely sideways one restarts the wait.
    if (scrollTop !== this.scrollTop()) this.restingLeft.set(scrollLeft);
    else this.restTimer = setTimeout(() => this.restingLeft.set(scrollLeft), SCROLL_REST_MS);
    this.scrollTop.set(scrollTop);
    this.scrollLeft.set(scrollLeft);
  }

  protected isOnScreen(line: number): boolean {
    const top = line * ROW_HEIGHT - this.scrollTop();
    return top > -ROW_HEIGHT && top < this.size().height - ROW_HEIGHT;
  }

  protected requestSort(column: TableColumn): void {
    if (column.sortable) this.sortRequested.emit(column.key);
  }

  protected toggleRowSelection(id: RowId): void {
    // Takes the id out if it is there and puts it in if not. The result is a new Set, without
    // which the model would see no change.
    this.selectedRowIds.update((ids) => ids.symmetricDifference(new Set([id])));
  }

  /**
   * Touches only the ids of the rows shown, so a selection made on other pages survives. A partly
   * selected page is first completed, and cleared by the next call.
   */
  protected toggleAllSelection(): void {
    const page = new Set(this.shownRows().map((row) => row._row_number));
    this.selectedRowIds.update((ids) => (this.isAllSelected() ? ids.difference(page) : ids.union(page)));
  }

  protected startColumnResize(column: TableColumn, press: PointerEvent): void {
    this.across.dragEdge(column, press, (resized) => this.columnResized.emit(resized));
  }

  /** The keys go on from where the pointer last pressed; without a row, that is the header. */
  protected placeCursor(event: MouseEvent, row?: TableRow): void {
    // A press outside the data columns, such as on a checkbox, moves the row and keeps the column.
    const column = this.columnAt(event) ?? this.cursorColumn();
    this.placedCursor.set({
      row: row ? this.shownRows().indexOf(row) : HEADER_ROW,
      column: column ? this.columns().indexOf(column) : 0,
    });
  }

  protected onRowContextMenu(row: TableRow, event: MouseEvent): void {
    const column = this.columnAt(event);
    // Away from a column the browser's own menu is left to open.
    if (!column) return;
    event.preventDefault();
    this.cellMenuRequested.emit({ row, column, at: { x: event.clientX, y: event.clientY } });
  }

  /**
   * Handled keys end at preventDefault, or the browser would scroll the viewport as well. Keys
   * that mean nothing here return before it and keep their usual effect.
   */
  protected onKey(event: KeyboardEvent): void {
    const column = this.cursorColumn();
    if (!column || isInActionsBar(event) || event.altKey || this.isLoading()) return;

    const row = this.cursorRow();
    // Only on the header does Shift with a left or right arrow change a width, by 16 pixels a
    // press. Any other key gives undefined and goes on below.
    const edge = !row && event.shiftKey ? { ArrowLeft: -WIDTH_STEP, ArrowRight: WIDTH_STEP }[event.key] : undefined;
    if (edge) {
      event.preventDefault();
      return this.columnResized.emit(this.across.widened(column, edge));
    }
    // One row less than fits the height: a view ten rows high gives nine.
    const rowsPerScreen = Math.floor(this.size().height / ROW_HEIGHT) - 1;
    const moved = moveCursor(this.cursor(), event.key, event.ctrlKey || event.metaKey, {
      ...this.extent(),
      rowsPerScreen,
    });
    if (moved) {
      // The cursor must be placed before it is revealed, as revealCursor reads its new row and
      // column.
      this.placedCursor.set(moved);
      this.revealCursor();
      this.isReadByKeys.set(true);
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
      // Falls back to the viewport where the cursor's cell is not on the page.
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
    // A pinned column has no span, so only the vertical scroll remains to be done.
    const span = this.across.spanOf(this.cursorColumn()?.key);
    if (span) viewport.scrollLeft = scrollToShow(span, viewport.scrollLeft, this.across.roomToScroll());
    this.revealCursorRow();
  }

  private revealCursorRow(): void {
    // Finds the row's own line and not its actions bar, which comes after it. On the header
    // nothing is found, and revealLine ignores the -1.
    this.revealLine(this.lines().findIndex((line) => line.row === this.cursorRow()));
  }

  private revealLine(index: number): void {
    if (index === -1) return;
    const viewport = this.viewport().nativeElement;
    const down = { start: index * ROW_HEIGHT, end: (index + 1) * ROW_HEIGHT };
    // Only the element is scrolled here; the signals learn of it through readScroll.
    viewport.scrollTop = scrollToShow(down, viewport.scrollTop, this.size().height - ROW_HEIGHT);
  }

  private measure(): void {
    const { clientWidth: width, clientHeight: height } = this.viewport().nativeElement;
    // A hidden grid measures nothing, and keeps what it knew for when it is shown again.
    if (width === 0) return;
    this.size.set({ width, height });
    this.digitWidth.set(this.digit().nativeElement.getBoundingClientRect().width);
    // A new size can shift the scroll position, so it is read again.
    this.readScroll();
  }
}
