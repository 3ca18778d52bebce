import { computed, inject, Injectable, linkedSignal, type ResourceSnapshot, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NEVER, of, switchMap, tap } from 'rxjs';
import type { AnalysisListItem } from '#shared/sample';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { addressForm } from '../address-form';
import type { RangeSelection } from '../range-selection';
import { SamplesService } from '../samples-service';
import {
  addressOf,
  filtersIn,
  filtersSet,
  type ListFilters,
  pageSizeIn,
  type SamplesQuery,
  samplesQueryIn,
} from './list-filters';
import { sortedRows, type Sorting } from './sample-sorting';

interface LoadedPage {
  rows: readonly AnalysisListItem[];
  /** How many rows the earlier pages have. */
  offset: number;
  totalSize: number;
}

/** One visit's page of samples: what the address asks for, the rows that answer it, and those that are ticked. */
@Injectable()
export class SampleList {
  private readonly samples = inject(SamplesService);
  private readonly router = inject(Router);
  private readonly isBrowser = injectIsBrowser();

  readonly address = addressForm({ read: filtersIn, write: (filters) => this.firstPageOf(filters), pauseMs: 400 });
  readonly query = computed(() => samplesQueryIn(this.address.params()));
  readonly isFiltered = computed(() => Object.keys(filtersSet(filtersIn(this.address.params()))).length > 0);

  private readonly load = rxResource({
    params: () => (this.isBrowser ? this.query() : undefined),
    stream: ({ params }) => this.fetch(params),
  });
  readonly isLoading = this.load.isLoading;
  readonly error = computed(() => (this.isLoading() ? undefined : this.load.error()));

  /** The last answer. It outlasts a failure, but is then stale. */
  readonly loaded = linkedSignal<ResourceSnapshot<LoadedPage | undefined>, LoadedPage | undefined>({
    source: this.load.snapshot,
    computation: (next, last) => (next.status === 'resolved' ? next.value : last?.value),
  });
  /** The rows may be such as the filters exclude: nothing may act on them. */
  readonly isStale = computed(() => this.load.status() !== 'resolved');
  readonly totalPages = computed(() => Math.ceil((this.loaded()?.totalSize ?? 0) / this.query().pageSize));

  readonly sorting = signal<Sorting | undefined>(undefined);
  /** In the order on screen. */
  readonly rows = computed(() => sortedRows(this.loaded()?.rows ?? [], this.sorting()));

  /** By public id. A load leaves only those ticked that it shows, so the count is what a command reaches. */
  readonly selection = linkedSignal<LoadedPage | undefined, RangeSelection<string>>({
    source: this.loaded,
    computation: (page, last) => ({
      keys: new Set(page?.rows.map(({ publicId }) => publicId).filter((id) => last?.value.keys.has(id))),
    }),
  });
  readonly selectedRows = computed(() => this.rows().filter(({ publicId }) => this.selection().keys.has(publicId)));

  async search(): Promise<void> {
    if (!(await this.address.go(this.firstPageOf(this.address.draft())))) this.reload();
  }

  goToPage(page: number, pageSize = this.query().pageSize): void {
    void this.address.go(addressOf(this.address.draft(), page, pageSize));
  }

  reload(): void {
    if (this.load.error()) this.load.reload();
    else reloadAfresh(this.load);
  }

  private firstPageOf(filters: ListFilters): ReturnType<typeof addressOf> {
    return addressOf(filters, 1, pageSizeIn(this.address.params()));
  }

  private fetch(query: SamplesQuery) {
    return this.samples.listAnalyses(query).pipe(
      tap({ error: (error) => console.error('Failed to fetch results', error) }),
      switchMap(({ analysis: rows, size: totalSize }) => {
        const page = Math.max(1, Math.ceil(totalSize / query.pageSize));
        if (rows.length > 0 || query.page <= page) {
          return of<LoadedPage>({ rows, totalSize, offset: (query.page - 1) * query.pageSize });
        }
        // Past the end: the load goes on at the last page.
        void this.router.navigate([], { queryParams: { page }, queryParamsHandling: 'merge', replaceUrl: true });
        return NEVER;
      }),
    );
  }
}
