/*
 * Shows either the numbers of the sitemap's pages or the variants of one page, depending on
 * whether `page` is given. Two resources share that input and are never both active, since each
 * has params only when the other has none. The template shows whichever has a value, and otherwise
 * the loading state of the one in use.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { map } from 'rxjs';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { LoadState } from '../../frame/loading/load-state';
import { Page } from '../../frame/widgets/page';
import { TopVariantsService } from './top-variants-service';

/** The sitemap: search engines are to follow its links, and to leave the page itself out. */
@Component({
  selector: 'app-page-top-variants',
  imports: [LoadState, Page, RouterLink],
  template: `
    <app-page
      heading="List of most recognized variants"
      subtitle="This is a Mirevo sitemap. The purpose of this page is give simple access to the most recognized variants."
    >
      @if (pageNumbers.hasValue()) {
        <nav class="flex flex-wrap gap-1" aria-label="Pages">
          @for (page of pageNumbers.value(); track page) {
            <a class="btn w-11 btn-sm" routerLink="/top-variants" [queryParams]="{ page }">{{ page }}</a>
          }
        </nav>
      } @else if (variants.hasValue()) {
        <p>Displaying page number {{ page() }}:</p>
        <ul class="panel gap-6 p-4 sm:columns-3">
          @for (variant of variants.value(); track $index) {
            <li class="truncate py-0.5 font-mono" [title]="variant">
              <a class="link link-primary link-hover" [routerLink]="['/variant', 'hg38', variant]">{{ variant }}</a>
            </li>
          } @empty {
            <li class="text-muted">There is no such page.</li>
          }
        </ul>
      } @else {
        <app-load-state [of]="page() ? variants : pageNumbers" failed="The sitemap could not be loaded." />
      }
    </app-page>
  `,
})
export class PageTopVariantsComponent {
  private readonly service = inject(TopVariantsService);

  readonly page = input<string>();

  /**
   * The numbers run from 1 to one less than the count: a count of 4 gives 1, 2 and 3, and a count
   * of 0 or 1 gives none.
   */
  protected readonly pageNumbers = rxResource({
    params: () => (this.page() ? undefined : true),
    stream: () =>
      this.service
        .listVariantsPagesCount()
        .pipe(map((count) => Array.from({ length: count - 1 }, (_, index) => index + 1))),
  });
  /**
   * The input is text from the address, so "3" becomes 3 for the service. An empty text counts as
   * absent and leaves the page numbers in charge.
   */
  protected readonly variants = rxResource({
    params: () => this.page() || undefined,
    stream: ({ params }) => this.service.listVariantsByPage(Number(params)),
  });

  /**
   * Applies to both views, as it does not depend on `page`.
   */
  constructor() {
    const seo = inject(SeoTagsService);
    seo.noindexFollow();
    seo.setTitle('Sitemap of the Mirevo website. Links to the most popular variants.');
  }
}
