import { Component, DOCUMENT, effect, ElementRef, inject, input } from '@angular/core';
import { injectIsBrowser } from '../boot/runtime-tokens';

/** Linked data for search engines, in the page as the server sends it. Templates cannot hold a script element. */
@Component({ selector: 'app-json-ld2', template: '' })
export class JsonLdComponent {
  readonly json = input<object | null>();

  constructor() {
    if (injectIsBrowser()) return;
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    const script = inject(DOCUMENT).createElement('script');
    script.setAttribute('type', 'application/ld+json');

    effect((onCleanup) => {
      if (!this.json()) return;
      // A closing script tag inside a text would end the element.
      script.textContent = JSON.stringify(this.json()).replaceAll('<', '\\u003c');
      host.appendChild(script);
      onCleanup(() => script.remove());
    });
  }
}
