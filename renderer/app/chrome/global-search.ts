/*
 * Runs the search box: submitted text goes to the server, and the answer becomes a navigation, a
 * list of samples to choose from, or an error message. The server's reply is sorted into one of
 * these by searchOutcome, while failed requests get their text from searchFailureText. One
 * subscription at a time is kept, and its end, however it comes, switches the spinner off.
 */
import { Location } from '@angular/common';
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import type { Subscription } from 'rxjs';
import type { NamedSample } from '#shared/api/variants';
import { GenomeVersion, memberFor } from '#shared/enumerations';
import { AppApiService } from '../../frame/api/app-api-service';
import { NamedSamples } from '../../variant/pages/named-samples';
import { searchFailureText, searchOutcome } from './search-outcome';

/**
 * The list and the error occupy the same place under the box. They do not show together: a new
 * search clears the list first, and an answer with several samples clears the error as it fills
 * the list.
 */
@Component({
  selector: 'app-global-search',
  imports: [NamedSamples, NgIcon],
  viewProviders: [provideIcons({ lucideSearch })],
  host: { class: 'relative w-full max-w-2xl' },
  template: `
    <form
      role="search"
      aria-label="Mirevo"
      class="join w-full"
      (submit)="$event.preventDefault(); onSearchSubmit(text.value, genome.value)"
    >
      <select #genome class="select join-item w-20 shrink-0 select-sm" aria-label="Genome">
        <option>hg38</option>
        <option [selected]="currentGenome === 'hg19'">hg19</option>
      </select>
      <input
        #text
        type="search"
        class="input join-item w-full min-w-0 input-sm"
        aria-label="Variant or gene"
        placeholder="Type variant or gene like: chr7-69599651-A-G or MTHFR"
      />
      <button class="btn join-item btn-sm" aria-label="Search">
        @if (searchLoading()) {
          <span class="loading loading-xs loading-spinner"></span>
        } @else {
          <ng-icon name="lucideSearch" size="14" />
        }
      </button>
    </form>
    @if (namesakes(); as samples) {
      <div class="popup absolute inset-x-0 top-full z-30 mt-1 max-h-96 overflow-y-auto">
        <app-named-samples [samples]="samples" (picked)="namesakes.set(undefined)" />
        <button type="button" class="btn m-1 ml-auto flex btn-xs" (click)="namesakes.set(undefined)">Dismiss</button>
      </div>
    }
    @if (searchErrorMsg()) {
      <div
        class="popup absolute inset-x-0 top-full z-30 mt-1 flex flex-wrap items-start justify-between gap-2 px-3 py-2"
      >
        <p role="alert" class="wrap-anywhere whitespace-pre-line text-error">{{ searchErrorMsg() }}</p>
        <button type="button" class="btn btn-xs" (click)="searchErrorMsg.set('')">Dismiss</button>
      </div>
    }
  `,
})
export class GlobalSearch {
  private readonly api = inject(AppApiService);
  private readonly router = inject(Router);
  /**
   * The latest search, kept so that the next one can cancel it.
   */
  private running?: Subscription;

  /**
   * Read once when the box is created, as the preselected genome; the form submits whatever the
   * select holds by then. An address without '/hg19/' gives hg38.
   */
  protected readonly currentGenome = inject(Location).path().includes('/hg19/') ? 'hg19' : 'hg38';
  protected readonly searchLoading = signal(false);
  protected readonly searchErrorMsg = signal('');
  protected readonly namesakes = signal<NamedSample[] | undefined>(undefined);

  protected onSearchSubmit(text: string, genome: string): void {
    // Empty text changes nothing, and a search already under way goes on.
    if (!text) return;
    // A slow answer to an earlier text must not open its page under this one.
    this.running?.unsubscribe();
    // Must follow the unsubscribe, whose teardown sets this to false; the other way round, the new
    // search would run without a spinner.
    this.searchLoading.set(true);
    this.namesakes.set(undefined);
    this.running = this.api.search(text, memberFor(GenomeVersion, genome)).subscribe({
      next: (answer) => {
        const outcome = searchOutcome(answer?.parsedQueries?.[0]);
        // Any answer that is not a refusal also wipes the message of an earlier search, which
        // stays up until then.
        this.searchErrorMsg.set(outcome.kind === 'refused' ? outcome.message : '');
        if (outcome.kind === 'several') this.namesakes.set(outcome.samples);
        if (outcome.kind === 'found') void this.router.navigateByUrl(outcome.url);
      },
      error: (failure: HttpErrorResponse) => this.searchErrorMsg.set(searchFailureText(text, failure)),
    });
    // Teardown runs on completion, error and cancelling alike, and at once if the request has
    // already ended.
    this.running.add(() => this.searchLoading.set(false));
  }
}
