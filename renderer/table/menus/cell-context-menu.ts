/*
 * Shows the menu for one table cell: copying the value or the row, filtering by the value, and
 * sorting by the column. The two copy actions are carried out here, while filters and sorts are
 * only emitted for the parent to apply. Each entry does its work first and then calls the hide
 * function it was given, so the menu closes without waiting for the clipboard.
 */
import { CdkMenu, CdkMenuItem } from '@angular/cdk/menu';
import { Component, computed, ErrorHandler, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideChevronUp, lucideCopy, lucideRows3 } from '@ng-icons/lucide';
import type { Condition, OrderByColumn } from '#shared/query-model';
import type { CellValue } from '#shared/table-database';
import { explainedFailure } from '../../frame/api/failure-text';
import { type RowValues, valueText } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';
import { copyTable } from '../rows/clipboard-table';
import { cellFilters } from './cell-filters';

@Component({
  selector: 'app-cell-context-menu',
  imports: [CdkMenu, CdkMenuItem, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideChevronUp, lucideCopy, lucideRows3 })],
  host: { class: 'block' },
  template: `
    <div cdkMenu cdkFocusInitial class="popup w-64 outline-none" [attr.aria-label]="col().name">
      <div class="flex items-center gap-2 px-2 py-1">
        <span class="tag block max-w-32 shrink-0 truncate text-muted">{{ col().name }}</span>
        <span class="truncate font-medium">{{ text() }}</span>
      </div>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="copyToClipboard(); hide()()">
        <ng-icon name="lucideCopy" /> Copy value to clipboard
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="copyRowToClipboard(); hide()()">
        <ng-icon name="lucideRows3" /> Copy row to clipboard
      </button>

      <hr class="my-1" />
      <div class="eyebrow px-2 py-0.5">Filter</div>
      @for (filter of filters(); track filter.symbol) {
        <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="filterApplied.emit(filter.condition); hide()()">
          <span aria-hidden="true" class="w-[1em] shrink-0 text-center text-muted">{{ filter.symbol }}</span>
          <span class="truncate">{{ filter.label }}</span>
        </button>
      }
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="filterOtherRequested.emit(col()); hide()()">
        <span class="w-[1em]"></span> Filter other...
      </button>

      <hr class="my-1" />
      <div class="eyebrow px-2 py-0.5">Sort</div>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="applySort(true); hide()()">
        <ng-icon name="lucideChevronUp" /> Sort ASC
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="applySort(false); hide()()">
        <ng-icon name="lucideChevronDown" /> Sort DESC
      </button>
    </div>
  `,
})
export class CellContextMenu {
  /**
   * Copying ends after the menu has closed, so a failure cannot be shown in it and goes to the
   * application's error handler instead.
   */
  private readonly errorHandler = inject(ErrorHandler);

  readonly col = input.required<TableColumn>();
  /**
   * May be missing; the filters offered then leave out those that need a value to compare with.
   */
  readonly value = input<CellValue>();
  /**
   * Looked up by column key when the row is copied.
   */
  readonly row = input<RowValues>({});
  /** What "Copy row" copies. */
  readonly columns = input<readonly TableColumn[]>([]);
  /**
   * The input holds a function, hence the double call in the template: hide() reads the input and
   * the second pair of brackets runs what it holds.
   */
  readonly hide = input.required<() => void>();

  readonly filterApplied = output<Condition>();
  readonly sortApplied = output<OrderByColumn>();
  /**
   * Emits the column without a condition, as the user has yet to choose one.
   */
  readonly filterOtherRequested = output<TableColumn>();

  /**
   * The same text is shown at the top of the menu and copied, so the clipboard gets exactly what
   * valueText makes of the value, not the grid's rounded number.
   */
  protected readonly text = computed(() => valueText(this.value()));
  /**
   * The template tracks these by symbol, so no two filters of a cell may share one.
   */
  protected readonly filters = computed(() => cellFilters(this.col(), this.value()));

  protected copyToClipboard(): void {
    // The promise is not awaited. Its rejection is caught here, or it would surface as an
    // unhandled one without the explaining message.
    navigator.clipboard
      .writeText(this.text())
      .catch((error: unknown) =>
        this.errorHandler.handleError(explainedFailure('Failed to copy to clipboard.', error)),
      );
  }

  /**
   * Copies a table of a heading line and a single row. Names and texts are both mapped from the
   * same columns input, so each text stays under its own heading; with columns left at its
   * default, both lists are empty.
   */
  protected copyRowToClipboard(): void {
    const names = this.columns().map(({ name }) => name);
    const texts = this.columns().map(({ key }) => valueText(this.row()[key]));
    copyTable(names, [texts]).catch((error: unknown) =>
      this.errorHandler.handleError(explainedFailure('Failed to copy row to clipboard.', error)),
    );
  }

  /**
   * Sorts by the column's key, not its displayed name. Missing values are asked to go last in both
   * directions, so that sorting down does not fill the top with empty cells.
   */
  protected applySort(ascending: boolean): void {
    this.sortApplied.emit({ name: this.col().key, ascending, nullsLast: true });
  }
}
