import { Component, input, output, signal } from '@angular/core';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';

const CODE_LENGTH = 6;

/** Asks for a code that was sent by mail. Only its buttons close it. */
@Component({
  selector: 'app-code-dialog',
  imports: [DialogHostComponent],
  template: `
    <app-dialog-host class="backdrop-blur-xs">
      <form class="w-sm max-w-full p-5 text-center" (submit)="$event.preventDefault(); confirm()">
        <h2 class="dialog-title" [class.text-error]="isDanger()">{{ heading() }}</h2>
        <p class="mt-2 wrap-anywhere text-muted"><ng-content /></p>
        <input
          #field
          class="input mt-4 h-11 w-full text-center font-mono text-lg tracking-widest"
          placeholder="000000"
          aria-label="Code"
          autocomplete="one-time-code"
          maxlength="6"
          (input)="code.set(field.value)"
        />
        <div class="dialog-actions *:flex-1">
          <button type="button" class="btn" (click)="cancelled.emit()">{{ cancelLabel() }}</button>
          <button class="btn" [class]="isDanger() ? 'btn-error' : 'btn-primary'" [disabled]="!isComplete()">
            {{ confirmLabel() }}
          </button>
        </div>
      </form>
    </app-dialog-host>
  `,
})
export class CodeDialog {
  readonly heading = input.required<string>();
  readonly cancelLabel = input.required<string>();
  readonly confirmLabel = input.required<string>();
  readonly isDanger = input(false);
  readonly cancelled = output();
  readonly confirmed = output();

  protected readonly code = signal('');

  protected isComplete(): boolean {
    return this.code().length === CODE_LENGTH;
  }

  protected confirm(): void {
    if (this.isComplete()) this.confirmed.emit();
  }
}
