/*
 * Leaves a notice in place of the former about page that points to the documentation's address,
 * and sets the page's title when it is constructed. It does not redirect: the reader has to follow
 * the link.
 */
import { Component, inject } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Notice } from '../../frame/widgets/notice';

@Component({
  selector: 'app-page-about',
  imports: [ExternalLinkComponent, Notice],
  host: { class: 'mx-auto w-full max-w-4xl p-4 sm:p-6' },
  template: `
    <h1 class="sr-only">About</h1>
    <app-notice tone="info" icon>
      <p>This page has been moved to <app-external-link [href]="address">{{ address }}</app-external-link>.</p>
    </app-notice>
  `,
})
export class PageAboutComponent {
  /**
   * Serves as both the link's target and its visible text.
   */
  protected readonly address = environment.docsUrl;

  constructor() {
    const seoTags = inject(SeoTagsService);
    seoTags.setTitle('About the Mirevo website');
    seoTags.setDescription('');
  }
}
