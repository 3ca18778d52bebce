/*
 * Runs the samples list in two designs: a base component, and a subclass that adds a label filter
 * and keeps deleted samples. Rows are filtered and sorted into matches, and these are cut to the
 * current page; the same filters also make the preview of the server query. User actions write to
 * signals, and the computed ones follow. Rows are replaced and not changed in place, since the
 * signals wouldn't notice that. Whether moreFilters is set tells the designs apart throughout.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, linkedSignal, model, signal, type WritableSignal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChartColumn,
  lucideCheck,
  lucideChevronDown,
  lucideChevronUp,
  lucideDatabase,
  lucideDownload,
  lucideFunnel,
  lucidePlus,
  lucideRefreshCw,
  lucideSearch,
  lucideUser,
  lucideUsers,
} from '@ng-icons/lucide';
import { DialogHostComponent } from '../../frame/dialogs/dialog-host';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { CodeHighlightComponent } from '../../frame/widgets/code-highlight';
import { BulkActionConfirmation } from '../../samples/list/bulk-action-confirmation';
import { FilterSelect } from '../../samples/list/filter-select';
import { numberButtons, PageButtons } from '../../samples/list/page-buttons';
import { statusColor } from '../../samples/list/status-color';
import {
  type ExplorerFilters,
  type ExplorerSample,
  filterSamples,
  samplesQuery,
  type SortField,
  sortSamples,
} from './sample-explorer';
import { CURRENT_USER, generateDemoSamples, SAMPLE_TYPES, STATUSES, USERS } from './sample-explorer-data';

/**
 * "as const" gives each value a literal type, so a misspelled action in confirmAction fails to
 * compile.
 */
const BULK_ACTIONS = [
  { label: 'Re-analyze Samples', value: 'reanalyze', intent: 'neutral' },
  { label: 'Update Status', value: 'status', inputLabel: 'New Status', intent: 'neutral' },
  { label: 'Assign to User', value: 'assign', inputLabel: 'Username', intent: 'neutral' },
  { label: 'Delete Samples', value: 'delete', inputLabel: 'Reason for deletion', intent: 'danger' },
] as const;

/**
 * Kept in one place because a subclass doesn't inherit the imports and viewProviders of a
 * component's decorator. Both components have to name them.
 */
const SCREEN = {
  imports: [
    AppDatePipe,
    BulkActionConfirmation,
    CodeHighlightComponent,
    DialogHostComponent,
    FilterSelect,
    NgIcon,
    NgTemplateOutlet,
    PageButtons,
  ],
  viewProviders: [
    provideIcons({
      lucideChartColumn,
      lucideCheck,
      lucideChevronDown,
      lucideChevronUp,
      lucideDatabase,
      lucideDownload,
      lucideFunnel,
      lucidePlus,
      lucideRefreshCw,
      lucideSearch,
      lucideUser,
      lucideUsers,
    }),
  ],
};

/** The list of a user's samples, over rows that are made up anew each time. */
@Component({
  selector: 'app-samples-list-page',
  imports: SCREEN.imports,
  viewProviders: SCREEN.viewProviders,
  templateUrl: './samples-list-page.component.html',
})
export class SamplesListPageComponent {
  /**
   * The filters are models and not plain signals, so that a parent can bind them in both
   * directions.
   */
  readonly searchQuery = model('');
  readonly statusFilter = model('');
  readonly typeFilter = model('');
  readonly assignmentFilter = model<number | null>(null);
  readonly createdAfterFilter = model('');
  readonly createdBeforeFilter = model('');
  readonly actionComment = model('');

  /** What only the second design filters by. It also keeps deleted samples. */
  protected readonly moreFilters?: { label: WritableSignal<string>; includeDeleted: WritableSignal<boolean> };

  protected readonly currentUser = CURRENT_USER;
  /**
   * The ids become text here, while assignmentFilter holds a number. A choice must be turned back
   * into a number, as the filter compares strictly and "3" would match no sample.
   */
  protected readonly assignees = USERS.map(({ id, name }) => ({ value: String(id), label: name }));
  protected readonly statuses = STATUSES;
  protected readonly sampleTypes = SAMPLE_TYPES;
  protected readonly availableActions = BULK_ACTIONS;
  protected readonly pageSizes = [10, 25, 50, 100];
  protected readonly statusColor = statusColor;

  /**
   * Generated at the first read and writable afterwards. A plain signal would generate the rows
   * while the base class sets its fields, when the subclass has not yet set moreFilters. As
   * moreFilters is no signal, setting it after the first read would not generate the rows again.
   */
  protected readonly samples = linkedSignal(() => generateDemoSamples(100, Boolean(this.moreFilters)));
  /**
   * Without a field, the rows keep the order in which they were generated.
   */
  protected readonly sorting = signal<{ field?: SortField; direction: 'asc' | 'desc' }>({ direction: 'asc' });
  protected readonly pageSize = signal(10);
  protected readonly showActionMenu = signal(false);
  protected readonly activeAction = signal<(typeof BULK_ACTIONS)[number] | undefined>(undefined);
  protected readonly showApiPreview = signal(false);
  protected readonly showMobileFilters = signal(false);
  protected readonly showAdvancedFilters = signal(false);

  /**
   * The base design has to pass undefined as the label filter and the second one a string, even a
   * blank one: filterSamples tells the designs apart by that.
   */
  private readonly filters = computed((): ExplorerFilters => ({
    searchQuery: this.searchQuery(),
    statusFilter: this.statusFilter(),
    typeFilter: this.typeFilter(),
    assignmentFilter: this.assignmentFilter(),
    createdAfterFilter: this.createdAfterFilter(),
    createdBeforeFilter: this.createdBeforeFilter(),
    labelFilter: this.moreFilters?.label(),
    includeDeletedFilter: this.moreFilters?.includeDeleted(),
  }));
  /**
   * Goes back to page 1 when a filter or the page size changes, since the old page may lie beyond
   * the new end. Between such changes goToPage can set it freely.
   */
  protected readonly currentPage = linkedSignal({
    source: () => ({ filters: this.filters(), pageSize: this.pageSize() }),
    computation: () => 1,
  });

  private readonly matches = computed(() => {
    const { field, direction } = this.sorting();
    return sortSamples(filterSamples(this.samples(), this.filters()), field, direction);
  });
  protected readonly totalPages = computed(() => Math.ceil(this.matches().length / this.pageSize()));
  /**
   * Counted from one, both ends included: page 3 with 10 rows each and 25 matches has an end of
   * 30, so it runs from 21 to 25.
   */
  protected readonly range = computed(() => {
    const [end, total] = [this.currentPage() * this.pageSize(), this.matches().length];
    return { first: end - this.pageSize() + 1, last: Math.min(end, total), total };
  });
  /**
   * slice counts from zero and leaves its end out, so only the start needs the - 1: 21 to 25
   * becomes slice(20, 25).
   */
  protected readonly shown = computed(() => this.matches().slice(this.range().first - 1, this.range().last));
  protected readonly pageButtons = computed(() => {
    const [current, last] = [this.currentPage(), this.totalPages()];
    return [
      { text: '‹', title: 'Previous', page: current - 1, isDisabled: current === 1 },
      ...numberButtons(last, current),
      { text: '›', title: 'Next', page: current + 1, isDisabled: current === last },
    ];
  });

  /**
   * Rows marked as deleted still count in the total, but not in the other two counters.
   */
  private readonly kept = computed(() => this.samples().filter((sample) => !sample.deleted));
  protected readonly counters = computed(() => [
    { caption: 'Total', count: this.samples().length, look: '' },
    {
      caption: 'Processing',
      count: this.kept().filter((sample) => sample.status === 'In Compute').length,
      look: 'text-warning',
    },
    {
      caption: 'My Cases',
      count: this.kept().filter((sample) => sample.assignedTo === CURRENT_USER.name).length,
      look: 'text-primary',
    },
  ]);
  /**
   * Taken from all rows, not from the matches. A selection thus outlives a change of filter or
   * page, and bulk actions also reach selected rows that are out of sight.
   */
  protected readonly selected = computed(() => this.samples().filter((sample) => sample.selected));
  /**
   * every() is true for an empty list, hence the check of the length.
   */
  protected readonly isAllVisibleSelected = computed(
    () => this.shown().length > 0 && this.shown().every((sample) => sample.selected),
  );

  private readonly query = computed(() => samplesQuery(this.filters(), this.currentPage(), this.pageSize()));
  protected readonly queryText = computed(() => JSON.stringify(this.query(), null, 2));

  protected setSort(field: SortField): void {
    // A new field starts ascending, and the same field again turns the direction round.
    this.sorting.update((last) => ({
      field,
      direction: last.field === field && last.direction === 'asc' ? 'desc' : 'asc',
    }));
  }

  protected goToPage(page: number): void {
    // The arrow buttons carry pages such as 0 or one past the last, and this check refuses them.
    // Without matches there are 0 pages, so none is accepted.
    if (page >= 1 && page <= this.totalPages()) this.currentPage.set(page);
  }

  protected select(samples: readonly ExplorerSample[], selected: boolean): void {
    this.change(samples, { selected });
  }

  protected initiateAction(action: (typeof BULK_ACTIONS)[number]): void {
    this.showActionMenu.set(false);
    // Drops what was typed for an earlier action, so that it isn't taken as the comment on this
    // one.
    this.actionComment.set('');
    this.activeAction.set(action);
  }

  protected confirmAction(): void {
    const action = this.activeAction()?.value;
    console.log(`Executing ${action} with comment: "${this.actionComment()}"`);
    // Logged before the page is reset below, so it names the page that the user was on.
    console.log('Query Context:', this.query());

    const selected = this.selected();
    // Progress belongs to samples in compute, so it starts together with the status.
    if (action === 'reanalyze') this.change(selected, { status: 'In Compute', progress: 0 });
    if (action === 'delete') {
      // The second design keeps the rows and marks them, while the first removes them from the
      // list.
      if (this.moreFilters) this.change(selected, { deleted: true, status: 'Archived' });
      else this.samples.update((samples) => samples.filter((sample) => !sample.selected));
    }
    // Reads the selection anew and clears it on the rows that are left. After a removal there are
    // none, and this changes nothing.
    this.select(this.selected(), false);
    this.currentPage.set(1);
    this.activeAction.set(undefined);
  }

  protected openSample({ id }: ExplorerSample): void {
    console.log('Navigating to sample:', id);
  }

  protected exportSamples(): void {
    console.log('Exporting selected samples as CSV...');
    console.log(this.selected());
  }

  /**
   * Merges the new values into the rows with the given ids and hands the others on as the same
   * objects. As it goes by id and not by identity, a list read before an earlier change still hits
   * the right rows. Ids must therefore be unique.
   */
  private change(changed: readonly ExplorerSample[], news: Partial<ExplorerSample>): void {
    const ids = new Set(changed.map(({ id }) => id));
    this.samples.update((samples) => samples.map((sample) => (ids.has(sample.id) ? { ...sample, ...news } : sample)));
  }
}

/** The same list with fewer lines, filters that fold away, and deleted samples that can be shown. */
@Component({
  selector: 'app-samples-list-mockup-2',
  imports: SCREEN.imports,
  viewProviders: SCREEN.viewProviders,
  templateUrl: './samples-list-page.component.html',
})
export class SamplesListMockup2Component extends SamplesListPageComponent {
  readonly labelFilter = model('');
  readonly includeDeletedFilter = model(false);

  /**
   * Replaces the undefined of the base class. The two models must stand above it, since it reads
   * them as the fields are set.
   */
  protected override readonly moreFilters = { label: this.labelFilter, includeDeleted: this.includeDeletedFilter };
}
