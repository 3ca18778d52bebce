/*
 * Renders one entry as a native table row, with a checkbox, the name and whatever cells the parent
 * projects. It keeps no selection of its own: the click on the box is cancelled and emitted, and
 * the tick moves only once the parent changes `isSelected`. Folder names are buttons that ask to
 * be opened, while file names are plain text.
 */
import { Component, input, output } from '@angular/core';
import type { FileBrowserEntry } from './file-level';

/** A folder or a file in a table of files. Its icon is projected as `icon`, what follows the name as `more`. */
@Component({
  selector: 'tr[appFileTableRow]',
  host: { '[class]': "isSelected() ? 'bg-selected' : 'hover:bg-base-200'" },
  template: `
    @let row = entry();
    <td>
      @if (isSelectable()) {
        <!-- The box follows the selection, not the click: a range leaves a ticked row ticked. -->
        <input
          type="checkbox"
          class="checkbox checkbox-xs"
          [title]="boxHint()"
          [attr.aria-label]="row.name"
          [checked]="isSelected()"
          (click)="$event.preventDefault(); clicked.emit($event.shiftKey)"
        />
      }
    </td>
    <td class="max-w-0 min-w-44">
      <div class="flex items-center gap-2">
        <ng-content select="[icon]" />
        @if (row.kind === 'folder') {
          <button type="button" class="link truncate font-medium link-hover" [title]="row.name" (click)="opened.emit()">
            {{ row.name }}
          </button>
        } @else {
          <span class="truncate" [title]="row.name">{{ row.name }}</span>
        }
        <ng-content select="[more]" />
      </div>
    </td>
    <ng-content />
  `,
})
export class FileTableRow {
  /**
   * The alias equals the selector's attribute, so a single binding both picks this component and
   * hands it the entry.
   */
  readonly entry = input.required<FileBrowserEntry>({ alias: 'appFileTableRow' });
  readonly isSelected = input.required<boolean>();
  /**
   * False removes the box but keeps its cell, so the columns stay aligned.
   */
  readonly isSelectable = input(true);
  readonly boxHint = input('');
  /** The box was clicked, perhaps with Shift. */
  readonly clicked = output<boolean>();
  readonly opened = output();
}
