import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/** A disabled field loses the keyboard. This one takes it back afterwards, unless the user has gone elsewhere. */
@Directive({
  selector: 'input[appDisabledWhile], select[appDisabledWhile]',
  host: { '[disabled]': 'appDisabledWhile()' },
})
export class DisabledWhile {
  readonly appDisabledWhile = input.required<boolean>();

  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let hadFocus = false;
    afterRenderEffect(() => {
      const { activeElement, body } = field.ownerDocument;
      if (this.appDisabledWhile()) hadFocus = activeElement === field;
      else if (hadFocus && activeElement === body) field.focus();
    });
  }
}
