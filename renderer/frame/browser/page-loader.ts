import { DOCUMENT, inject, Injectable } from '@angular/core';

/** Loads the page anew, which starts every store from its initial state. */
@Injectable({ providedIn: 'root' })
export class PageLoader {
  private readonly document = inject(DOCUMENT);

  reload(): void {
    this.document.location.reload();
  }

  load(address: string): void {
    this.document.location.assign(address);
  }
}
