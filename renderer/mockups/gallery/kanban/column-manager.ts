/*
 * Lets the user reorder, remove and add columns in a dialog without touching the list that came
 * in. The input seeds a local signal, every edit replaces that signal's array, and the result
 * leaves only through the save button. Closing emits an event without data, so the edits are not
 * passed on. Which columns are fixed and how a new one is made is left to the functions from the
 * tasks module.
 */
import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowDown, lucideArrowUp, lucideTrash2, lucideX } from '@ng-icons/lucide';
import { ColumnDot } from './column-dot';
import { canSwap, type Column, swapped, withColumn } from './tasks';

/** Edits a copy of the columns. */
@Component({
  selector: 'app-column-manager',
  imports: [ColumnDot, NgIcon],
  viewProviders: [provideIcons({ lucideArrowDown, lucideArrowUp, lucideTrash2, lucideX })],
  host: { class: 'block w-md max-w-full p-5' },
  template: `
    <header class="mb-4 flex items-center justify-between">
      <h2 class="dialog-title">Manage Columns</h2>
      <button type="button" class="icon-button" aria-label="Close" (click)="closed.emit()">
        <ng-icon name="lucideX" />
      </button>
    </header>
    <ul class="max-h-[50vh] space-y-1 overflow-y-auto">
      @for (column of editableColumns(); track column.id; let i = $index) {
        <li class="group flex min-h-9 items-center gap-2 rounded-field border px-3">
          <app-column-dot [columnId]="column.id" />
          <span class="min-w-0 flex-1 truncate" [title]="column.title">{{ column.title }}</span>
          @if (canSwap(editableColumns(), i)) {
            <span
              class="flex items-center gap-0.5 group-focus-within:opacity-100! group-hover:opacity-100! md:pointer-fine:opacity-0"
            >
              <button
                type="button"
                class="icon-button"
                title="Move Up"
                [disabled]="!canSwap(editableColumns(), i - 1)"
                (click)="move(i, i - 1)"
              >
                <ng-icon name="lucideArrowUp" />
              </button>
              <button
                type="button"
                class="icon-button"
                title="Move Down"
                [disabled]="!canSwap(editableColumns(), i + 1)"
                (click)="move(i, i + 1)"
              >
                <ng-icon name="lucideArrowDown" />
              </button>
              <span class="mx-1 h-4 border-l"></span>
              <button type="button" class="icon-button hover:text-error" title="Remove" (click)="remove(i)">
                <ng-icon name="lucideTrash2" />
              </button>
            </span>
          } @else {
            <span class="tag text-2xs text-muted">Required</span>
          }
        </li>
      }
    </ul>
    <form class="mt-3 flex gap-2" (submit)="$event.preventDefault(); add()">
      <input
        #title
        class="input min-w-0 flex-1"
        placeholder="New Column Name"
        aria-label="New Column Name"
        [value]="newColumnTitle()"
        (input)="newColumnTitle.set(title.value)"
      />
      <button class="btn" [disabled]="!newColumnTitle().trim()">Add</button>
    </form>
    <div class="dialog-actions">
      <button type="button" class="btn btn-ghost" (click)="closed.emit()">Cancel</button>
      <button type="button" class="btn btn-primary" (click)="saved.emit(editableColumns())">Save Changes</button>
    </div>
  `,
})
export class ColumnManager {
  readonly columns = input.required<readonly Column[]>();
  /**
   * Carries the whole list, not the changes. Saving does not emit closed too, so the parent has to
   * act on this event to close the dialog.
   */
  readonly saved = output<readonly Column[]>();
  readonly closed = output();

  /**
   * Writable, yet tied to the input: when the parent passes another array, the copy starts again
   * from it and unsaved edits are lost.
   */
  protected readonly editableColumns = linkedSignal(this.columns);
  /**
   * Follows each keystroke. Were it not kept in step, setting it to an empty string after adding
   * would be no change, and the typed text would stay in the field.
   */
  protected readonly newColumnTitle = signal('');
  /**
   * A template sees only members of its class, so the imported function is passed on here. It is
   * also asked about the places before the first and after the last column, -1 and the length, to
   * disable the arrows there.
   */
  protected readonly canSwap = canSwap;

  /**
   * The places are indexes in the list as drawn. The template offers only neighbours, and only
   * where canSwap agrees; no check is repeated here.
   */
  protected move(place: number, other: number): void {
    this.editableColumns.update((columns) => swapped(columns, place, other));
  }

  protected remove(place: number): void {
    // toSpliced returns a new array. Cutting in place would alter the parent's list, which the
    // copy shares until the first edit, and the signal would not see a change.
    this.editableColumns.update((columns) => columns.toSpliced(place, 1));
  }

  protected add(): void {
    // The title is passed on untrimmed. The Add button is disabled while it is blank, which also
    // keeps the Enter key from submitting the form.
    this.editableColumns.update((columns) => withColumn(columns, this.newColumnTitle()));
    this.newColumnTitle.set('');
  }
}
