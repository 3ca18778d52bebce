import { Component, inject } from '@angular/core';
import { SeoTagsService } from '../../../frame/browser/seo-tags-service';

/** Tries the shared services and widgets by hand. No link leads here. */
@Component({
  selector: 'app-page-test',
  host: { class: 'flex flex-col gap-4 p-4' },
  template: `<p>page-test works!</p>`,
})
export class PageTestComponent {
  constructor() {
    inject(SeoTagsService).status(402);
  }
}
