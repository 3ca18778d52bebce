import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Makes a double click count as one click. For screens where the first click moves or removes its row,
 * so that the second would act on whichever row has taken its place.
 */
@Directive({ selector: '[appSingleClicks]' })
export class SingleClicksDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    element.addEventListener('click', (event) => event.detail > 1 && event.stopPropagation(), { capture: true });
  }
}
