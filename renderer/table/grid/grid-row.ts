/*
 * Draws one table row in two parts: a fixed part with the controls and the pinned cells, and a
 * scrolling part with just the columns the grid has chosen to draw. Both parts go through the same
 * cell template, which receives the number of columns before its first cell, so that the column
 * positions told to assistive technology stay right although some columns are not in the page. The
 * row keeps no state of its own: everything comes in by inputs, and clicks on the two controls go
 * out as events.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import type { TableRow } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';
import { cellsOf } from './cell-view';
import type { DrawnColumns } from './column-window';

/** One row. Its inputs change only when it does; the grid handles the clicks on all its data cells at once. */
@Component({
  selector: 'app-grid-row',
  imports: [Mark, NgTemplateOutlet],
  host: {
    role: 'row',
    class: 'grid-line',
    '[class.is-held]': 'inWorkspace()',
    '[class.is-highlighted]': 'highlighted()',
    '[attr.aria-selected]': 'selected()',
    '[attr.data-row]': 'row()._row_number',
  },
  template: `
    <div class="grid-fixed">
      <div
        role="gridcell"
        aria-colindex="1"
        class="grid-control"
        title="Select to apply actions on row"
        (click)="$event.stopPropagation(); selectionToggled.emit()"
      >
        <input type="checkbox" tabindex="-1" aria-label="Select row" [checked]="selected()" />
      </div>
      @if (actionsEnabled()) {
        <div
          #marker
          role="gridcell"
          aria-colindex="2"
          class="grid-control"
          title="Include in the workspace"
          (click)="$event.stopPropagation(); markerClicked.emit(marker)"
        >
          <span
            role="img"
            class="grid-bookmark"
            [attr.aria-label]="inWorkspace() ? 'In workspace' : 'Not in workspace'"
          ></span>
        </div>
      }
      <ng-container *ngTemplateOutlet="cellList; context: { $implicit: pinnedCells(), skipped: 0 }" />
    </div>
    <div class="grid-scrolling" [style.margin-left.px]="drawn().start">
      <ng-container
        *ngTemplateOutlet="cellList; context: { $implicit: drawnCells(), skipped: pinned().length + drawn().skipped }"
      />
    </div>

    <ng-template #cellList let-cells let-skipped="skipped">
      @for (cell of cells; track cell.column.key) {
        @let hasCursor = cell.column.key === cursorKey();
        <div
          role="gridcell"
          class="grid-cell"
          [class.has-more]="cell.more"
          [attr.aria-colindex]="(actionsEnabled() ? 3 : 2) + skipped + $index"
          [attr.aria-selected]="hasCursor ? selected() : null"
          [attr.aria-description]="hasCursor && inWorkspace() ? 'In workspace' : null"
          [attr.id]="hasCursor ? cursorId() : null"
          [attr.data-column]="cell.column.key"
          [attr.data-look]="cell.look"
          [style.width]="cell.width"
          [title]="cell.tooltip"
        >
          @if (cell.mark) {
            <app-mark [kind]="cell.mark" [value]="cell.tooltip" [text]="cell.text" [style.color]="cell.color" />
          } @else {
            <span [class.value-badge]="cell.look === 'badge'" [style.color]="cell.color">{{ cell.text }}</span>
          }
          @if (cell.more; as more) {
            <small
              role="img"
              class="grid-more"
              [attr.data-label]="more.label"
              [attr.aria-label]="more.tooltip"
              [title]="more.tooltip"
            ></small>
          }
        </div>
      }
    </ng-template>
  `,
})
export class GridRow {
  readonly row = input.required<TableRow>();
  /**
   * These columns are in the page at any scroll position, and their number is added to the
   * aria-colindex of each scrolling cell.
   */
  readonly pinned = input.required<readonly TableColumn[]>();
  /**
   * Its start is the left margin in pixels that stands in for the columns not drawn before it, and
   * its skipped is their number. With actions enabled, 2 pinned columns and 5 skipped, the first
   * drawn cell gets aria-colindex 3 + 2 + 5 + 0 = 10.
   */
  readonly drawn = input.required<DrawnColumns>();
  /**
   * Adds the workspace control as column 2, which moves the first data column from aria-colindex 2
   * to 3.
   */
  readonly actionsEnabled = input(false);
  readonly selected = input(false);
  readonly highlighted = input(false);
  readonly inWorkspace = input(false);
  /** The column of the keyboard's cursor, while that is in this row. */
  readonly cursorKey = input<string>();
  /**
   * Becomes the id of the cell under the cursor and of no other cell in the row, so an element
   * elsewhere can refer to that cell by id.
   */
  readonly cursorId = input<string>();

  /**
   * The click is stopped at the control before this is emitted, or the grid's handler for clicks
   * on cells would receive it as well.
   */
  readonly selectionToggled = output();
  /**
   * Carries the control's own element, which gives the listener something to position against.
   */
  readonly markerClicked = output<HTMLElement>();

  /**
   * Kept apart from the drawn cells: scrolling sideways changes only the drawn input, so the
   * pinned cells are not computed again.
   */
  protected readonly pinnedCells = computed(() => cellsOf(this.row(), this.pinned()));
  protected readonly drawnCells = computed(() => cellsOf(this.row(), this.drawn().columns));
}
