/*
 * Asks before an export of too many rows and hands the answer back through the dialog reference.
 * Nothing here compares the two numbers, so whoever opens it decides when to ask.
 */
import { Component, input } from '@angular/core';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';

/** Closes with true when the export shall run all the same. */
@Component({
  selector: 'app-large-export-dialog',
  host: { class: 'dialog-body block max-w-md' },
  template: `
    <h2 class="dialog-title">Large export</h2>
    <p class="mt-2">
      This export matches {{ rowCount() }} rows, exceeding the recommended limit of {{ maxRows() }}. Exporting anyway
      may take a while and use significant memory. Export anyway?
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-sm" (click)="dialog.close()">Cancel</button>
      <button type="button" class="btn btn-primary btn-sm" (click)="dialog.close(true)">OK</button>
    </div>
  `,
})
export class LargeExportDialog {
  /**
   * Cancel closes without a value, so a refusal is the absence of true, not false.
   */
  readonly dialog = injectDialogRef<undefined, true>();

  readonly rowCount = input.required<number>();
  readonly maxRows = input.required<number>();
}
