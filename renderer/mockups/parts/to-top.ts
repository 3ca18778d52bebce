import { Directive, DOCUMENT, inject } from '@angular/core';

/** A link without a destination. As an address, "#" would lead to the start page, since that is the page's base. */
@Directive({ selector: 'a[appToTop]', host: { href: '#', '(click)': 'scrollToTop($event)' } })
export class ToTop {
  private readonly page = inject(DOCUMENT);

  protected scrollToTop(event: Event): void {
    event.preventDefault();
    this.page.defaultView?.scrollTo({ top: 0 });
  }
}
