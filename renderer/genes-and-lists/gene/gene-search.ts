/*
 * Runs the gene search whenever the query or the genome changes and turns its outcome into what a
 * page shows. The found record feeds `gene`, which in turn drives the ClinVar request, the
 * frequency threshold and the JSON-LD. Side effects hang on the search stream: a found record
 * clears the last failure, sets the page's tags and may redirect, while an error becomes a
 * `SearchFailure`. That failure lives in a signal of its own, apart from the state of the
 * resource, so it is still there while the next search runs.
 */
import { Location } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import { computed, inject, type Signal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { tap } from 'rxjs';
import type { GeneSearchResult } from '#shared/gene-page';
import { causeText } from '../../frame/api/failure-text';
import { PageGeneService } from '../../frame/api/page-gene-service';
import { environment } from '../../frame/boot/environment';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import type { Problem } from '../../frame/widgets/error-page';
import { thresholdFreq } from '../gene-clinvar/frequency-bins';
import { buildGeneJsonLd } from './gene-json-ld';
import { knownProblem, NOT_RECOGNIZED, otherProblem } from './gene-problem';

export interface SearchFailure {
  problem: Problem;
  /** The service's own words, which name the genes of an ambiguous alias. */
  reason?: string;
  errorDetails: unknown;
}

/** What a gene page loads and says about itself. Make it where `inject` may be called. */
export class GeneSearch {
  private readonly service = inject(PageGeneService);
  private readonly seo = inject(SeoTagsService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly isBrowser = injectIsBrowser();
  private readonly lastFailure = signal<SearchFailure | undefined>(undefined);

  /**
   * `params` is a function because `searchParams` gets its value only in the constructor, after
   * this initializer has run. The genome is part of the params though `search` takes only the
   * query, so a change of genome searches again.
   */
  private readonly search = rxResource({
    params: () => this.searchParams(),
    stream: ({ params: { query } }) =>
      this.service.search(query).pipe(
        tap({
          // An empty answer is no success: tags, redirect and the last failure stay as they were.
          next: (record) => record && this.handleSearchSuccess(record),
          error: (failure) => this.handleSearchError(failure, query),
        }),
      ),
  });

  /** None while a search runs, and after one has failed. */
  readonly gene = computed(() => (this.search.hasValue() ? this.search.value() : undefined));
  /** Stays until a search succeeds. */
  readonly failure = this.lastFailure.asReadonly();

  /** A server render leaves it idle. */
  readonly clinvar = rxResource({
    // Undefined params keep the resource idle, and `||` makes an empty transcript id count as
    // none.
    params: () => (this.isBrowser ? this.gene()?.gene.maneSelectRefSeqId || undefined : undefined),
    // The genome is not tracked here. A change of it still gets through, since it restarts the
    // search, which empties `gene` and then fills it again.
    stream: ({ params }) => this.service.clinvarByTranscript(params, this.searchParams().genome),
  });
  readonly clinvarVariants = computed(() => (this.clinvar.hasValue() && this.clinvar.value()) || []);
  readonly thresholdFreq = computed(() => thresholdFreq(this.clinvarVariants()));

  readonly geneJson = computed(() => {
    const { symbol, hgncId } = this.gene()?.gene ?? {};
    if (!symbol) return undefined;
    // `createUrlTree` encodes the symbol and `prepareExternalUrl` puts the base href before it, so
    // `baseUrl` has to supply just what comes before that path.
    const path = this.location.prepareExternalUrl(this.router.createUrlTree(['/gene', symbol]).toString());
    return buildGeneJsonLd({ name: symbol, hgncId: hgncId ? `${hgncId}` : undefined, url: environment.baseUrl + path });
  });

  private readonly searchParams: Signal<{ query: string; genome: string }>;

  constructor(query: Signal<string>, genome: Signal<string>) {
    this.searchParams = computed(() => ({ query: query(), genome: genome() }));
  }

  private handleSearchSuccess(record: GeneSearchResult): void {
    this.lastFailure.set(undefined);
    this.updateSeoTags(record);
    this.handleRedirection(record);
  }

  private updateSeoTags({ title, userQuery, description, canonicalUrl }: GeneSearchResult): void {
    // `||` rather than `??`, so that an empty title also falls through to what the user typed.
    this.seo.setTitle(title || userQuery || 'Mirevo');
    this.seo.setDescription(description || 'description');
    if (canonicalUrl) this.seo.createLinkForCanonicalURL(canonicalUrl);
  }

  private handleRedirection({ redirectUrl }: GeneSearchResult): void {
    if (!redirectUrl) return;
    this.seo.status(404);
    void this.router.navigateByUrl(redirectUrl);
  }

  private handleSearchError(errorDetails: unknown, query: string): void {
    // Anything but an HTTP error, such as an exception thrown while the answer is handled, has no
    // status to judge by and gets the general problem.
    const isAnswer = errorDetails instanceof HttpErrorResponse;
    this.lastFailure.set(
      isAnswer ? this.handleHttpError(errorDetails, query) : { problem: NOT_RECOGNIZED, errorDetails },
    );
  }

  private handleHttpError(errorDetails: HttpErrorResponse, query: string): SearchFailure {
    const problem = knownProblem(errorDetails.status, query);
    if (!problem) return { problem: otherProblem(errorDetails), errorDetails };
    // Reached only for a status that `knownProblem` has a page for. Other failures leave the
    // status of the page untouched.
    this.seo.status(errorDetails.status);
    return { problem, reason: causeText(errorDetails, ''), errorDetails };
  }
}
