/*
 * Keeps a table tab's query, columns, current page and failures as signals, and fetches whatever
 * they need. `initialize` comes first: it starts loading presets, settings and columns, and the
 * first page waits for all of them. Later changes to the query or the database set the signals and
 * end in `fetchRecords`, which cancels the page before it. One abort controller links a page with
 * its exact count, so both end when a newer page is asked for. Rows that were shown are remembered
 * by number, so that they can be fetched in full later.
 */
import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import type { StructuredQuery } from '#shared/query-model';
import type { ColumnConfig, ExportFormat, RecordsPage, SemanticDescriptor, TableRecord } from '#shared/table-database';
import { failureText } from '../../frame/api/failure-text';
import type { RowId, RowValues } from '../../query/columns/cell-value';
import { buildTableColumns, type TableColumn, templateKeysOf } from '../../query/columns/table-column';
import { SavedSqlQueryService } from '../../query/presets/saved-sql-query-service';
import { applyPresetConditions } from '../../query/query-edits';
import type { ReadVariant } from '../../query/suggestions/suggest-item';
import { VBrowserService } from '../../query/vbrowser-service';
import { applyViewPreset } from '../../table/columns/column-layout';
import { SavedColumnsService } from '../../table/presets/saved-columns-service';
import { UserSettingsService } from '../../table/presets/user-settings-service';
import type { TableLayout } from '../../table/view/layout-state';
import { keyColumnIds, type RowIdentity } from '../../table/rows/variant-key';
import { AllPagesExporter } from './all-pages-exporter';
import { SavedPresets } from './saved-presets';
import { buildColumnsAllowList, builtInViewPresets, fittingFilterPresets } from './table-columns';

export interface TableIdentity {
  sampleId: string;
  sourceId: string;
  /** Also the id of the file's source database. */
  fileLocation: string;
  /**
   * Used only to find the default view in the user's settings.
   */
  semanticDescriptor?: SemanticDescriptor | null;
}

/** A row as the user saw it: enough to fetch it again, and to tell whether what comes back is the same row. */
export interface ListedRow {
  rowId: number;
  databaseId: string;
  /**
   * The query of the page that listed the row. The store's own query may have moved on since.
   */
  query: StructuredQuery;
  identifiers: RowValues;
}

/** The query, columns and current page of one table tab. It outlives the table on screen. */
@Injectable()
export class DataStore {
  private readonly tables = inject(VBrowserService);
  private readonly sqlQueries = inject(SavedSqlQueryService);
  private readonly selectedColumns = inject(SavedColumnsService);
  private readonly userSettings = inject(UserSettingsService);
  private readonly exporter = inject(AllPagesExporter);
  private readonly toastr = inject(ToastrService);

  private readonly filters = new SavedPresets('filter', {
    list: () => this.sqlQueries.getAllSqlQueries(),
    delete: (id) => this.sqlQueries.deleteSqlQuery(id),
  });
  private readonly views = new SavedPresets('view', {
    list: () => this.selectedColumns.getEveryViewPreset(),
    delete: (id) => this.selectedColumns.deleteSelectedColumns(id),
  });
  private readonly identity = signal<TableIdentity>({ sampleId: '', sourceId: '', fileLocation: '' });
  /** Every row of the active database that was on screen: a selection may span pages and filters. */
  private readonly listed = new Map<RowId, ListedRow>();
  /**
   * Settles when the presets, settings and columns have been tried, whether or not they loaded.
   * Each page waits for it, so that its request names the columns of the default view or of a
   * reload.
   */
  private columnsReady: Promise<unknown> = Promise.resolve();
  /** Aborted by the next page request, which ends this one and the count of its rows. */
  private pageRequest = new AbortController();
  private failureToast?: number;
  /** A table that nobody sees keeps its failure to itself: the notice would lie over another patient's. */
  private isLeft = false;

  readonly sampleId = computed(() => this.identity().sampleId);
  readonly sourceId = computed(() => this.identity().sourceId);
  readonly fileLocation = computed(() => this.identity().fileLocation);
  readonly activeDatabaseId = signal('');
  readonly structuredQuery = signal<StructuredQuery>({});
  readonly readVariants = signal<readonly ReadVariant[]>([]);
  /**
   * Null before the first page, after a switch to another database and after a failed query.
   * `rowData` is an empty list in all three cases.
   */
  readonly responseRecords = signal<RecordsPage | null>(null);
  readonly isLoading = signal(false);
  readonly fetchError = signal<string | null>(null);
  /**
   * Null until the user asks for a count, and again with each new page request.
   */
  readonly exactTotalCount = signal<number | null>(null);
  readonly isLoadingExactCount = signal(false);
  readonly columnConfig = signal<ColumnConfig | null>(null);
  readonly columnsAvailable = signal<TableColumn[]>([]);
  readonly appliedDefaultViewPresetName = signal<string | null>(null);
  /** The default view's name until the user changes the layout. */
  readonly activeViewName = linkedSignal(this.appliedDefaultViewPresetName);

  /**
   * Guards the methods that fetch for the active database. As `dispose` empties the id, a call
   * that comes after closing returns without a request.
   */
  readonly hasDatabase = computed(() => Boolean(this.sampleId() && this.activeDatabaseId()));
  readonly rowData = computed(() => this.responseRecords()?.records ?? []);
  readonly rowIdentity = computed((): RowIdentity => {
    const config = this.columnConfig();
    return { identifierColumnIds: config?.identifierColumnIds ?? [], extentColumnIds: config?.extentColumnIds };
  });
  readonly backendViewPresets = computed(() => builtInViewPresets(this.columnConfig()));
  readonly filterPresets = computed(() => fittingFilterPresets(this.filters.all(), this.columnsAvailable()));
  readonly viewPresets = this.views.all;
  readonly failedPresets = computed(() => ({ filters: this.filters.hasFailed(), views: this.views.hasFailed() }));

  initialize(identity: TableIdentity): void {
    this.identity.set(identity);
    this.activeDatabaseId.set(identity.fileLocation);
    // The four loads run side by side. Failures of the settings and the columns are logged and
    // swallowed here, since one of them mustn't keep the table from opening. The default view
    // comes last because it needs the views, the settings and the columns together.
    this.columnsReady = Promise.all([
      this.filters.refresh(),
      this.views.refresh(),
      firstValueFrom(this.userSettings.ensureLoaded()).catch((failure: unknown) =>
        console.error('Error loading user settings:', failure),
      ),
      this.loadColumnConfig().catch(logColumnFailure),
    ]).then(() => this.applyDefaultView());
    // Has to follow the assignment above, as it waits for whatever `columnsReady` holds at that
    // moment. It also sets the loading state at once.
    void this.fetchRecords();
  }

  /**
   * Empties the id before aborting, so that nothing started afterwards can send a request. The
   * aborted page ends quietly, as a superseded one does.
   */
  dispose(): void {
    this.activeDatabaseId.set('');
    this.pageRequest.abort();
    this.leave();
  }

  enter(): void {
    this.isLeft = false;
  }

  /**
   * Requests go on, and a failure still lands in `fetchError`, where the table finds it on return.
   * `enter` only allows notices again and doesn't repeat a missed one.
   */
  leave(): void {
    this.isLeft = true;
    this.withdrawFailure();
  }

  /**
   * Replaces the query as a whole, so a caller that changes one part has to pass the rest along,
   * as `updatePageSize` does.
   */
  updateStructuredQuery(query: StructuredQuery): Promise<void> {
    this.structuredQuery.set(query);
    return this.fetchRecords();
  }

  updatePageSize(pageSize: number): Promise<void> {
    return this.updateStructuredQuery({ ...this.structuredQuery(), pageSize });
  }

  loadFilterPreset(preset: FilterPreset): Promise<void> {
    return this.updateStructuredQuery(applyPresetConditions(this.structuredQuery(), preset.conditions));
  }

  /** The list is kept: a table made anew from all columns would show the hidden ones as empty. */
  onColumnsChanged(columns: TableColumn[]): Promise<void> {
    this.setColumns(columns);
    return this.fetchRecords();
  }

  /** Order, pins and widths outlive the table on screen too. The rows stay as they are. */
  keepLayout({ columns, viewName }: TableLayout): void {
    this.setColumns(columns);
    this.activeViewName.set(viewName);
  }

  switchDatabase(databaseId: string, reloadColumns = false): Promise<void> {
    // Another database makes the page and the remembered rows invalid, since a row number counts
    // only within its own database. For the same id both stay until the new page arrives.
    if (databaseId !== this.activeDatabaseId()) {
      this.activeDatabaseId.set(databaseId);
      this.responseRecords.set(null);
      this.listed.clear();
    }
    if (reloadColumns)
      this.columnsReady = this.columnsReady.then(() => this.loadColumnConfig().catch(logColumnFailure));
    // A position in the former database says nothing about this one: offset 200 becomes 0.
    return this.updateStructuredQuery({ ...this.structuredQuery(), offset: 0 });
  }

  /** Whether the table has gained or lost columns since they were loaded. */
  async hasOtherColumns(): Promise<boolean> {
    // Sorted, so that only the set of names counts: pos, gene and gene, pos both become
    // 'gene,pos'.
    const namesOf = ({ columns }: ColumnConfig) =>
      columns
        .map(({ name }) => name)
        .toSorted()
        .join();
    const loaded = this.columnConfig();
    // Without loaded columns there is nothing to compare with, which counts as no change.
    if (!loaded || !this.hasDatabase()) return false;
    const present = await firstValueFrom(this.tables.getDatabaseColumns(this.sampleId(), this.activeDatabaseId()));
    return namesOf(present) !== namesOf(loaded);
  }

  restoreSourceDatabase(): Promise<void> {
    return this.switchDatabase(this.fileLocation());
  }

  /**
   * Asks for the page of the current query and makes it the only one under way. The old request is
   * aborted before its controller is replaced, so the older run finds its own signal aborted and
   * leaves the state to this one. A failure is stored and announced, and the promise still
   * resolves: callers must read `fetchError`.
   */
  async fetchRecords(): Promise<void> {
    if (!this.hasDatabase()) return;
    this.pageRequest.abort();
    this.withdrawFailure();
    this.pageRequest = new AbortController();
    // Held in a local constant because the next call replaces the field. Later checks have to ask
    // about this request, not the newest.
    const { signal: superseded } = this.pageRequest;
    this.isLoading.set(true);
    this.exactTotalCount.set(null);
    this.isLoadingExactCount.set(false);
    try {
      await this.columnsReady;
      // Rows without columns would be drawn as blank lines, so a second failure is the query's.
      if (!this.columnConfig() && !superseded.aborted) await this.loadColumnConfig();
      // Read only after the wait, because the default view or a column reload may have changed the
      // list of columns meanwhile.
      const query = this.structuredQuery();
      const page = await this.search({ ...query, skipCount: true }, superseded);
      // Before the page is set, so that each row on screen can already be looked up.
      this.remember(page, query);
      this.responseRecords.set(page);
      this.fetchError.set(null);
    } catch (failure) {
      // Returns past the last line on purpose: the newer request has set the loading flag and
      // still needs it.
      if (superseded.aborted) return;
      const message = failureText(failure, 'Failed to load records. Please try again.');
      this.fetchError.set(message);
      this.responseRecords.set(null);
      this.announceFailure(message);
    }
    this.isLoading.set(false);
  }

  /**
   * Counts the rows of the current conditions in a request of its own, as pages are fetched with
   * `skipCount`. It borrows the signal of the current page, so the next page request ends it too.
   * A failure is announced but leaves the rows and `fetchError` alone.
   */
  async fetchExactCount(): Promise<void> {
    if (!this.hasDatabase()) return;
    const { signal: superseded } = this.pageRequest;
    this.isLoadingExactCount.set(true);
    try {
      const { conditions } = this.structuredQuery();
      // One row is enough, because only `totalSize` is read from the answer.
      const page = await this.search({ conditions, pageSize: 1, skipCount: false }, superseded);
      this.exactTotalCount.set(page.totalSize ?? null);
    } catch {
      // The newer page request has already cleared the flag, and a newer count may have set it
      // again.
      if (superseded.aborted) return;
      this.announceFailure('Failed to compute exact count.');
    }
    this.isLoadingExactCount.set(false);
  }

  listedRow(rowId: RowId): ListedRow | undefined {
    return this.listed.get(rowId);
  }

  /** The row with its hidden columns too. */
  async getFullRecord({ rowId, databaseId, query }: ListedRow): Promise<TableRecord | null> {
    // Database and query come from the row, not from the present state, so the row is looked up
    // where the user saw it.
    const request = this.tables.getRecordByRowId(this.sampleId(), query, databaseId, rowId);
    return (await firstValueFrom(request)).records[0] ?? null;
  }

  /** In the order of the rows, null for one that is gone. They are all of the active database. */
  async getFullRecords(rows: ListedRow[]): Promise<(TableRecord | null)[]> {
    const [first, second] = rows;
    if (!first) return [];
    // A single row goes through its own query, while two or more are fetched together by number
    // alone.
    if (!second) return [await this.getFullRecord(first)];
    const ids = rows.map(({ rowId }) => rowId);
    // The database of the first row serves for all, so rows of different databases must not be
    // mixed.
    const { records } = await firstValueFrom(this.tables.getRecordsByRowIds(this.sampleId(), first.databaseId, ids));
    // The answer may come in another order or with gaps. For the numbers 5, 3 and 9 and an answer
    // with 3 and 5, the result is row 5, row 3 and null.
    const byId = new Map(records.map((record) => [record._row_number, record]));
    return ids.map((id) => byId.get(id) ?? null);
  }

  async exportAllPages(format: ExportFormat, force = false): Promise<void> {
    if (!this.hasDatabase()) return;
    // Sample, database, columns and query are all taken before the first wait. The user can switch
    // the table while a dialog is open, and the export still gets what was shown at the click.
    const [sampleId, databaseId] = [this.sampleId(), this.activeDatabaseId()];
    const shown = this.columnsAvailable().filter(({ visible }) => visible);
    const query = { ...this.structuredQuery(), columns: shown.map(({ key }) => key) };
    const page = this.responseRecords();
    // Without a page nothing is known about the file, so that counts as partial and leads to a
    // fresh count.
    const isWhole = page !== null && page.firstRows === undefined;
    const counting = { conditions: query.conditions, pageSize: 1, skipCount: false };
    if (!isWhole && !(await this.exporter.confirmPart(this.tables.searchRecords(sampleId, counting, databaseId))))
      return;
    // May be called twice, the second time with `forced` true after the user has accepted a large
    // export.
    await this.exporter.export(format, force, (forced) =>
      this.tables.exportRecords(sampleId, query, databaseId, format, forced),
    );
  }

  refreshFilterPresets(): Promise<void> {
    return this.filters.refresh();
  }

  refreshViewPresets(): Promise<void> {
    return this.views.refresh();
  }

  deleteFilterPreset(name: string): Promise<void> {
    return this.filters.delete(name);
  }

  deleteViewPreset(name: string): Promise<void> {
    return this.views.delete(name);
  }

  /**
   * Takes the earlier notice down first, so that a store never has more than one on screen.
   */
  private announceFailure(message: string): void {
    this.withdrawFailure();
    if (!this.isLeft) this.failureToast = this.toastr.error(message, 'Error').toastId;
  }

  private withdrawFailure(): void {
    if (this.failureToast !== undefined) this.toastr.remove(this.failureToast);
    this.failureToast = undefined;
  }

  /** Rejects, and takes the request back, as soon as it is superseded. */
  private async search(query: StructuredQuery, superseded: AbortSignal): Promise<RecordsPage> {
    // A signal that is already aborted fires no further event, so the listener below would miss it
    // and the request would go out.
    superseded.throwIfAborted();
    const request = this.tables.searchRecords(this.sampleId(), query, this.activeDatabaseId());
    // An abort ends the stream, which cancels the HTTP request, and `firstValueFrom` then rejects
    // because no value came. Callers tell this from a real failure by asking the signal.
    return firstValueFrom(request.pipe(takeUntil(fromEvent(superseded, 'abort'))));
  }

  private async loadColumnConfig(): Promise<void> {
    if (!this.hasDatabase()) return;
    const config = await firstValueFrom(this.tables.getDatabaseColumns(this.sampleId(), this.activeDatabaseId()));
    const keys = templateKeysOf(config.columns);
    // Without keys there is nothing to look up and the second request is saved. The signals are
    // set only after both answers, so a failure in either leaves the former columns in place.
    const templates = keys.length > 0 ? await firstValueFrom(this.tables.getColumnTemplatesByKeys(keys)) : [];
    // Has to come before `setColumns`, which reads the key columns through `rowIdentity`, and that
    // is derived from this config.
    this.columnConfig.set(config);
    this.setColumns(buildTableColumns(config.columns, templates));
    // Set explicitly, because the linked signal resets itself only when its source changes. If no
    // default view was applied, the source is null already and a name chosen by the user would
    // stay.
    this.activeViewName.set(null);
    this.appliedDefaultViewPresetName.set(null);
  }

  private applyDefaultView(): void {
    const fullName = this.userSettings.defaultViewPresetFor(this.identity().semanticDescriptor);
    const preset = this.viewPresets().find((view) => view.fullName === fullName);
    if (!preset) return;
    // Works on the loaded columns, so it has to run after `loadColumnConfig`.
    this.setColumns(applyViewPreset(this.columnsAvailable(), preset));
    // Also sets `activeViewName`, which is linked to this signal.
    this.appliedDefaultViewPresetName.set(preset.name);
  }

  /**
   * The one place that writes `columnsAvailable`, which keeps the list of columns in the query in
   * step with it. The key columns are passed along so that hidden ones can still be asked for. It
   * doesn't fetch: `keepLayout` relies on that, and the new list takes effect with the next page.
   */
  private setColumns(columns: TableColumn[]): void {
    this.columnsAvailable.set(columns);
    const allowList = buildColumnsAllowList(columns, keyColumnIds(this.rowIdentity()));
    this.structuredQuery.update((query) => ({ ...query, columns: allowList }));
  }

  private remember({ records }: RecordsPage, query: StructuredQuery): void {
    const databaseId = this.activeDatabaseId();
    for (const row of records) {
      // Copies only the key columns: with chrom and pos as keys, a row with chrom 1, pos 500 and
      // depth 30 is remembered with chrom 1 and pos 500.
      const identifiers = Object.fromEntries(keyColumnIds(this.rowIdentity()).map((id) => [id, row[id]]));
      // A row that is listed again replaces its older entry, so the query kept with it is the
      // latest one that showed it.
      this.listed.set(row._row_number, { rowId: row._row_number, databaseId, query, identifiers });
    }
  }
}

/**
 * Only logged, because `fetchRecords` tries the columns once more when there are none, and shows
 * that second failure to the user.
 */
function logColumnFailure(failure: unknown): void {
  console.error('Error loading column config:', failure);
}
