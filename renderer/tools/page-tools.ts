import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { Page } from '../frame/widgets/page';

/** Asks the service for nothing, so it also works while that is away. */
@Component({
  selector: 'app-page-tools',
  imports: [Page, RouterLink],
  templateUrl: './page-tools.component.html',
})
export class PageToolsComponent {
  constructor() {
    const seo = inject(SeoTagsService);
    seo.setTitle('NGS tools available in Mirevo');
    seo.setDescription('Mirevo tools include: LiftOver for genome coordinates conversion, HGVS to location converter');
  }
}
