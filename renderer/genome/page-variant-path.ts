/*
 * Picks the target by the form of the query and passes genome and query on as path segments. A
 * later change of either input navigates again.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';
import { pageOfQuery } from './position-query';

/** Forwards a typed query to its page, and without one tells how to search. */
@Component({
  selector: 'app-page-variant-path',
  imports: [Page, Section],
  template: `
    <app-page heading="Variant">
      <app-section>
        <p>Type variant description and click search using the form on the top of the page.</p>
        <p class="mt-2">Please choose genome version carefully.</p>
      </app-section>
    </app-page>
  `,
})
export class PageVariantPathComponent {
  readonly q = input<string>();
  readonly g = input<string>();

  constructor() {
    const router = inject(Router);
    effect(() => {
      // `||` also turns an empty genome into hg38.
      const [query, genome] = [this.q(), this.g() || 'hg38'];
      // Signals read during the navigation would otherwise become dependencies of this effect and
      // rerun it.
      if (query) untracked(() => void router.navigate([pageOfQuery(query), genome, query]));
    });
  }
}
