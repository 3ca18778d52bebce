/*
 * Tells the visitor that the address leads to no page, and passes the status 404 to
 * `SeoTagsService` as the component is made.
 */
import { Component, inject } from '@angular/core';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { ErrorPageComponent } from '../../frame/widgets/error-page';

@Component({
  selector: 'app-page-not-found',
  imports: [ErrorPageComponent],
  template: `
    <app-error-page [problem]="problem">
      <p>But dont worry, you can find plenty of other things on our homepage.</p>
      <a href="/" rel="noopener noreferrer" class="btn mt-2 btn-primary">Back to homepage</a>
    </app-error-page>
  `,
})
export class PageNotFoundComponent {
  protected readonly problem = {
    status: 404,
    title: 'Page not found',
    detail: 'The page you are looking for does not exist.',
  };

  constructor() {
    // `inject` works only while the component is being constructed, so this call can't move into a
    // later handler.
    inject(SeoTagsService).status(404);
  }
}
