/*
 * Shows cases a page at a time and plays the server with a timer. All results come through
 * performSearch, which the constructor calls for the first page. It raises the loading flag, waits
 * for the answer and stores the rows and the total, from which the page count and the shown range
 * follow. The filters are read as a search starts, so editing them changes no results until the
 * next one.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideMenu, lucideSearch, lucideSearchX } from '@ng-icons/lucide';
import { finalize, map, type Observable, timer } from 'rxjs';
import { KeepFocus } from '../../frame/directives/keep-focus';
import {
  type CaseFilters,
  findCasePage,
  type MockCase,
  type MockCasePage,
  NO_FILTERS,
  PRIORITIES,
  STATUSES,
} from './case-list';

const LATENCY_MS = 3000;

/**
 * The Record type demands a color for each status, so a new status fails to compile until it has
 * one. The same holds for the priorities below.
 */
const STATUS_COLORS: Readonly<Record<MockCase['status'], string>> = {
  Open: 'text-warning',
  'In Progress': 'text-info',
  Resolved: 'text-success',
  Closed: 'text-secondary',
};
const PRIORITY_COLORS: Readonly<Record<MockCase['priority'], string>> = {
  Low: 'bg-track-green',
  Medium: 'bg-track-yellow',
  High: 'bg-track-orange',
  Critical: 'bg-track-red',
};

/** The user's cases, a page at a time, from a backend that is played here. */
@Component({
  selector: 'app-samples-list-mockup-3',
  imports: [FormField, KeepFocus, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideMenu, lucideSearch, lucideSearchX })],
  host: { class: 'mx-auto flex max-w-7xl flex-col gap-4 sm:p-4' },
  templateUrl: './samples-list-mockup-3.component.html',
})
export class SamplesListMockup3Component {
  private readonly destroyed = inject(DestroyRef);

  protected readonly statuses = STATUSES;
  protected readonly priorities = PRIORITIES;
  protected readonly statusColors = STATUS_COLORS;
  protected readonly priorityColors = PRIORITY_COLORS;
  protected readonly pageSize = 10;

  private readonly filters = signal(NO_FILTERS);
  protected readonly filterForm = form(this.filters);
  protected readonly showAdvancedFilters = signal(false);
  /** A narrow window hides the fields until they are asked for. */
  protected readonly showMobileFilters = signal(false);

  protected readonly isLoading = signal(false);
  protected readonly results = signal<readonly MockCase[]>([]);
  protected readonly totalResults = signal(0);
  protected readonly currentPage = signal(1);
  /**
   * At least 1, so that an empty result still has a page: 0 / 10 is 0, and the fallback makes it
   * 1. With 41 results it is 5.
   */
  protected readonly totalPages = computed(() => Math.ceil(this.totalResults() / this.pageSize) || 1);
  /**
   * Counted from one: page 3 of 25 results gives 21 to 25, as the end of 30 is cut to the total.
   */
  protected readonly shownRange = computed(() => ({
    first: (this.currentPage() - 1) * this.pageSize + 1,
    last: Math.min(this.currentPage() * this.pageSize, this.totalResults()),
  }));

  constructor() {
    this.performSearch(1);
  }

  protected performSearch(page: number): void {
    // A call during a running search is dropped, not queued, so two answers can't overtake each
    // other.
    if (this.isLoading()) return;
    this.isLoading.set(true);
    // The page number moves at once, while the old rows and total stay until the answer comes.
    this.currentPage.set(page);
    // finalize lowers the flag after success, failure and destruction alike. Without it a failure
    // would block later searches at the check above. The DestroyRef is passed in because this
    // method may also run outside an injection context.
    this.mockBackendService(this.filters(), page, this.pageSize)
      .pipe(
        takeUntilDestroyed(this.destroyed),
        finalize(() => this.isLoading.set(false)),
      )
      .subscribe({
        next: ({ data, total }) => {
          this.results.set(data);
          this.totalResults.set(total);
        },
        // The last good rows and total stay in place after a failure.
        error: (cause) => console.error('Failed to fetch results', cause),
      });
  }

  private mockBackendService(filters: CaseFilters, page: number, pageSize: number): Observable<MockCasePage> {
    return timer(LATENCY_MS).pipe(map(() => findCasePage(filters, page, pageSize)));
  }
}
