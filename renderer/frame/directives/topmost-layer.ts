import { DestroyRef, Directive, DOCUMENT, inject, output } from '@angular/core';

/**
 * For a list or a dialog that lies over another dialog. While it is shown Escape is its own, wherever the focus is:
 * the same press would otherwise close the dialog under it too.
 */
@Directive({ selector: '[appTopmostLayer]' })
export class TopmostLayer {
  readonly escaped = output();

  constructor() {
    const page = inject(DOCUMENT);
    const claim = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      event.preventDefault();
      this.escaped.emit();
    };
    page.addEventListener('keydown', claim, { capture: true });
    inject(DestroyRef).onDestroy(() => page.removeEventListener('keydown', claim, { capture: true }));
  }
}
