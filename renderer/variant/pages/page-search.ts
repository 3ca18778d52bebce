/*
 * Looks up the text `q` and either leads on to the one page that answers it or explains why it
 * cannot. The answer is reduced to a verdict inside the stream, where `follow` acts on it at once;
 * the template then shows the verdict's link or samples, its message, or the failure of the
 * request.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { map, tap } from 'rxjs';
import type { ParsedQuery } from '#shared/api/variants';
import { AppApiService, contactFailureText } from '../../frame/api/app-api-service';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { NamedSamples } from './named-samples';

/**
 * Both can be present: a single reading of type "ERROR" keeps its link and reason beside the
 * message. Both are absent while loading or after a failed request.
 */
interface Verdict {
  /** Only where the text has exactly one. */
  reading?: ParsedQuery;
  /** Absent for a text that was recognised. */
  message?: string;
}

const NOT_RECOGNIZED = 'Your query was not recognized.';

/**
 * Exactly one reading is needed. No answer or no list counts as not recognised, while an empty
 * list or two readings count as not fully understood, and neither reading is then kept.
 */
function verdictOn(answer: { parsedQueries?: ParsedQuery[] } | null): Verdict {
  if (!answer?.parsedQueries) return { message: NOT_RECOGNIZED };
  const [reading, second] = answer.parsedQueries;
  if (!reading || second) return { message: 'Your query is not fully understood.' };
  return { reading, message: ['UNKNOWN', 'ERROR'].includes(reading.type) ? NOT_RECOGNIZED : undefined };
}

/** Sends the browser on to the page that answers `q`. A server renders the link to it. */
@Component({
  selector: 'app-page-search',
  imports: [NamedSamples, Notice, Page, RouterLink, ScreenState],
  template: `
    <app-page heading="Search" subtitle="Welcome to the search page. These are pages that may answer to your query:">
      @if (search.isLoading()) {
        <app-screen-state state="loading" heading="Searching..." />
      } @else {
        <ul class="wrap-anywhere empty:hidden">
          @if (verdict().reading; as reading) {
            @if (reading.samples; as samples) {
              <li class="panel p-1"><app-named-samples [samples]="samples" /></li>
            } @else if (reading.url && reading.type !== 'UNKNOWN') {
              <li>
                <a class="link link-primary" rel="nofollow" [routerLink]="router.parseUrl(reading.url)">{{
                  reading.url
                }}</a>
              </li>
            }
          } @else if (!failure()) {
            <li>
              No results found. You may want to visit the <a class="link link-primary" routerLink="/">main page</a>.
            </li>
          }
        </ul>
        @if (verdict().message ?? failure(); as text) {
          <app-notice icon [tone]="failure() ? 'error' : 'warning'">
            <p class="whitespace-pre-line">{{ text }}</p>
            @if (verdict().reading?.errorMsg; as reason) {
              <p>{{ reason }}</p>
            }
          </app-notice>
        }
      }
    </app-page>
  `,
})
export class PageSearchComponent {
  private readonly api = inject(AppApiService);
  private readonly seo = inject(SeoTagsService);
  private readonly isBrowser = injectIsBrowser();
  protected readonly router = inject(Router);

  readonly q = input<string>();

  /**
   * An empty or absent `q` gives no params, so no request is sent.
   */
  protected readonly search = rxResource({
    params: () => this.q() || undefined,
    stream: ({ params }) =>
      this.api.search(params).pipe(
        map(verdictOn),
        tap((verdict) => this.follow(verdict)),
      ),
  });
  /**
   * Reading the value of a failed resource throws, hence the check before it.
   */
  protected readonly verdict = computed((): Verdict => (this.search.hasValue() ? this.search.value() : {}));
  /**
   * Undefined as long as there is no error. A 404 means that the text was not recognised; other
   * HTTP failures pass their body on for the text, and errors of other kinds get the text without
   * details.
   */
  protected readonly failure = computed(() => {
    const error = this.search.error();
    if (!(error instanceof HttpErrorResponse)) return error && contactFailureText(undefined);
    return error.status === 404 ? 'Query not recognized.' : contactFailureText(error.error);
  });

  /**
   * A message comes first: it sets status 404 and rules out navigation, even if the reading has an
   * address. Several samples need the reader's choice, so they stop it as well, and outside a
   * browser the link is all there is.
   */
  private follow({ reading, message }: Verdict): void {
    if (message) this.seo.status(404);
    // In this page's place, or "Back" would lead here and on again.
    else if (reading?.url && !reading.samples && this.isBrowser)
      void this.router.navigateByUrl(reading.url, { replaceUrl: true });
  }
}
