/*
 * Asks for a confirmation in a modal frame and emits true for "Confirm", undefined for every other
 * way out, including Escape and the backdrop. It does not close itself: whoever shows it must take
 * it away.
 */
import { Component, input, output } from '@angular/core';
import { DialogGeneralComponent } from './dialog-general';

@Component({
  selector: 'app-dialog-confirmation',
  imports: [DialogGeneralComponent],
  template: `
    <app-dialog-general (exit)="closeValue.emit(undefined)">
      <h2 class="dialog-title pr-6 wrap-anywhere">{{ title() }}</h2>
      <p class="mt-2 wrap-anywhere">{{ message() }}</p>
      <div class="dialog-actions">
        <button type="button" class="btn btn-sm" (click)="closeValue.emit(undefined)">Close</button>
        <button type="button" class="btn btn-primary btn-sm" (click)="closeValue.emit(true)">Confirm</button>
      </div>
    </app-dialog-general>
  `,
})
export class DialogConfirmationComponent {
  readonly title = input('notitle');
  readonly message = input('nomessage');
  /**
   * `DialogOpenerService` subscribes to this member by name; its promise resolves through nothing
   * else.
   */
  readonly closeValue = output<true | undefined>();
}
