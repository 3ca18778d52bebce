import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, input, output, viewChild, ViewContainerRef } from '@angular/core';

/** The frame of a `DialogService` dialog. The box has no size or spacing of its own. */
@Component({
  selector: 'app-dialog-host',
  imports: [CdkTrapFocus],
  host: {
    class: 'fixed inset-0 z-999 flex items-center justify-center bg-black/40 p-3',
    '(click)': 'onLayerClick($event)',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  template: `
    <div
      role="dialog"
      aria-modal="true"
      cdkTrapFocus
      cdkTrapFocusAutoCapture
      class="panel relative max-h-full max-w-full overflow-auto shadow-xl"
    >
      <ng-container #slot />
      @if (showCloseButton()) {
        <button
          type="button"
          class="icon-button absolute top-3 right-3 z-10 rounded-full"
          aria-label="Close"
          (click)="dismissed.emit()"
        >
          ✕
        </button>
      }
    </div>
  `,
})
export class DialogHostComponent {
  readonly closeOnBackdrop = input(false);
  readonly showCloseButton = input(false);
  readonly closeOnEsc = input(true);
  readonly dismissed = output();
  readonly slot = viewChild.required('slot', { read: ViewContainerRef });

  protected onLayerClick(event: MouseEvent): void {
    if (this.closeOnBackdrop() && event.target === event.currentTarget) this.dismissed.emit();
  }

  protected onEscape(event: Event): void {
    // A list or menu inside the dialog has first claim on the key.
    if (!this.closeOnEsc() || event.defaultPrevented) return;
    event.preventDefault();
    this.dismissed.emit();
  }
}
