import { effect, inject } from '@angular/core';
import { SeoTagsService } from './seo-tags-service';

/** Two windows are told apart by their titles: call it in a page that shows one patient's data. */
export function namePage(name: () => string, seo = inject(SeoTagsService)): void {
  effect(() => seo.setTitle(`${name()} | Mirevo`));
}
