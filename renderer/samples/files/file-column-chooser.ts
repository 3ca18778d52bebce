/*
 * Edits a list of columns that it shares with its parent through a two-way model. The browser's
 * own popover ties the button to the panel by id, and each checkbox flips `visible` of its column
 * in a new list, which the parent receives.
 */
import { Component, model } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideColumns3 } from '@ng-icons/lucide';
import { randomElementId } from '../../frame/widgets/random-element-id';
import type { FileColumnId } from './file-level';

export interface FileBrowserColumn {
  id: FileColumnId;
  label: string;
  visible: boolean;
  /**
   * Disables the checkbox, so the column keeps the visibility it was given.
   */
  locked: boolean;
}

/** The button that shows and hides the columns of a table of files. What is projected follows its text. */
@Component({
  selector: 'app-file-column-chooser',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideColumns3 })],
  template: `
    <button type="button" class="btn btn-sm" [attr.popovertarget]="panelId">
      <ng-icon name="lucideColumns3" size="14" /> Columns <ng-content />
    </button>
    <div popover class="popup inset-auto mt-1 [position-area:bottom_span-left]" [id]="panelId">
      <h3 class="eyebrow px-2 py-1">Display Columns</h3>
      @for (column of columns(); track column.id) {
        <label class="popup-item" [attr.aria-disabled]="column.locked">
          <input
            type="checkbox"
            class="checkbox checkbox-xs"
            [checked]="column.visible"
            [disabled]="column.locked"
            (change)="toggleColumn(column.id)"
          />
          {{ column.label }}
        </label>
      }
    </div>
  `,
})
export class FileColumnChooser {
  readonly columns = model.required<readonly FileBrowserColumn[]>();

  /**
   * Random, so that two choosers on one page do not open each other's panel.
   */
  protected readonly panelId = randomElementId();

  protected toggleColumn(id: FileColumnId): void {
    // A new array, so that the signal sees a change; the order of the columns stays.
    this.columns.update((columns) => columns.map((one) => (one.id === id ? { ...one, visible: !one.visible } : one)));
  }
}
