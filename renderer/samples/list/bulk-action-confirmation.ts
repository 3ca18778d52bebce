/*
 * Draws the question put before a bulk action and reports the answer, without running anything
 * itself. The host supplies the action, the number of samples and the running state, and gets back
 * the typed comment and one of two events. It also decides when the dialog closes, so the same
 * body can serve different dialogs.
 */
import { Component, input, model, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideInfo, lucideTriangleAlert } from '@ng-icons/lucide';
import type { SampleBulkAction } from './bulk-actions';

/** Asks before something is done to several samples. What is projected stands above the buttons. */
@Component({
  selector: 'app-bulk-action-confirmation',
  imports: [FormField, NgIcon],
  viewProviders: [provideIcons({ lucideInfo, lucideTriangleAlert })],
  host: { class: 'dialog-body flex w-lg max-w-full flex-col gap-3' },
  template: `
    @let isDanger = action().intent === 'danger';
    <header class="flex items-center gap-3">
      <ng-icon
        size="18"
        class="box-content rounded-full bg-current/10 p-2"
        [class]="isDanger ? 'text-error!' : 'text-primary!'"
        [name]="isDanger ? 'lucideTriangleAlert' : 'lucideInfo'"
      />
      <h2 class="dialog-title">{{ action().label }}</h2>
    </header>
    <p>You are about to run <strong>{{ action().label }}</strong> on {{ count() }} sample(s).</p>
    @if (action().inputLabel) {
      <label class="flex flex-col gap-1">
        <span class="font-medium">{{ action().inputLabel }}</span>
        <textarea
          rows="3"
          class="textarea w-full"
          placeholder="Enter reason or details..."
          [formField]="commentField"
        ></textarea>
      </label>
    }
    <ng-content />
    <div class="dialog-actions mt-2">
      <button type="button" class="btn" (click)="cancelled.emit()">Cancel</button>
      <button
        type="button"
        class="btn"
        [class]="isDanger ? 'btn-error' : 'btn-primary'"
        [disabled]="isRunning()"
        (click)="confirmed.emit()"
      >
        Confirm
      </button>
    </div>
  `,
})
export class BulkActionConfirmation {
  /**
   * The command name is left out because nothing here needs it, so a host can also ask about an
   * action that is no sample command.
   */
  readonly action = input.required<Omit<SampleBulkAction, 'value'>>();
  readonly count = input.required<number>();
  /**
   * Stays as the host set it when the action has no input label, since the text field is then not
   * rendered.
   */
  readonly comment = model('');
  /**
   * Blocks only "Confirm", so that a second click cannot start the action twice. "Cancel" stays
   * usable.
   */
  readonly isRunning = input(false);
  readonly confirmed = output();
  readonly cancelled = output();

  /**
   * The form has no copy of its own: it writes into the model, so the host has the current text
   * when "Confirm" is clicked.
   */
  protected readonly commentField = form(this.comment);
}
