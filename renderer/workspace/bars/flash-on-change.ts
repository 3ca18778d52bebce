import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';

/** Draws the eye to an element whenever the value that it shows changes. */
@Directive({ selector: '[appFlashOnChange]' })
export class FlashOnChange {
  readonly appFlashOnChange = input.required<unknown>();

  constructor() {
    const element = inject<ElementRef<Partial<Animatable>>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      this.appFlashOnChange();
      const lit = { offset: 0, color: 'var(--color-likely-pathogenic)', textShadow: '0 0 6px var(--color-info)' };
      element.animate?.([lit], { duration: 600, easing: 'ease-out' });
    });
  }
}
