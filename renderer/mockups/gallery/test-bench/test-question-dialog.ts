/*
 * Asks a question, whose text comes in as the title of the dialog's data, and closes the dialog
 * with the answer: true for OK, false for Cancel.
 */
import { Component } from '@angular/core';
import { injectDialogRef } from '../../../frame/dialogs/dialog-ref';

@Component({
  host: { class: 'block p-5' },
  template: `
    <h2 class="dialog-title font-bold">{{ dialog.data.title }}</h2>
    <div class="dialog-actions">
      <button type="button" class="btn btn-primary" (click)="ok()">OK</button>
      <button type="button" class="btn" (click)="cancel()">Cancel</button>
    </div>
  `,
})
export class TestQuestionDialogComponent {
  readonly dialog = injectDialogRef<{ title: string }, boolean>();

  protected ok(): void {
    this.dialog.close(true);
  }

  protected cancel(): void {
    this.dialog.close(false);
  }
}
