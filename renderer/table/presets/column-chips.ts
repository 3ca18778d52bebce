/*
 * Shows the columns of a view preset as draggable chips and writes each edit back through the
 * two-way `columns` model. Dragging and the two arrow buttons all end in `move`, while the
 * visibility and pin toggles end in `replace`. Both hand the model a new value, from which the
 * counts and the pins that may be toggled are derived again.
 */
import { CdkDrag, CdkDragHandle, CdkDropList } from '@angular/cdk/drag-drop';
import { Component, computed, model } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowLeftToLine, lucideArrowRightToLine, lucideGripVertical, lucidePin } from '@ng-icons/lucide';
import type { ViewPresetColumn } from '#shared/view-preset';
import { reorderColumn } from '../columns/column-layout';
import { ColumnToggles } from '../columns/column-toggles';
import { columnsWithFreePin } from '../columns/pinned-run';

/** Edits the columns of a view preset: their order, pins and visibility. */
@Component({
  selector: 'app-column-chips',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, ColumnToggles, NgIcon],
  viewProviders: [provideIcons({ lucideArrowLeftToLine, lucideArrowRightToLine, lucideGripVertical, lucidePin })],
  host: { class: 'block' },
  template: `
    <p class="mb-2 text-xs text-muted">
      <b class="text-base-content">{{ visibleCount() }}</b> visible /
      <b class="text-base-content">{{ columns().length }}</b> total · drag to reorder ·
      <ng-icon name="lucidePin" class="align-middle" /> pin = leftmost columns only
    </p>
    <ul
      cdkDropList
      cdkDropListOrientation="mixed"
      class="panel grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-1 bg-base-200 p-2"
      (cdkDropListDropped)="move($event.previousIndex, $event.currentIndex)"
    >
      @for (column of columns(); track $index) {
        <li
          cdkDrag
          cdkDragPreviewContainer="parent"
          class="flex h-7 max-w-full items-center rounded-field border px-0.5 text-xs [&.cdk-drag-placeholder]:opacity-30 [&.cdk-drag-preview]:bg-selected!"
          [class]="column.sticky ? 'border-warning/50 bg-warning/10' : 'bg-base-100'"
          [class.opacity-50]="!column.visible"
        >
          <span cdkDragHandle class="flex h-full min-w-0 flex-1 cursor-grab items-center gap-0.5 pr-1">
            <ng-icon name="lucideGripVertical" class="text-muted!" />
            <span class="truncate font-medium" [title]="column.name">{{ column.name }}</span>
          </span>
          <button
            type="button"
            class="icon-button size-5"
            title="Move to first position"
            [disabled]="$first"
            (click)="move($index, 0)"
          >
            <ng-icon name="lucideArrowLeftToLine" />
          </button>
          <button
            type="button"
            class="icon-button size-5"
            title="Move to last position"
            [disabled]="$last"
            (click)="move($index, $count - 1)"
          >
            <ng-icon name="lucideArrowRightToLine" />
          </button>
          <app-column-toggles
            [column]="column"
            [canTogglePin]="freePins().includes(column)"
            (visibilityToggled)="replace($index, { ...column, visible: !column.visible })"
            (pinToggled)="replace($index, { ...column, sticky: !column.sticky })"
          />
        </li>
      }
    </ul>
  `,
})
export class ColumnChips {
  /**
   * The parent owns the list. It is updated by replacement, because a signal compares by identity
   * and would not announce a change made inside the same array.
   */
  readonly columns = model.required<ViewPresetColumn[]>();

  /**
   * For two columns of which one is hidden, the caption reads 1 visible / 2 total.
   */
  protected readonly visibleCount = computed(() => this.columns().filter(({ visible }) => visible).length);
  /**
   * The template looks a column up here with `includes`, which compares object identity, so the
   * result has to hold the very objects of `columns()` and not copies.
   */
  protected readonly freePins = computed(() => columnsWithFreePin(this.columns()));

  /**
   * Both indexes are zero-based positions in the current list. With five columns, the arrow to the
   * end on the second chip calls `move(1, 4)`, and the arrow to the start calls `move(1, 0)`.
   */
  protected move(fromIndex: number, toIndex: number): void {
    this.columns.update((columns) => reorderColumn(columns, fromIndex, toIndex));
  }

  /**
   * The index is the chip's position at the time of the click. `with` copies the array and swaps
   * one entry, leaving the others the same objects; it throws a RangeError for an index outside
   * the list.
   */
  protected replace(index: number, column: ViewPresetColumn): void {
    this.columns.update((columns) => columns.with(index, column));
  }
}
