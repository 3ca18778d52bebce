/*
 * Shows generated rows in a table with filtering, sorting, resizable columns, row selection and a
 * block of cells that can be copied. Rows and columns on show are computed from the data, the
 * filter, the sort and the column settings. Cells are remembered as row and column positions
 * within that view, not as records, and are checked against its current size whenever they are
 * read. Mouse and keyboard handlers only move these positions; highlighting and copying follow
 * from them.
 */
import { Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideChevronUp, lucideChevronsUpDown, lucideColumns3 } from '@ng-icons/lucide';
import { CopyService } from '../../../frame/browser/copy-service';
import { ClickOutsideDirective } from '../../../frame/directives/click-outside';
import { ColumnResizeDirective } from '../../../frame/directives/column-resize';
import { BriefNotice, briefNotices } from '../../parts/brief-notice';
import {
  blockCells,
  type CellPosition,
  type DataframeColumn,
  type DataframeSort,
  generateRows,
  isInBlock,
  nextSort,
  shownRows,
  withinShown,
} from './dataframe';

const COLUMNS: readonly DataframeColumn[] = [
  { key: 'job_id', label: 'Job ID', type: 'number', width: 100, visible: true },
  { key: 'commit_sha', label: 'Commit', type: 'code', width: 120, visible: true },
  { key: 'status', label: 'Status', type: 'status', width: 120, visible: true },
  { key: 'stage', label: 'Stage', type: 'string', width: 140, visible: true },
  { key: 'branch', label: 'Branch', type: 'code', width: 160, visible: true },
  { key: 'author', label: 'Author', type: 'string', width: 180, visible: true },
  { key: 'duration', label: 'Duration (s)', type: 'number', width: 120, visible: true },
  { key: 'artifacts_mb', label: 'Artifacts (MB)', type: 'number', width: 140, visible: true },
];

/**
 * Any other key yields undefined, which is how onKeyDown tells that a key is not its concern.
 */
const ARROWS: Partial<Record<string, [down: number, right: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
};

const STATUS_COLORS = { success: 'text-success', failed: 'text-error', running: 'text-warning' };

/** A table that is used like a spreadsheet. */
@Component({
  selector: 'app-dataframe-mockup',
  imports: [BriefNotice, ClickOutsideDirective, ColumnResizeDirective, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideChevronsUpDown, lucideChevronUp, lucideColumns3 })],
  host: {
    class: 'block p-4',
    '(window:mouseup)': 'isSelecting = false',
    '(window:keydown)': 'onKeyDown($event)',
  },
  templateUrl: './dataframe-mockup.component.html',
})
export class DataframeMockupComponent {
  private readonly clipboard = inject(CopyService);
  protected readonly notices = briefNotices('any notice');

  protected readonly statusColors = STATUS_COLORS;
  protected readonly unlimited = Infinity;
  /**
   * One shared empty set, used wherever the selection is cleared. It is read-only by type, and
   * changes to the selection build a new set.
   */
  protected readonly none: ReadonlySet<number> = new Set();

  protected readonly data = generateRows();
  protected readonly columns = signal(COLUMNS);
  protected readonly showRowNumbers = signal(true);
  protected readonly filterQuery = signal('');
  protected readonly sort = signal<DataframeSort | undefined>(undefined);
  protected readonly openMenu = signal<'columns' | 'actions' | undefined>(undefined);

  protected readonly visibleColumns = computed(() => this.columns().filter(({ visible }) => visible));
  /**
   * The extra width is for the leading columns, 48 of it for the row numbers. With all columns at
   * their first widths that makes 1080 + 88 = 1168, or 1120 without the numbers.
   */
  protected readonly tableWidth = computed(() =>
    this.visibleColumns().reduce((sum, { width }) => sum + width, this.showRowNumbers() ? 88 : 40),
  );
  /**
   * Resizing a column also runs this again, because every column change makes a new list of
   * visible columns.
   */
  protected readonly processedData = computed(() =>
    shownRows(this.data, this.visibleColumns(), this.filterQuery(), this.sort()),
  );

  protected readonly selectedIds = signal(this.none);
  protected readonly isAllSelected = computed(() => this.selectedIds().size === this.data.length);

  private readonly body = viewChild.required<ElementRef<HTMLTableSectionElement>>('body');
  /** The checkbox and the row's number are no cells. */
  private readonly leadingColumns = computed(() => (this.showRowNumbers() ? 2 : 1));
  /**
   * These three positions are kept as they were set. After a sort they mark the same place in the
   * table, which may then hold other rows.
   */
  private readonly activePosition = signal<CellPosition | undefined>(undefined);
  private readonly selectionStart = signal<CellPosition | undefined>(undefined);
  private readonly selectionEnd = signal<CellPosition | undefined>(undefined);
  /**
   * A plain field, as only the mouse handlers need it. The window's mouseup clears it, so a drag
   * released outside the table ends too.
   */
  protected isSelecting = false;
  protected readonly activeCell = computed(() => this.shown(this.activePosition()));
  /**
   * Exists only while both ends can be shown. "from" is where the selection began and not always
   * the upper left corner: a drag upwards puts "to" above it.
   */
  protected readonly block = computed(() => {
    const [from, to] = [this.shown(this.selectionStart()), this.shown(this.selectionEnd())];
    return from && to && { from, to };
  });

  protected updateFilter(text: string): void {
    this.filterQuery.set(text);
    // Chosen rows could be hidden by the new filter, and an action would still include them, so
    // the choice starts over.
    this.selectedIds.set(this.none);
  }

  protected toggleSort({ key }: DataframeColumn): void {
    this.sort.update((sort) => nextSort(sort, key));
  }

  protected change({ key }: DataframeColumn, changes: Partial<DataframeColumn>): void {
    this.columns.update((columns) => columns.map((one) => (one.key === key ? { ...one, ...changes } : one)));
  }

  protected toggleMenu(menu: 'columns' | 'actions'): void {
    this.openMenu.update((open) => (open === menu ? undefined : menu));
  }

  protected closeMenu(menu: 'columns' | 'actions'): void {
    // A menu can close only itself, so a late request from one leaves the other open.
    if (this.openMenu() === menu) this.openMenu.set(undefined);
  }

  protected toggleRow(id: number): void {
    // The symmetric difference removes an id that is present and adds one that is not: 3 turns {1,
    // 3} into {1}, and {1} into {3, 1}.
    this.selectedIds.update((ids) => new Set([id]).symmetricDifference(ids));
  }

  protected toggleAllRows(): void {
    this.selectedIds.set(new Set(this.isAllSelected() ? [] : this.processedData().map(({ _id }) => _id)));
  }

  /** Nothing is exported, copied or removed. */
  protected executeAction(name: 'Export CSV' | 'Copy JSON' | 'Delete'): void {
    // Copied before the selection may be cleared below, so the log and the notice keep the right
    // rows and count.
    const ids = [...this.selectedIds()];
    console.log(`Executing [${name}] on ${ids.length} rows`, ids);
    this.notices.show(`Successfully executed "${name}" on ${ids.length} row(s).`, 3500);
    this.openMenu.set(undefined);
    if (name === 'Delete') this.selectedIds.set(this.none);
  }

  protected cellLook(row: number, col: number): string {
    const active = this.activeCell();
    // Tested before the block, since the active cell can lie inside it and must still stand out.
    if (active?.row === row && active.col === col) return 'relative z-1 bg-selected inset-ring-2 inset-ring-primary';
    const block = this.block();
    return block && isInBlock({ row, col }, block) ? 'bg-primary/15' : '';
  }

  protected onCellPress(event: MouseEvent): void {
    const cell = this.cellAt(event);
    // Only the main button selects, so opening a context menu leaves the block as it is.
    if (event.button !== 0 || !cell) return;
    this.isSelecting = true;
    // With Shift the start stays and only the end moves, which stretches the block. Without an
    // active cell there is nothing to stretch from, and a new selection begins.
    if (event.shiftKey && this.activeCell()) this.selectionEnd.set(cell);
    else this.select(cell);
  }

  protected onCellEnter(event: MouseEvent): void {
    const cell = this.isSelecting && this.cellAt(event);
    if (cell) this.selectionEnd.set(cell);
  }

  /** Of the whole window: once a cell is active, the arrows are its own. */
  protected onKeyDown(event: KeyboardEvent): void {
    // Without a block the shortcut is left to the browser, so ordinary text can still be copied.
    // Lower case also covers the "C" that Caps Lock produces.
    if ((event.ctrlKey || event.metaKey) && event.key.toLowerCase() === 'c' && this.block()) {
      event.preventDefault();
      void this.copySelection();
      return;
    }
    const [active, arrow] = [this.activeCell(), ARROWS[event.key]];
    if (!active || !arrow) return;
    event.preventDefault();
    const next = this.shown({ row: active.row + arrow[0], col: active.col + arrow[1] });
    // Without Shift all three positions move together and the block shrinks to one cell. With
    // Shift the start stays put while the two lines below move the active cell and the end.
    if (!event.shiftKey) this.select(next);
    this.activePosition.set(next);
    this.selectionEnd.set(next);
    if (next) this.cellElement(next)?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }

  private async copySelection(): Promise<void> {
    const block = this.block();
    if (!block) return;
    // Uses the same rows and columns that the positions count in, so what is copied matches what
    // is highlighted.
    const cells = blockCells(this.processedData(), this.visibleColumns(), block);
    // Tabs between cells and line breaks between rows are what spreadsheets split on when pasting.
    const text = cells.map((row) => row.join('\t')).join('\n');
    if (await this.clipboard.copyToClipboard(text)) {
      this.notices.show(`Copied ${cells.flat().length} cells to clipboard`);
    }
  }

  private select(cell: CellPosition | undefined): void {
    // Start and end on the same cell make a block of one, so a single cell can be copied as well.
    for (const position of [this.activePosition, this.selectionStart, this.selectionEnd]) position.set(cell);
  }

  private shown(position: CellPosition | undefined): CellPosition | undefined {
    return withinShown(position, this.processedData().length, this.visibleColumns().length);
  }

  private cellElement({ row, col }: CellPosition): HTMLElement | undefined {
    // Positions count data cells only: with row numbers shown, column 0 is the third cell of its
    // row, at index 2.
    return this.body().nativeElement.rows[row]?.cells[col + this.leadingColumns()];
  }

  /** One listener for all cells. */
  private cellAt({ target }: MouseEvent): CellPosition | undefined {
    // The event may come from an element inside the cell, so the search goes upwards to the cell
    // itself.
    const cell = target instanceof Element ? target.closest('td') : null;
    const row = cell?.closest('tr');
    // The checkbox and the row number come out negative and are rejected below. With row numbers
    // shown, the first data cell gives 2 - 2 = 0 and the checkbox 0 - 2 = -2.
    const col = (cell?.cellIndex ?? 0) - this.leadingColumns();
    // The index is counted within the table section, so header rows do not shift it against the
    // rows of the data.
    return row && col >= 0 ? { row: row.sectionRowIndex, col } : undefined;
  }
}
