import { afterEveryRender, Directive, DOCUMENT, ElementRef, inject } from '@angular/core';

/**
 * A browser drops the focus of a button that is disabled while it works, or that gives way to the next step.
 * This hands it back once the button works again or, where it is gone, to the first control in its place.
 */
@Directive({
  selector: '[appKeepFocus]',
  host: { '(document:focusin)': 'follow($event.target)', '(document:pointerdown)': 'forgetUnless($event.target)' },
})
export class KeepFocus {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private focused?: HTMLElement;

  constructor() {
    const page = inject(DOCUMENT);
    afterEveryRender(() => {
      if (!this.focused || page.activeElement !== page.body) return;
      const heir = this.focused.isConnected
        ? this.focused
        : (this.find('[cdkFocusInitial]') ?? this.find('a, button:enabled') ?? this.find('input:enabled'));
      heir?.focus({ preventScroll: true });
    });
  }

  protected follow(target: EventTarget | null): void {
    const element = target instanceof HTMLElement ? target : undefined;
    if (element && this.host.contains(element)) this.focused = element;
    // A dialog only borrows the focus, and may leave its opener disabled or gone.
    else if (!element?.closest('[role=dialog]')) this.focused = undefined;
  }

  /** A press on what has the focus already moves no focus. */
  protected forgetUnless(pressed: EventTarget | null): void {
    if (!(pressed instanceof Node && this.focused?.contains(pressed))) this.follow(null);
  }

  private find(selector: string): HTMLElement | null {
    return this.host.querySelector(selector);
  }
}
