/*
 * Warns that an export from a partly loaded table leaves out later matches. The row label is built
 * once in the template, so the text and the confirming button name the same number.
 */
import { Component, inject, input } from '@angular/core';
import { DIALOG_REF } from '../../frame/dialogs/dialog-ref';

/** Closes with true when the first rows shall be exported all the same. */
@Component({
  selector: 'app-partial-export-dialog',
  host: { class: 'block max-w-md p-5' },
  template: `
    @let rows = rowCount().toLocaleString() + (rowCount() === 1 ? ' row' : ' rows');
    <h2 class="dialog-title">Export only a part of the file?</h2>
    <p class="mt-2">
      The table holds only the first {{ firstRows().toLocaleString() }} rows of the file, so this export will write
      <b class="font-semibold">{{ rows }}</b> and leave out every match after them. For a complete export, let the full
      file load first.
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-sm" (click)="dialogRef.close()">Cancel</button>
      <button type="button" class="btn btn-primary btn-sm" (click)="dialogRef.close(true)">Export {{ rows }}</button>
    </div>
  `,
})
export class PartialExportDialog {
  protected readonly dialogRef = inject(DIALOG_REF);

  /**
   * The rows to be written, not those loaded: 1 gives "1 row", 0 gives "0 rows".
   */
  readonly rowCount = input.required<number>();
  readonly firstRows = input.required<number>();
}
