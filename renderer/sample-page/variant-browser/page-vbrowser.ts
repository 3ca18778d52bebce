/*
 * Shows one result file's variants page by page and lets the user filter, sort, choose columns and
 * export. Nearly all actions just change the current query; the rows resource depends on it and
 * asks the server again by itself. Each answer passes through handleApiResponse, which stores the
 * page and settles the columns. State that belongs to a file is made by perFile and falls back to
 * its start value when sample or file name changes, whereas page size, view and saved filters
 * outlast the file.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideX } from '@ng-icons/lucide';
import { firstValueFrom, tap } from 'rxjs';
import { type BrowsedPage, browseVariants, exportBrowsedVariants } from '#shared/api/variant-browser';
import type { FilterPreset } from '#shared/filter-preset';
import type { WhereQueryExtended } from '#shared/query-model';
import { ApiHttp } from '../../frame/api/api-http';
import { path } from '../../frame/api/api-path';
import { ApiService } from '../../frame/api/api-service';
import { causeText, explainedFailure } from '../../frame/api/failure-text';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { LoadState } from '../../frame/loading/load-state';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { ScreenState } from '../../frame/widgets/screen-state';
import { XLSX_FILTERS } from '../../query/export/save-as-xlsx-service';
import { writeConditions } from '../../query/filter-text';
import { orderBy } from '../../query/order-by';
import { otherPersonText } from '../../query/presets/asked-person';
import { SavedSqlQueryService } from '../../query/presets/saved-sql-query-service';
import { applyPresetConditions } from '../../query/query-edits';
import { SavedSqlQueryBrowserComponent } from '../../query/saved-queries/saved-sql-query-browser';
import { DataframeChipsInput } from '../../table/dataframe/dataframe-chips-input';
import type { DataframeColumn } from '../../table/dataframe/dataframe-column';
import { DataframeColumnFilters } from '../../table/dataframe/dataframe-column-filters';
import { DataframePagination } from '../../table/dataframe/dataframe-pagination';
import { DataframeTable } from '../../table/dataframe/dataframe-table';
import { WhoseCalls } from '../../table/dataframe/whose-calls';
import {
  type BrowserColumns,
  columnsFor,
  inOrder,
  NO_COLUMNS,
  withColumnHidden,
  withColumnShown,
} from './browser-columns';
import { fitsColumns, startQuery } from './browser-queries';
import { VariantBox } from './variant-box';
import { VbrowserVariantDetails } from './vbrowser-variant-details';

/** The variants of one result file, full screen. The server filters, sorts, pages and exports them. */
@Component({
  selector: 'app-page-vbrowser',
  imports: [
    DataframeChipsInput,
    DataframeColumnFilters,
    DataframePagination,
    DataframeTable,
    DialogGeneralComponent,
    LoadState,
    NgIcon,
    RouterLink,
    SavedSqlQueryBrowserComponent,
    ScreenState,
    VariantBox,
    WhoseCalls,
  ],
  viewProviders: [provideIcons({ lucideCheck, lucideX })],
  host: { class: 'flex min-h-0 flex-1 bg-base-100 max-sm:flex-col-reverse' },
  templateUrl: './page-vbrowser.component.html',
})
export class PageVbrowserComponent {
  private readonly http = inject(ApiHttp);
  private readonly apiService = inject(ApiService);
  private readonly savedSqlQueryService = inject(SavedSqlQueryService);
  private readonly fileExporter = inject(FileExporter);
  /**
   * Guards the loads below, so that rendering on a server sends no request for variants, sample or
   * filters.
   */
  private readonly isBrowser = injectIsBrowser();

  readonly sampleId = input<string>();
  readonly filename = input<string>();
  readonly bam = input<string>();

  /**
   * Undefined until both inputs are there. A change of either one makes a new object, and that is
   * what resets the state made by perFile, so this has to stand above the fields that use it.
   */
  protected readonly file = computed(() => {
    const [sampleId, filename] = [this.sampleId(), this.filename()];
    return sampleId && filename ? { sampleId, filename } : undefined;
  });
  /**
   * The path tag builds the address from sample and file name; without a bam there is none.
   */
  protected readonly bamWithPrefix = computed(() => {
    const [sampleId, bam] = [this.sampleId(), this.bam()];
    return sampleId && bam ? path`${sampleId}/file/${bam}` : undefined;
  });

  protected readonly currentQuery = this.perFile(startQuery);
  /** The last answer, which stays through the next load and through its failure. */
  protected readonly page = this.perFile<BrowsedPage | undefined>(undefined);
  protected readonly columns = this.perFile<BrowserColumns>(NO_COLUMNS);
  /**
   * No name until a heading is pressed, so no column is marked as sorted although the start query
   * orders by chr.
   */
  protected readonly sorting = this.perFile<{ name?: string; ascending: boolean }>({ ascending: true });
  /** Of anything but the rows. */
  protected readonly errorMsg = this.perFile('');
  protected readonly pageSize = signal(100);
  protected readonly isExporting = signal(false);
  protected readonly displayType = signal<'table' | 'box'>('table');
  protected readonly savedSqlDialog = signal<'browse' | 'create' | undefined>(undefined);
  /**
   * Remembered beside the query, because the conditions alone do not tell which saved filter they
   * came from.
   */
  private readonly loadedFilter = this.perFile<FilterPreset | undefined>(undefined);
  protected readonly savedSqls = signal<readonly FilterPreset[] | undefined>(undefined);

  protected readonly rowDetails = VbrowserVariantDetails;
  protected readonly sql = computed(() => writeConditions(this.currentQuery().conditions, true));
  protected readonly sortingColumn = computed(() =>
    this.columns().columnsAvailable.find(({ name }) => name === this.sorting().name),
  );
  /**
   * Undefined while the filters load, which differs from an empty list, where none fits the
   * columns.
   */
  protected readonly availableSavedSqls = computed(() =>
    this.savedSqls()?.filter((filter) => fitsColumns(filter, this.columns().columnsAvailable)),
  );

  /** Said of a family alone, and for as long as the saved conditions are there. */
  protected readonly otherPerson = computed(() => {
    const [page, filter] = [this.page(), this.loadedFilter()];
    return page?.calls && filter ? otherPersonText(filter, page.fields ?? [], this.currentQuery().conditions) : '';
  });

  /**
   * Another file, page size or query makes new params, which cancels a running request and starts
   * the next. Without a file the params are undefined and nothing is asked.
   */
  protected readonly rows = rxResource({
    params: () => {
      const params = this.isBrowser ? this.file() : undefined;
      return params && { params, query: { pageSize: this.pageSize() }, body: this.currentQuery() };
    },
    // The answer is stored aside as well, because the resource gives up its value when a new load
    // begins, and the table would go blank at every step.
    stream: ({ params: request }) =>
      this.http.call(browseVariants, request).pipe(tap((page) => this.handleApiResponse(page))),
  });
  protected readonly rowsFailure = computed(() => this.rows.error() && causeText(this.rows.error()));

  protected readonly sampleData = rxResource({
    // An empty id or a server render must become undefined, as the resource would take false or an
    // empty text for real params.
    params: () => (this.isBrowser && this.sampleId()) || undefined,
    stream: ({ params: id }) =>
      this.apiService.sampleDetails(id).pipe(tap({ error: () => this.errorMsg.set('Error loading sample data') })),
  });

  constructor() {
    if (this.isBrowser) void this.loadSavedSqlQueries();
  }

  protected sortTable({ name }: DataframeColumn): void {
    // Read before sorting is set, as it compares with the former state. A new column starts
    // ascending, and pressing the same one again turns the direction.
    const ascending = name !== this.sorting().name || !this.sorting().ascending;
    this.sorting.set({ name, ascending });
    // The position in the old order means nothing in the new one, so the list starts at its first
    // row.
    this.currentQuery.update((query) => ({ ...query, orderByColumns: orderBy(name, ascending), offset: 0 }));
  }

  protected showColumn(column: DataframeColumn): void {
    this.columns.update((columns) => withColumnShown(columns, column));
  }

  protected hideColumn(column: DataframeColumn): void {
    this.columns.update((columns) => withColumnHidden(columns, column));
  }

  protected reorderColumns(order: DataframeColumn[]): void {
    this.columns.update((columns) => inOrder(columns, order));
  }

  /** Typed or saved. The table keeps its order. */
  protected loadFilter(filter: WhereQueryExtended | undefined): void {
    this.currentQuery.update((query) => applyPresetConditions(query, filter));
  }

  protected loadSavedFilter(filter: FilterPreset): void {
    this.loadedFilter.set(filter);
    // Goes the same way as a typed filter, so both keep the table's order.
    this.loadFilter(filter.conditions);
  }

  protected goToPage(page: number): void {
    // Pages count from 1: page 3 with 100 rows each starts at offset 200. Page 0 would give -100
    // and is held at 0.
    this.currentQuery.update((query) => ({ ...query, offset: Math.max(0, this.pageSize() * (page - 1)) }));
  }

  /**
   * An offset counted in the old size might not begin a page of the new one, so the table returns
   * to the first page. Both signals change before the resource reacts, which makes one request.
   */
  protected changePageSize(size: number): void {
    this.pageSize.set(size);
    this.goToPage(1);
  }

  protected closeSavedSqlDialog(): void {
    this.savedSqlDialog.set(undefined);
    // The list is read again, since a filter may have been saved while the dialog was open.
    void this.loadSavedSqlQueries();
  }

  protected async saveAllAsXlsx(): Promise<void> {
    // Taken once at the start, so that the request and the name of the saved file agree even if
    // another file is opened during the export.
    const params = this.file();
    if (!params) return this.errorMsg.set('Sample ID and filename are required for export');
    this.errorMsg.set('');
    this.isExporting.set(true);
    try {
      const bytes = await firstValueFrom(this.http.call(exportBrowsedVariants, { params, body: this.currentQuery() }));
      // The first ten characters of the ISO text are the date in UTC, such as 2000-01-31, which
      // can differ from the local day around midnight.
      const name = `variants_export_${params.sampleId}_${params.filename}_${new Date().toISOString().slice(0, 10)}.xlsx`;
      await this.fileExporter.saveBlob(bytes, name, XLSX_FILTERS);
    } catch (failure) {
      // Catches a failed request and a failed save alike; the fixed text is the fallback.
      this.errorMsg.set(causeText(failure, 'Failed to export data. Please try again.'));
    } finally {
      // Runs after failure too, or the page would stay in its exporting state.
      this.isExporting.set(false);
    }
  }

  private handleApiResponse(page: BrowsedPage): void {
    this.errorMsg.set('');
    this.page.set(page);
    // Hands back the same object when the names are unchanged, so paging and sorting leave the
    // chosen columns alone.
    this.columns.update((columns) => columnsFor(page, columns));
  }

  private async loadSavedSqlQueries(): Promise<void> {
    // On failure savedSqls keeps what it had, and the promise rejects with an explanation that
    // carries the cause.
    const filters = await firstValueFrom(this.savedSqlQueryService.getAllSqlQueries()).catch((cause: unknown) => {
      throw explainedFailure('The saved filters could not be loaded.', cause);
    });
    this.savedSqls.set(filters);
  }

  /** Starts anew with every file, so that one patient's rows never stand under another's name. */
  private perFile<Value>(initial: Value) {
    // The signal can be written like any other, but a new file object runs the computation again
    // and discards what was written. The initial value is shared between files, so it must be
    // replaced and not changed in place, as the updates above do.
    return linkedSignal<unknown, Value>({ source: this.file, computation: () => initial });
  }
}
