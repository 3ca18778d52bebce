/*
 * Turns a link into a card, with the attribute's value as its heading and the link's own content
 * as its text, and sets the title and description of the page that takes in such cards.
 */
import { Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { Page } from '../frame/widgets/page';

@Component({
  selector: 'a[appToolCard]',
  host: { class: 'panel block p-4 hover:border-primary hover:bg-selected' },
  template: `
    <h3 class="mb-1 font-medium text-primary">{{ name() }}</h3>
    <p><ng-content /></p>
  `,
})
export class ToolCard {
  readonly name = input.required<string>({ alias: 'appToolCard' });
}

/** Asks the service for nothing, so it also works while that is away. */
@Component({
  selector: 'app-page-tools',
  imports: [Page, RouterLink, ToolCard],
  templateUrl: './page-tools.component.html',
})
export class PageToolsComponent {
  constructor() {
    // `inject` needs an injection context, which the constructor gives; in a later call it would
    // throw.
    const seo = inject(SeoTagsService);
    seo.setTitle('NGS tools available in Mirevo');
    seo.setDescription('Mirevo tools include: LiftOver for genome coordinates conversion, HGVS to location converter');
  }
}
