/*
 * Shows the failure of a submission above its button, and turns the button off while the form is
 * invalid or the submission runs.
 */
import { Component, input } from '@angular/core';
import type { Action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';

/** Ends a form: its "Submit", and why that failed. */
@Component({
  selector: 'app-submit-row',
  imports: [InlineError],
  host: { class: 'form-actions mt-3' },
  template: `
    <app-inline-error [text]="submission().failure()" />
    <button class="btn btn-primary" [disabled]="!isValid() || submission().isRunning()">Submit</button>
  `,
})
export class SubmitRow {
  /**
   * Worked out by the parent; this row does not see the form.
   */
  readonly isValid = input.required<boolean>();
  readonly submission = input.required<Action<[]>>();
}
