import { Component } from '@angular/core';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';

/** Closes with true when another workspace shall be shown, although something is being written in this one. */
@Component({
  selector: 'app-leave-notebook-dialog',
  host: { class: 'block max-w-md p-5 wrap-anywhere' },
  template: `
    <h2 class="dialog-title">Leave this notebook?</h2>
    <p class="mt-3">
      <strong>{{ dialog.data }}</strong> opens in a notebook of its own. A text that you have typed is not saved yet: it
      waits here until you close Mirevo.
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-sm" (click)="dialog.close()">Stay</button>
      <button type="button" class="btn btn-primary btn-sm" (click)="dialog.close(true)">Leave</button>
    </div>
  `,
})
export class LeaveNotebookDialog {
  readonly dialog = injectDialogRef<string, true>();
}
