/*
 * Shows the demo samples as a list that can be filtered, paged and ticked, with constants in place
 * of a server. The writable signals hold filters, page, ticks, columns and the open menu; the
 * rows, page numbers and sample request are computed from them, so the handlers only have to set
 * signals. Each filter or page change passes through setPage, which also plays a short loading
 * phase. Ticks are kept by id apart from the filters, so they outlast both kinds of change.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronDown,
  lucideColumns3,
  lucideDownload,
  lucidePlus,
  lucideSearch,
  lucideSlidersHorizontal,
} from '@ng-icons/lucide';
import { FilterSelect } from '../../../samples/list/filter-select';
import { numberAndStepButtons, PageButtons } from '../../../samples/list/page-buttons';
import { ToTop } from '../../parts/to-top';
import { apiQuery, DEMO_SAMPLES, filterSamples, type MockSample, type SampleFilters } from './demo-samples';

const ITEMS_PER_PAGE = 5;
const LOADING_MS = 500;
const NO_FILTERS: SampleFilters = { searchTerm: '', status: '', project: '' };

const COLUMNS = [
  { id: 'project', label: 'Project' },
  { id: 'experimentType', label: 'Experiment Type' },
  { id: 'sequencingId', label: 'Sequencing ID' },
  { id: 'status', label: 'Status' },
  { id: 'reads', label: 'Reads (M)' },
  { id: 'quality', label: 'Avg Quality (Q)' },
] as const;

type ColumnId = (typeof COLUMNS)[number]['id'];

/**
 * The keys double as the choices of the status filter, in this order; Partial makes the lookup of
 * an unlisted status possibly undefined.
 */
const STATUS_COLORS: Partial<Record<string, string>> = {
  Completed: 'text-success',
  'In Progress': 'text-info',
  Pending: 'text-warning',
  Failed: 'text-error',
};

/** A person's samples. What would change them elsewhere only writes to the console. */
@Component({
  selector: 'app-samples-list-page-mockup',
  imports: [FilterSelect, NgIcon, PageButtons, ToTop],
  viewProviders: [
    provideIcons({
      lucideChevronDown,
      lucideColumns3,
      lucideDownload,
      lucidePlus,
      lucideSearch,
      lucideSlidersHorizontal,
    }),
  ],
  host: { class: 'mx-auto flex max-w-7xl flex-col gap-4 p-2' },
  templateUrl: './samples-list-page-mockup.component.html',
})
export class SamplesListPageMockupComponent {
  /**
   * At most one is pending, because setPage starts a timer only while isLoading is false.
   */
  private loadingTimer?: ReturnType<typeof setTimeout>;

  protected readonly filterState = signal(NO_FILTERS);
  protected readonly currentPage = signal(1);
  protected readonly isLoading = signal(false);
  protected readonly showAdvancedFilters = signal(false);
  protected readonly showApiQuery = signal(false);
  /** One at a time: opening a menu closes the other. */
  protected readonly openMenu = signal<'columns' | 'other' | undefined>(undefined);

  protected readonly toggleableColumns = COLUMNS;
  protected readonly visibleColumns = signal<ReadonlySet<ColumnId>>(new Set(COLUMNS.map(({ id }) => id)));
  private readonly selectedIds = signal<ReadonlySet<string>>(new Set());

  protected readonly statuses = Object.keys(STATUS_COLORS);
  protected readonly statusColors = STATUS_COLORS;
  protected readonly uniqueProjects = [...new Set(DEMO_SAMPLES.map(({ project }) => project))].sort();

  protected readonly filteredSamples = computed(() => filterSamples(DEMO_SAMPLES, this.filterState()));
  /**
   * At least 1, so a search without hits still has a page; ten samples make 2 pages, eleven would
   * make 3.
   */
  protected readonly totalPages = computed(() =>
    Math.max(1, Math.ceil(this.filteredSamples().length / ITEMS_PER_PAGE)),
  );
  private readonly firstIndex = computed(() => (this.currentPage() - 1) * ITEMS_PER_PAGE);
  protected readonly paginatedSamples = computed(() =>
    this.filteredSamples().slice(this.firstIndex(), this.firstIndex() + ITEMS_PER_PAGE),
  );
  /**
   * Page 2 of ten samples reads 6 to 10; an empty result reads 0 to 0 rather than 1 to 0.
   */
  protected readonly paginationStart = computed(() => (this.filteredSamples().length > 0 ? this.firstIndex() + 1 : 0));
  protected readonly paginationEnd = computed(() => this.firstIndex() + this.paginatedSamples().length);
  protected readonly pageButtons = computed(() => numberAndStepButtons(this.totalPages(), this.currentPage()));

  /** Also those that a filter hides or that stand on another page. */
  protected readonly selectedSamples = computed(() => DEMO_SAMPLES.filter((sample) => this.isSelected(sample)));
  /**
   * Covers the current page alone, and the length check is needed because every() is true for an
   * empty list.
   */
  protected readonly isAllSelected = computed(
    () => this.paginatedSamples().length > 0 && this.paginatedSamples().every((sample) => this.isSelected(sample)),
  );

  protected readonly apiRequest = computed(() =>
    [
      '# Generated based on your current filters',
      'curl --request GET \\',
      ` --url "https://api.mirevo.example/v1/samples${apiQuery(this.filterState())}" \\`,
      ' --header "Authorization: Bearer YOUR_TOKEN"',
    ].join('\n'),
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.loadingTimer));
  }

  protected isSelected({ id }: MockSample): boolean {
    return this.selectedIds().has(id);
  }

  protected isColVisible(id: ColumnId): boolean {
    return this.visibleColumns().has(id);
  }

  protected updateFilters(change: Partial<SampleFilters>): void {
    // A new object each time, so NO_FILTERS stays unchanged and the computed rows notice.
    this.filterState.update((filters) => ({ ...filters, ...change }));
    // Narrower filters can leave the old page past the end: on page 2, choosing Alpha Genome
    // leaves 4 rows and an empty slice.
    this.setPage(1);
  }

  protected clearFilters(): void {
    this.updateFilters(NO_FILTERS);
  }

  protected setPage(page: number): void {
    this.currentPage.set(page);
    // The page has already changed here; a call during loading neither restarts nor lengthens the
    // running 500 ms.
    if (this.isLoading()) return;
    this.isLoading.set(true);
    this.loadingTimer = setTimeout(() => this.isLoading.set(false), LOADING_MS);
  }

  protected toggleSelection(samples: readonly MockSample[], isTicked: boolean): void {
    // A copy, since a signal set to the same Set object would see no change.
    const ids = new Set(this.selectedIds());
    for (const { id } of samples) {
      if (isTicked) ids.add(id);
      else ids.delete(id);
    }
    this.selectedIds.set(ids);
  }

  protected toggleMenu(menu: 'columns' | 'other'): void {
    // The same menu again closes it, another one replaces it.
    this.openMenu.update((open) => (open === menu ? undefined : menu));
  }

  protected toggleColumn(id: ColumnId): void {
    const ids = new Set(this.visibleColumns());
    // delete() returns false when the id was not there, which means the column was hidden and is
    // now added.
    if (!ids.delete(id)) ids.add(id);
    this.visibleColumns.set(ids);
  }

  protected exportAll(): void {
    console.log('Exporting all filtered samples:', this.filteredSamples());
    alert(`Exporting ${this.filteredSamples().length} samples...`);
  }

  protected actOnSelected(text: string): void {
    console.log(text, this.selectedSamples());
  }

  protected chooseOther(text: string): void {
    this.actOnSelected(text);
    this.openMenu.set(undefined);
  }
}
