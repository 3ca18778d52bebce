/*
 * Backs the contact page: it sets the title and description, and gives its template the
 * environment and four icons. The icons are registered for this component's own view, so an icon
 * newly used in the template has to be added to that registration too.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBookOpen, lucideBug, lucideInfo, lucideMail } from '@ng-icons/lucide';
import { environment } from '../../frame/boot/environment';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';

/** The e-mail address is only in a picture, which no harvester of addresses reads. */
@Component({
  selector: 'app-page-contact',
  imports: [ExternalLinkComponent, NgIcon, RouterLink],
  viewProviders: [provideIcons({ lucideBookOpen, lucideBug, lucideInfo, lucideMail })],
  host: { class: 'mx-auto flex w-full max-w-5xl flex-col gap-6 p-4 sm:p-6' },
  templateUrl: './page-contact.component.html',
})
export class PageContactComponent {
  /**
   * Templates reach only members of their component, hence this copy of the import.
   */
  protected readonly environment = environment;

  constructor() {
    const seoTags = inject(SeoTagsService);
    seoTags.setTitle('Contact Mirevo');
    seoTags.setDescription('Get in touch with the Mirevo team.');
  }
}
