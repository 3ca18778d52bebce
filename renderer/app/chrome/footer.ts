/*
 * Renders the page footer: a row of links, the terms of use, and the logo with its credits. It
 * holds no state; its outside addresses come from the environment object, while pages of the app
 * itself are reached through the router.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { FeedbackButtonComponent } from '../../frame/widgets/feedback-button';

/**
 * Links with routerLink change the page without reloading the app, so a new in-app link belongs
 * there and an outside one in app-external-link. The bars between links are plain text and must be
 * added or removed along with their link. The dark logo is chosen by the system's colour
 * preference through the media query, not by any setting in the app.
 */
@Component({
  selector: 'app-footer',
  imports: [ExternalLinkComponent, FeedbackButtonComponent, RouterLink],
  template: `
    <footer class="flex flex-col items-center gap-3 border-t px-4 py-5 text-center text-xs text-muted">
      <div class="leading-7 *:inline-block">
        <app-feedback-button /> | <app-external-link [href]="environment.publicApiDocsUrl">API</app-external-link> |
        <a routerLink="/annotate-vcf" class="link link-primary link-hover">Annotate VCF</a> |
        <a routerLink="/top-variants" class="link link-primary link-hover">Sitemap</a> |
        <app-external-link [href]="environment.docsUrl">About</app-external-link> |
        <a routerLink="/privacy-policy" class="link link-primary link-hover">Privacy & Terms</a>
      </div>
      <p class="max-w-3xl">
        For research and educational, non-commercial use only. Not for clinical or diagnostic use. Mirevo does not
        provide medical advice. Data use for AI modeling is prohibited: if used, the cost is $0.001 per byte of
        downloaded uncompressed data.
      </p>
      <div class="flex flex-wrap items-center justify-center gap-3">
        <picture>
          <source srcset="/assets/logo/icon-dark-48-transparent-noborder.png" media="(prefers-color-scheme: dark)" />
          <img
            src="/assets/logo/icon-light-48-transparent-noborder.png"
            alt="Mirevo Logo"
            width="36"
            height="36"
            loading="lazy"
          />
        </picture>
        <p class="text-left">
          <span class="block text-sm font-semibold text-base-content">Mirevo</span>
          Made with <span class="text-error">♥</span> by the Mirevo team
        </p>
        <p class="sm:ml-6">
          Follow us on <app-external-link [href]="environment.makersLinkedInUrl">LinkedIn</app-external-link>
        </p>
      </div>
    </footer>
  `,
})
export class FooterComponent {
  /**
   * Templates see only members of their class, so the imported constant is exposed under the same
   * name.
   */
  protected readonly environment = environment;
}
