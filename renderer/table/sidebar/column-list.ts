/*
 * Lists the columns and turns buttons, keys and drags into requests to the parent. It never
 * changes the order itself: outputs carry a column key or a pair of indexes, and the list follows
 * when new columns come in. A drag lives in two signals, the row that is dragged and the row under
 * it, which are set on the way and cleared together at the end.
 */
import { afterNextRender, Component, computed, inject, Injector, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronDown,
  lucideChevronsDown,
  lucideChevronsUp,
  lucideChevronUp,
  lucideGripVertical,
  lucidePin,
} from '@ng-icons/lucide';
import type { TableColumn } from '../../query/columns/table-column';
import { ColumnToggles } from '../columns/column-toggles';
import { columnsWithFreePin } from '../columns/pinned-run';

/** Every column in table order. Only the row under the pointer or the keyboard has its buttons: there may be hundreds. */
@Component({
  selector: 'app-column-list',
  imports: [ColumnToggles, NgIcon],
  viewProviders: [
    provideIcons({
      lucideChevronDown,
      lucideChevronsDown,
      lucideChevronsUp,
      lucideChevronUp,
      lucideGripVertical,
      lucidePin,
    }),
  ],
  host: { class: 'block' },
  template: `
    <ul class="p-1" (pointerleave)="activeKey.set(null)">
      @for (column of columns(); track column.key; let index = $index, first = $first, last = $last) {
        <li
          draggable="true"
          tabindex="0"
          class="flex h-7 cursor-grab items-center gap-1 rounded-field border-t-2 border-t-transparent px-1 hover:bg-base-200"
          [class.bg-selected!]="index === draggedColumnIndex()"
          [class.border-t-primary!]="index === dragOverColumnIndex()"
          (pointerenter)="activeKey.set(column.key)"
          (focusin)="activeKey.set(column.key)"
          (dragstart)="onDragStart($event, index)"
          (dragover)="onDragOver($event, index)"
          (dragleave)="dragOverColumnIndex.set(null)"
          (drop)="onDrop($event, index)"
          (dragend)="endDrag()"
        >
          <ng-icon name="lucideGripVertical" class="text-muted!" />
          <span class="flex-1 truncate" [class.opacity-50]="!column.visible" [title]="column.name">{{
            column.name
          }}</span>
          @if (column.key === activeKey()) {
            <app-column-toggles
              [column]="column"
              [canTogglePin]="freePins().includes(column)"
              (visibilityToggled)="visibilityToggled.emit(column.key)"
              (pinToggled)="pinToggled.emit(column.key)"
            />
            <span class="-ml-1 flex" (click)="keepFocus($event)">
              @for (move of moves; track move.title) {
                <button
                  type="button"
                  class="icon-button size-5"
                  [title]="move.title"
                  [disabled]="move.upwards ? first : last"
                  (click)="move.output.emit(column.key)"
                >
                  <ng-icon [name]="move.icon" />
                </button>
              }
            </span>
          } @else if (column.sticky) {
            <ng-icon name="lucidePin" class="mr-1 text-warning!" />
          }
        </li>
      } @empty {
        <li class="p-4 text-center text-muted">No columns available</li>
      }
    </ul>
    <p class="border-t p-2 text-xs text-muted">
      💡 Drag to reorder • Use 👁 to toggle visibility • Use ↑↓ to move • Use ⇈⇊ to move to top/bottom
    </p>
  `,
})
export class ColumnList {
  private readonly injector = inject(Injector);

  readonly columns = input.required<readonly TableColumn[]>();

  readonly visibilityToggled = output<string>();
  readonly pinToggled = output<string>();
  readonly movedToTop = output<string>();
  readonly movedUp = output<string>();
  readonly movedDown = output<string>();
  readonly movedToBottom = output<string>();
  /**
   * Both are indexes in the columns input as it was at the drop; toIndex is the row that was
   * dropped on.
   */
  readonly reordered = output<{ fromIndex: number; toIndex: number }>();

  /**
   * Must stay below the outputs, because fields are initialised in order and these entries take
   * hold of the emitters. The upwards flag decides whether the first or the last row has the
   * button disabled.
   */
  protected readonly moves = [
    { title: 'Move to top', icon: 'lucideChevronsUp', upwards: true, output: this.movedToTop },
    { title: 'Move up', icon: 'lucideChevronUp', upwards: true, output: this.movedUp },
    { title: 'Move down', icon: 'lucideChevronDown', upwards: false, output: this.movedDown },
    { title: 'Move to bottom', icon: 'lucideChevronsDown', upwards: false, output: this.movedToBottom },
  ];
  /**
   * The template looks a column up here by reference, so the result has to hold the same objects
   * as the input.
   */
  protected readonly freePins = computed(() => columnsWithFreePin(this.columns()));
  /**
   * A key and not an index, so the buttons stay with their column when it moves. Null once the
   * pointer leaves the list.
   */
  protected readonly activeKey = signal<string | null>(null);
  protected readonly draggedColumnIndex = signal<number | null>(null);
  protected readonly dragOverColumnIndex = signal<number | null>(null);

  /** An element that moves in the page loses the keyboard, which would allow only one step at a time. */
  protected keepFocus({ target, detail: clickCount }: MouseEvent): void {
    // A click made with Enter or Space has a count of 0; a mouse click has at least 1 and needs no
    // focus back. The event bubbles up from the button, so the move has been emitted by now, and
    // the focus waits until the new order is drawn. The injector is passed because an event
    // handler runs outside an injection context.
    if (clickCount === 0 && target instanceof HTMLElement)
      afterNextRender(() => target.focus(), { injector: this.injector });
  }

  protected onDragStart({ dataTransfer }: DragEvent, index: number): void {
    this.draggedColumnIndex.set(index);
    if (!dataTransfer) return;
    dataTransfer.effectAllowed = 'move';
    // Some browsers start no drag without data. The drop itself reads the signal, not this text.
    dataTransfer.setData('text/plain', String(index));
  }

  protected onDragOver(event: DragEvent, index: number): void {
    // Without this the browser takes the row for no drop target and sends no drop event.
    event.preventDefault();
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'move';
    const dragged = this.draggedColumnIndex();
    // The dragged row is no target for itself, and a drag that began outside the list gets no
    // line.
    if (dragged !== null && dragged !== index) this.dragOverColumnIndex.set(index);
  }

  protected onDrop(event: DragEvent, toIndex: number): void {
    // Keeps the browser from its own handling of dropped content, such as opening it.
    event.preventDefault();
    const fromIndex = this.draggedColumnIndex();
    // Row 2 dropped on row 0 emits { fromIndex: 2, toIndex: 0 }. A drop on itself or from outside
    // the list emits nothing.
    if (fromIndex !== null && fromIndex !== toIndex) this.reordered.emit({ fromIndex, toIndex });
    this.endDrag();
  }

  /**
   * Runs after a drop and again at dragend, which is harmless as it just sets null. Dragend also
   * comes when a drag is given up, where no drop would clear the marks.
   */
  protected endDrag(): void {
    this.draggedColumnIndex.set(null);
    this.dragOverColumnIndex.set(null);
  }
}
