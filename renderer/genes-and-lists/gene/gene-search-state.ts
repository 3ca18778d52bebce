/*
 * Fills a gene page until a gene is there, with failure as the one thing that decides. Given a
 * failure, it shows the problem, its reason if there is one, a link to the accepted formats and
 * the details as JSON. Otherwise it shows a spinner, with text for screen readers.
 */
import { Component, input } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { SafeJsonPipe } from '../../frame/format/safe-json-pipe';
import { ErrorPageComponent } from '../../frame/widgets/error-page';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { FeedbackButtonComponent } from '../../frame/widgets/feedback-button';
import type { SearchFailure } from './gene-search';

/** What a gene page shows while it has no gene. */
@Component({
  selector: 'app-gene-search-state',
  imports: [ErrorPageComponent, ExternalLinkComponent, FeedbackButtonComponent, SafeJsonPipe],
  host: { class: 'block' },
  template: `
    @if (failure(); as failure) {
      <app-error-page [problem]="failure.problem">
        @if (failure.reason) {
          <p>{{ failure.reason }}</p>
        }
        <app-external-link [href]="formatsUrl">Check accepted variant formats</app-external-link>
        <p>If the problem persists, let us know what happens by clicking <app-feedback-button /></p>
        <details class="w-full">
          <summary class="text-muted">Error details</summary>
          <pre class="panel mt-2 overflow-auto p-3 text-left text-xs">{{ failure.errorDetails | safeJson }}</pre>
        </details>
      </app-error-page>
    } @else {
      <div role="status" class="py-20 text-center">
        <span class="loading loading-spinner text-muted"></span>
        <span class="sr-only">Loading...</span>
      </div>
    }
  `,
})
export class GeneSearchState {
  /**
   * Must be bound, yet may be undefined, which is shown as loading.
   */
  readonly failure = input.required<SearchFailure | undefined>();

  /**
   * Held as a field because the template cannot read the environment import.
   */
  protected readonly formatsUrl = environment.variantFormatsUrl;
}
