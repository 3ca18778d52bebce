import { Directive, input } from '@angular/core';

/** Draws one screen light or dark, whatever the system prefers. Undefined follows the system. */
@Directive({
  selector: '[appOwnPalette]',
  host: {
    // Ground and text are inherited as finished colours, so they are named again here.
    class: 'bg-canvas text-base-content',
    '[style.color-scheme]': 'appOwnPalette()',
  },
})
export class OwnPalette {
  readonly appOwnPalette = input.required<'light' | 'dark' | undefined>();
}
