import { CdkTrapFocus } from '@angular/cdk/a11y';
import { afterEveryRender, afterNextRender, Component, ElementRef, inject, input, output } from '@angular/core';

/** One press reaches every open dialog, although the first of them has already claimed it. */
const claimedByDialogs = new WeakSet<Event>();
let boxCount = 0;

/** The box of a modal dialog: it holds the focus, gives it back, and is named after its first heading. */
@Component({
  selector: 'app-dialog-box',
  hostDirectives: [CdkTrapFocus],
  host: {
    role: 'dialog',
    'aria-modal': 'true',
    tabindex: '-1',
    class: 'dialog-surface relative max-h-full overflow-auto outline-none',
    '[attr.aria-labelledby]': 'headingId',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  template: `
    <ng-content />
    @if (showCloseButton()) {
      <button
        type="button"
        class="icon-button absolute top-3.5 right-4 z-10 rounded-full text-base"
        aria-label="Close"
        (click)="closeClicked.emit()"
      >
        ✕
      </button>
    }
  `,
})
export class DialogBox {
  readonly showCloseButton = input(true);
  readonly closeClicked = output();
  readonly escaped = output();

  protected readonly headingId = `dialog-heading-${++boxCount}`;

  constructor() {
    const box = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    inject(CdkTrapFocus).autoCapture = true;
    // The trap moves on to the first control; a dialog without one must not leave the focus behind it.
    afterNextRender(() => {
      if (!box.matches(':focus-within')) box.focus();
    });
    // A dialog of several steps replaces its heading.
    afterEveryRender(() => {
      const heading = box.querySelector('h1, h2, h3');
      if (heading && !heading.id) heading.id = this.headingId;
    });
  }

  protected onEscape(event: Event): void {
    // A list or menu inside the dialog has first claim on the key.
    if (event.defaultPrevented && !claimedByDialogs.has(event)) return;
    event.preventDefault();
    claimedByDialogs.add(event);
    this.escaped.emit();
  }
}
