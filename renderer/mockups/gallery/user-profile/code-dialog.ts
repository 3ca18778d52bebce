/*
 * Shows a prompt with a code field and two buttons, and reports which button was pressed. Typing
 * copies the field into a signal, and its length decides whether the confirm button is enabled.
 * The dialog doesn't take itself away: the parent has to do so when either output fires.
 */
import { Component, input, output, signal } from '@angular/core';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';

/** Asks for a code that was sent by mail. No key closes it, only its buttons. */
@Component({
  selector: 'app-code-dialog',
  imports: [DialogHostComponent],
  template: `
    <app-dialog-host class="backdrop-blur-xs">
      <div class="w-sm max-w-full p-5 text-center">
        <h2 class="dialog-title" [class.text-error]="isDanger()">{{ heading() }}</h2>
        <p class="mt-2 wrap-anywhere text-muted"><ng-content /></p>
        <input
          #field
          class="input mt-4 h-11 w-full text-center font-mono text-lg tracking-widest"
          placeholder="000000"
          aria-label="Code"
          autocomplete="one-time-code"
          [maxLength]="codeLength"
          (input)="code.set(field.value)"
        />
        <div class="dialog-actions *:flex-1">
          <button type="button" class="btn" (click)="cancelled.emit()">{{ cancelLabel() }}</button>
          <button
            type="button"
            class="btn"
            [class]="isDanger() ? 'btn-error' : 'btn-primary'"
            [disabled]="code().length !== codeLength"
            (click)="confirmed.emit()"
          >
            {{ confirmLabel() }}
          </button>
        </div>
      </div>
    </app-dialog-host>
  `,
})
export class CodeDialog {
  readonly heading = input.required<string>();
  readonly cancelLabel = input.required<string>();
  readonly confirmLabel = input.required<string>();
  readonly isDanger = input(false);
  readonly cancelled = output();
  /**
   * Carries no value, just like the output for cancelling.
   */
  readonly confirmed = output();

  /**
   * Used for both the field's maximum and the button's check, so the two can't drift apart. Five
   * characters keep the button disabled, six enable it.
   */
  protected readonly codeLength = 6;
  protected readonly code = signal('');
}
