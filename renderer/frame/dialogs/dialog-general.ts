import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, output } from '@angular/core';

/** A modal frame that a screen keeps in its own template for as long as it shall show. */
@Component({
  selector: 'app-dialog-general',
  imports: [CdkTrapFocus],
  host: {
    class: 'fixed inset-0 z-999 flex items-end justify-center sm:items-center sm:p-3',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  template: `
    <button
      type="button"
      class="absolute inset-0 cursor-default! bg-black/40"
      tabindex="-1"
      aria-hidden="true"
      (click)="exit.emit()"
    ></button>
    <div
      role="dialog"
      aria-modal="true"
      cdkTrapFocus
      cdkTrapFocusAutoCapture
      class="panel relative max-h-full w-full overflow-auto p-5 shadow-xl sm:max-w-lg"
    >
      <ng-content />
      <button
        type="button"
        class="icon-button absolute top-3 right-3 rounded-full"
        aria-label="Close"
        (click)="exit.emit()"
      >
        ✕
      </button>
    </div>
  `,
})
export class DialogGeneralComponent {
  readonly exit = output();

  protected onEscape(event: Event): void {
    if (!event.defaultPrevented) this.exit.emit();
  }
}
