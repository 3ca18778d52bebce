/*
 * Backs the landing page by joining the example searches, the news and the environment for its
 * template, and sets the title and description on construction. The lists are constants shared by
 * reference, so they must not be changed from here.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { environment } from '../../frame/boot/environment';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Notice } from '../../frame/widgets/notice';
import { EXAMPLE_LINES } from './landing-examples';
import { NEWS, type NewsLink } from './landing-news';

/** The portal's first page. */
@Component({
  selector: 'app-page-landing',
  imports: [ExternalLinkComponent, Notice, RouterLink],
  host: { class: 'mx-auto flex w-full max-w-4xl flex-col gap-4 p-4 sm:p-6' },
  templateUrl: './page-landing.component.html',
})
export class PageLandingComponent {
  protected readonly kwt = environment.kwt;
  protected readonly environment = environment;
  protected readonly exampleLines = EXAMPLE_LINES;
  protected readonly news = NEWS;
  /**
   * Tells the two kinds of parts in a news text apart: a string is plain text, anything else is a
   * link with a label and an address.
   */
  protected readonly isText = (part: string | NewsLink) => typeof part === 'string';

  constructor() {
    const seoTags = inject(SeoTagsService);
    seoTags.setTitle('Mirevo – Genetic Variant Information Portal for Researchers');
    seoTags.setDescription(
      'Explore and interpret genetic variants with Mirevo, a Gene & Variant Data Aggregator with an ACMG calculator and evergreen annotations: GnomAD, ClinVar, Refseq and so much more.',
    );
  }
}
