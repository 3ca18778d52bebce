/*
 * Joins the filter bar, sidebar, grid, footer and menus around one page of rows. Three helpers
 * share its state: `query` makes the next query from the bound one, `layout` holds the columns,
 * and `marks` holds ticks, highlight and what is open for a row. Control runs in a loop: an action
 * emits a query, the host binds it back with its rows, and `offset`, `totalRows` and `emptyReason`
 * follow from those inputs. The page size is also set locally, ahead of the host. Unsent comments
 * live in `UnsentTexts`, so closing the form does not lose them.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronLeft, lucideChevronRight } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import type { FilterPreset } from '#shared/filter-preset';
import { allOf, type QueryNode, type StructuredQuery } from '#shared/query-model';
import type { OrganizationRef } from '#shared/sample';
import type { BackendViewPreset, ExportFormat, SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import type { VariantKey } from '#shared/workspace';
import { followDrag } from '../../frame/browser/follow-drag';
import { withdrawReport } from '../../frame/boot/global-error-handler';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { clamp } from '../../frame/format/clamp';
import { type TextSignal, UnsentTexts } from '../../frame/loading/unsent-texts';
import { VariantsTableFilterBar } from '../../query/bar/variants-table-filter-bar';
import { toBuilderColumns } from '../../query/builder-columns';
import { VariantsTableFilterComponent } from '../../query/column-filter/variants-table-filter';
import type { RowId, TableRow } from '../../query/columns/cell-value';
import { mapColumnTypeToDataType, type TableColumn } from '../../query/columns/table-column';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { GeneNamesService } from '../../query/genes/gene-names-service';
import { otherPersonText } from '../../query/presets/asked-person';
import { FilterPresetDialog } from '../../query/presets/filter-preset-dialog';
import type { PresetDialogRequest } from '../../query/presets/variants-table-filter-presets';
import { sameContent, toExtendedQuery, topMembers } from '../../query/query-nodes';
import type { ReadVariant } from '../../query/suggestions/suggest-item';
import { toViewPresetColumns } from '../columns/column-layout';
import { hasSeveralSamples } from '../columns/other-samples';
import { ColumnAbout } from '../dialogs/column-about';
import { ExportFormatDialog } from '../dialogs/export-format-dialog';
import { DEFAULT_PAGE_SIZE, TableFooter, totalByPage } from '../footer/table-footer';
import { type CellAt, type ColumnAt, DataGrid } from '../grid/data-grid';
import { CellContextMenu } from '../menus/cell-context-menu';
import { type HeaderAction, HeaderMenu } from '../menus/header-menu';
import { belowElement, PointPopup } from '../menus/point-popup';
import { ViewPresetDialog } from '../presets/view-preset-dialog';
import { AddVariantPopup } from '../row-actions/add-variant-popup';
import { RowActionsBar } from '../row-actions/row-actions-bar';
import {
  type AddToWorkspaceEvent,
  type BulkAction,
  rowComment,
  type SelectedRowsAction,
  type VariantNote,
} from '../row-actions/workspace-events';
import { markingKeysOf, type RowIdentity } from '../rows/variant-key';
import { SIDEBAR_WIDTH, type SidebarPanel, TableSidebar } from '../sidebar/table-sidebar';
import { exportRows } from './export-rows';
import { LayoutState, type TableLayout } from './layout-state';
import { QueryActions } from './query-actions';
import { RowMarks } from './row-marks';

/**
 * Stands in until the host binds a query. It names no offset and no page size, so these fall back
 * to 0 and `DEFAULT_PAGE_SIZE`.
 */
const DEFAULT_QUERY: StructuredQuery = {
  conditions: allOf(),
  orderByColumns: [{ name: 'pos', ascending: true, nullsLast: true }],
};

/** In which way a file writes a variant is known of its loaded rows alone. */
const TYPED_EARLY =
  'The variant was typed while the file was loading. Type it again: the file may write it in another way.';

/**
 * A dialog that is dismissed this way gives no result, so whoever opens one with these options
 * must take undefined for "do nothing".
 */
const DISMISSIBLE = { closeOnBackdrop: true, showCloseButton: true };

/** One page of a table database. It fetches nothing: every action becomes a new query or an event for its host. */
@Component({
  selector: 'app-data-table-view',
  imports: [
    AddVariantPopup,
    CellContextMenu,
    DataGrid,
    FilterPresetDialog,
    HeaderMenu,
    NgIcon,
    PointPopup,
    RowActionsBar,
    TableFooter,
    TableSidebar,
    VariantsTableFilterBar,
    ViewPresetDialog,
  ],
  viewProviders: [provideIcons({ lucideChevronLeft, lucideChevronRight })],
  templateUrl: './data-table-view.component.html',
  host: { class: 'flex h-full min-h-0 min-w-0 flex-1 overflow-clip bg-base-100' },
})
export class DataTableView {
  private readonly dialogService = inject(DialogService);
  private readonly saveAsXlsxService = inject(SaveAsXlsxService);
  private readonly unsentTexts = inject(UnsentTexts);
  private readonly toastr = inject(ToastrService);
  private readonly geneNames = inject(GeneNamesService);
  /**
   * `performAction` runs outside an injection context, where `afterNextRender` needs an injector
   * handed to it.
   */
  private readonly injector = inject(Injector);
  private readonly grid = viewChild.required(DataGrid);
  private readonly sidebar = viewChild.required(TableSidebar);

  readonly rowData = input<readonly TableRow[]>([]);
  readonly isLoading = input(false);
  readonly fetchError = input<string | null>();
  /** Set while only this many rows from the beginning of the file are searched. */
  readonly firstRows = input<number>();
  /** Said of a table without rows that nothing filters. */
  readonly noRowsText = input('This table has no rows.');
  /**
   * Null and undefined both mean unknown, whereas 0 is a count. Test it with `??` or `== null`,
   * not for truth.
   */
  readonly exactTotalCount = input<number | null>();
  readonly isLoadingExactCount = input(false);
  /** Each new list replaces the user's order, visibility, pins and widths. */
  readonly columnsAvailableInput = input<TableColumn[]>([]);
  readonly filterPresets = input<FilterPreset[]>([]);
  readonly semanticDescriptor = input<SemanticDescriptor | null>();
  readonly viewPresets = input<ViewPreset[]>([]);
  readonly failedPresets = input({ filters: false, views: false });
  readonly backendViewPresets = input<BackendViewPreset[]>([]);
  readonly enableExportAll = input(false);
  readonly sampleId = input<string>();
  readonly databaseId = input<string>();
  readonly samplePhenotypeHO = input<readonly { id: string; name: string }[]>([]);
  readonly sampleOrganizations = input<OrganizationRef[]>([]);
  readonly variantActionsEnabled = input(false);
  /** Why no row can be added, on a page that has nothing to add it to. */
  readonly addingRefused = input<string>();
  /** Why the notebook takes no changes: it is shown instead of the form. */
  readonly notebookClosed = input<string>();
  readonly workspaceVariantKeys = input<readonly VariantKey[]>([]);
  /**
   * While this is empty, no row counts as held, whatever keys the workspace has.
   */
  readonly identifierColumnIds = input<string[]>([]);
  readonly extentColumnIds = input<RowIdentity['extentColumnIds']>();
  /** The base of every query that is emitted; the host stores that and binds it back. */
  readonly structuredQuery = input(DEFAULT_QUERY);
  readonly initialAppliedViewName = input<string | null>();
  /** The file's build; "hg38" when none is given. */
  readonly genomeBuild = input<string | null>();
  /** Kept by a host that outlives this view, as the query is: that alone would leave an empty table without a word. */
  readonly readVariants = model<readonly ReadVariant[]>([]);

  readonly structuredQueryChanged = output<StructuredQuery>();
  readonly pageSizeChanged = output<number>();
  /** The whole list, whenever the visible columns may be others. */
  readonly columnsChanged = output<TableColumn[]>();
  /** Every change of the layout, for a host that outlives this view. It calls for no new rows. */
  readonly layoutChanged = output<TableLayout>();
  readonly addToWorkspace = output<AddToWorkspaceEvent>();
  readonly removeFromWorkspace = output<RowId>();
  readonly selectedRowsAction = output<SelectedRowsAction>();
  readonly openDetailsRowId = output<RowId>();
  /** A click has opened this row's actions. */
  readonly rowChosen = output<RowId>();
  readonly openIgvRowId = output<RowId>();
  readonly exportAllPages = output<ExportFormat>();
  readonly exactCountRequested = output();
  readonly loadFilterPreset = output<FilterPreset>();
  readonly deleteFilterPreset = output<string>();
  readonly deleteViewPreset = output<string>();
  readonly filterPresetsRefreshed = output();
  readonly viewPresetsRefreshed = output();

  /**
   * `layout` is initialised after this field, so its columns are passed as a function that is
   * called later. Reading them here would fail.
   */
  protected readonly query = new QueryActions(
    this.structuredQuery,
    (query) => this.structuredQueryChanged.emit(query),
    () => this.layout.columns(),
    (mistake) => withdrawReport(this.toastr, mistake),
  );
  /**
   * The inputs are passed as signals and not as values, because nothing is bound to them yet when
   * the fields are initialised.
   */
  protected readonly layout = new LayoutState({
    columns: this.columnsAvailableInput,
    viewName: this.initialAppliedViewName,
    onChange: (layout) => this.layoutChanged.emit(layout),
    onVisibilityChange: (columns) => this.columnsChanged.emit(columns),
  });
  /**
   * Row numbers mean something within one database only, so the marks are tied to this pair of
   * ids. As JSON, a missing id becomes null and the two parts cannot run into each other.
   */
  protected readonly marks = new RowMarks(() => JSON.stringify([this.sampleId(), this.databaseId()]), this.rowData);

  protected readonly totalRows = computed(() => {
    // While only the beginning of the file is searched, a count covers that part, so it must not
    // pass for the total, even if it is exact.
    if (this.firstRows() !== undefined) return null;
    const page = { offset: this.offset(), rowCount: this.rowData().length, pageSize: this.pageSize() };
    // Without an exact count the page itself may settle it: 3 rows at offset 200 with room for
    // more make 203.
    return this.exactTotalCount() ?? totalByPage(page);
  });

  /**
   * A computed value of its own, because `structuredQuery` is a new object with each query. An
   * equal number notifies nobody, so a size just chosen by the user survives a new query that
   * still has the old one. Read straight from the query, it would be reset each time.
   */
  private readonly hostPageSize = computed(() => this.structuredQuery().pageSize ?? DEFAULT_PAGE_SIZE);
  protected readonly pageSize = linkedSignal(this.hostPageSize);
  protected readonly offset = computed(() => this.structuredQuery().offset ?? 0);
  /** Behind it, "Next page" leads ever further from the last row. */
  private readonly firstEmptyOffset = linkedSignal<[offset: number, isEmpty: boolean, isLoading: boolean], number>({
    source: () => [this.offset(), this.rowData().length === 0, this.isLoading()],
    computation: ([offset, isEmpty, isLoading], previous) => {
      // During loading the rows may still belong to the page before, so they say nothing about the
      // new offset. The first run has no previous value and goes on.
      if (isLoading && previous) return previous.value;
      // Empty pages at 100 and then 200 give min(200, 100) = 100. A page with rows sets it back to
      // Infinity, which no offset equals.
      return isEmpty ? Math.min(offset, previous?.value ?? Infinity) : Infinity;
    },
  });
  /**
   * The causes are tried in order: a page too far on, a table that nothing filters, and last what
   * is known about the conditions. An offset above 0 comes first, since the page may be empty
   * whatever the filter is.
   */
  protected readonly emptyReason = computed(() => {
    if (this.offset() > 0) {
      const total = this.exactTotalCount();
      // With a total of 90 and pages of 100, offset 100 gives 0 < 90, so the page before has rows.
      // Offset 400 gives 300, which is not below 90. Without a total, only the first offset found
      // empty is taken to lie just behind the last page.
      const isNext =
        total == null ? this.offset() === this.firstEmptyOffset() : this.offset() - this.pageSize() < total;
      return isNext ? 'The last page was the one before.' : 'The last page lies further back.';
    }
    const conditions = topMembers(this.structuredQuery().conditions);
    if (conditions.length === 0) return this.noRowsText();
    // There is no value while the lookup is idle, running or failed. The text then goes without
    // the names.
    const missed = this.missedNames.hasValue() ? this.missedNames.value() : [];
    // Compared by content, since the host may bind back a copy of the conditions.
    const isApplied = (node: QueryNode) => conditions.some((one) => sameContent(one, node));
    // A note counts only while all conditions of its variant are among the top members of the
    // filter. Further conditions beside them do no harm.
    const reasons = [
      ...missed.map(({ name, symbol }) => `This file calls ${symbol} by another name: ${name}.`),
      ...this.readVariants().flatMap((read) => (read.conditions.every(isApplied) ? read.readNote : [])),
    ];
    // The set drops a reason given twice, and the filter drops empty notes. An empty result means
    // that nothing particular is known, and the general hint about filters is shown.
    return [...new Set(reasons)].filter(Boolean).join(' ');
  });
  /**
   * Undefined params keep the resource idle. The lookup starts only for an empty page that has
   * finished loading without an error and whose two ids are known. A later change of the
   * conditions or columns starts it again.
   */
  private readonly missedNames = resource({
    params: () => {
      const [sampleId, databaseId] = [this.sampleId(), this.databaseId()];
      const isEmpty = this.rowData().length === 0 && !this.isLoading() && !this.fetchError();
      if (!isEmpty || !sampleId || !databaseId) return undefined;
      const { conditions } = this.structuredQuery();
      return { sampleId, databaseId, conditions, columns: this.columnsAvailableInput() };
    },
    loader: ({ params }) => this.geneNames.missedNames(params),
  });

  /**
   * Yields the row numbers on this page whose variant is in the workspace. A row may have several
   * marking keys, and one match is enough: a row with `pos` 1001 is held if the workspace has
   * `{"pos":"1001"}` and `pos` is the identifier. The early check saves building keys where none
   * could match.
   */
  protected readonly heldRowIds = computed(() => {
    const keys = new Set(this.workspaceVariantKeys());
    const identity = { identifierColumnIds: this.identifierColumnIds(), extentColumnIds: this.extentColumnIds() };
    const canBeHeld = this.variantActionsEnabled() && keys.size > 0 && identity.identifierColumnIds.length > 0;
    const held = canBeHeld
      ? this.rowData().filter((row) => markingKeysOf(row, identity).some((key) => keys.has(key)))
      : [];
    return new Set(held.map((row) => row._row_number));
  });

  protected readonly headerMenu = signal<ColumnAt | null>(null);
  protected readonly cellMenu = signal<CellAt | null>(null);
  protected readonly hideCellMenu = () => this.cellMenu.set(null);

  protected readonly sidebarVisible = signal(false);
  protected readonly sidebarWidth = signal(SIDEBAR_WIDTH.initial);
  protected readonly isResizingSidebar = signal(false);

  protected readonly filterPresetDialog = signal<PresetDialogRequest<FilterPreset> | null>(null);
  protected readonly viewPresetDialog = signal<PresetDialogRequest<ViewPreset> | null>(null);
  protected readonly conditionsForSave = computed(() => toExtendedQuery(this.structuredQuery()));
  protected readonly builderColumns = computed(() => toBuilderColumns(this.layout.columns()));
  /** Said of a family alone, and for as long as the saved conditions are there. */
  protected readonly otherPerson = computed(() => {
    // An empty string means no notice. The preset, the columns and the conditions are read as
    // signals, so the notice follows a change in each of them.
    const preset = this.query.loadedPreset();
    if (!preset || !hasSeveralSamples(this.layout.columns())) return '';
    return otherPersonText(preset, this.builderColumns(), this.structuredQuery().conditions);
  });
  protected readonly columnsForSave = computed(() => toViewPresetColumns(this.layout.columns()));

  constructor() {
    // The toast belongs to a service that outlives this view, so it would stay on screen after the
    // table is gone.
    inject(DestroyRef).onDestroy(() => this.query.forgetMistake());
  }

  /** What was said of the same conditions before is out of date. */
  protected keepReading({ readNote, conditions }: ReadVariant): void {
    // Either part may be missing: the note can be empty, and the second entry is false once the
    // whole file is searched. Filtering keeps a stray space or the word "false" out of the text.
    const notes = [readNote, this.firstRows() !== undefined && TYPED_EARLY].filter(Boolean);
    const read = { readNote: notes.join(' '), conditions };
    // `sameContent` compares nodes, so the list of conditions is wrapped in one.
    const contentOf = ({ conditions }: ReadVariant) => allOf([...conditions]);
    this.readVariants.update((all) => [...all.filter((one) => !sameContent(contentOf(one), contentOf(read))), read]);
  }

  protected handlePageSizeChange(pageSize: number): void {
    // Set first, so that the footer and the total use the new size at once. No query is emitted
    // here; the host learns of the size by its own output.
    this.pageSize.set(pageSize);
    this.pageSizeChanged.emit(pageSize);
  }

  protected handleLoadFilterPreset(preset: FilterPreset): void {
    // Names the current filter after the preset before the host hears of it. This method emits no
    // query: loading the conditions is left to the host.
    this.query.nameAfter(preset);
    this.loadFilterPreset.emit(preset);
    this.filterPresetDialog.set(null);
  }

  protected onHeaderAction(column: TableColumn, action: HeaderAction): void {
    // Closed before the action runs, so that the menu does not stay open under a dialog.
    this.headerMenu.set(null);
    if (action === 'filter') void this.openFilterDialog(column);
    else if (action === 'addToSort') this.query.addToSort(column.key);
    else if (action === 'about') void this.dialogService.open(ColumnAbout, column, {}, { closeOnBackdrop: true });
    else if (action === 'pin') this.layout.toggleColumnSticky(column.key);
    else if (action === 'hide') this.layout.toggleColumnVisibility(column.key);
    else this.layout.moveColumn(column.key, action);
  }

  protected async openFilterDialog(column: TableColumn): Promise<void> {
    // The values are read once, when the dialog opens.
    const inputs = {
      columnName: column.name,
      columnKey: column.key,
      columnDataType: mapColumnTypeToDataType(column),
      filterPresets: column.filter?.presets ?? [],
      currentQuery: this.structuredQuery(),
      sampleId: this.sampleId(),
      databaseId: this.databaseId(),
    };
    const queries = await this.dialogService.open(VariantsTableFilterComponent, undefined, inputs, DISMISSIBLE);
    // Undefined comes from a dismissed dialog and changes nothing. An empty list is truthy and
    // goes through, replacing the column's filter with no conditions.
    if (queries) this.onColumnFilter({ columnKey: column.key, queries });
  }

  protected onColumnFilter({ columnKey, queries }: { columnKey: string; queries: QueryNode[] }): void {
    // The column can be gone by the time a dialog answers. The filter is then replaced without a
    // list of presets.
    const column = this.layout.columns().find(({ key }) => key === columnKey);
    this.query.replaceColumnFilter(columnKey, queries, column?.filter?.presets);
  }

  protected openSidebarPanel(panel: SidebarPanel): void {
    this.sidebarVisible.set(true);
    // Runs before the next render, so it relies on the sidebar being in the template even while it
    // is hidden.
    this.sidebar().show(panel);
  }

  protected startSidebarResize(press: PointerEvent): void {
    // Taken once at the start, because each `dx` is added to it. From 320, a drag by 400 gives 720
    // and is held at 600; one by -200 gives 120 and is held at 200.
    const start = this.sidebarWidth();
    this.isResizingSidebar.set(true);
    followDrag(
      press,
      (dx) => this.sidebarWidth.set(clamp(start + dx, SIDEBAR_WIDTH.min, SIDEBAR_WIDTH.max)),
      () => this.isResizingSidebar.set(false),
    );
  }

  protected onRowClick({ _row_number: id }: TableRow): void {
    this.marks.toggleHighlight(id);
    if (this.variantActionsEnabled()) this.marks.toggleActionsBar(id);
    // Asked after the toggle, so a click that closes the bar emits nothing.
    if (this.marks.expandedRowId() === id) this.rowChosen.emit(id);
  }

  protected collapseRowActionsBar(): void {
    // Comes before the bar is removed, since the focus may be on one of its buttons and would be
    // lost with it.
    this.grid().keepFocus();
    this.marks.expandedRowId.set(null);
  }

  /**
   * Removes at once only a held row without an unsent comment, in an open notebook. In the other
   * cases the popup opens, which also serves to show why the notebook is closed.
   */
  protected toggleWorkspace({ _row_number: id }: TableRow, anchor: HTMLElement): void {
    // A comment that was begun before the row came into the notebook can still go to it.
    if (this.heldRowIds().has(id) && !this.notebookClosed() && !this.commentOn(Number(id))()?.text) {
      this.removeFromWorkspace.emit(id);
      this.collapseRowActionsBar();
    } else {
      // The popup hands the keyboard back to whatever had it, and the bar will be gone by then.
      this.grid().keepFocus();
      // An object or null, so row 0 is not mistaken for no row.
      this.marks.pendingAdd.set({ rowNumber: Number(id), at: belowElement(anchor) });
    }
  }

  protected commentOn(rowNumber: number): TextSignal {
    // The ids are part of the address, because the same row number in another file is another
    // variant.
    return rowComment(this.unsentTexts, this.sampleId(), this.databaseId(), rowNumber);
  }

  protected confirmAddToWorkspace(rowNumber: number, note: VariantNote): void {
    // Cleared on sending. A text left behind would make the next click on this row, by then held,
    // open the form instead of removing it.
    this.commentOn(rowNumber).set(null);
    this.addToWorkspace.emit({ rowNumber, ...note });
    this.closeWorkspacePopup();
  }

  protected closeWorkspacePopup(): void {
    // The unsent comment is not touched here, so a form that is merely closed finds its text
    // again.
    this.marks.pendingAdd.set(null);
    this.collapseRowActionsBar();
  }

  protected performAction(action: BulkAction): void {
    const rowIds = this.marks.selectedRowIds();
    const refusal = this.addingRefused();
    if (refusal) this.toastr.error(refusal);
    // The host gets its own copy of the set. This one event for the whole selection goes out
    // before the events for the single rows.
    this.selectedRowsAction.emit({ action, rowIds: new Set(rowIds) });
    // A set is walked in the order of insertion, so rows go out in the order ticked, those of
    // other pages included.
    for (const id of rowIds) {
      if (action === 'workspace_add') this.addToWorkspace.emit({ rowNumber: Number(id) });
      else this.removeFromWorkspace.emit(id);
    }
    // A new set and not a cleared one: a signal that keeps the same object notifies nobody.
    this.marks.selectedRowIds.set(new Set());
    // The menu hands the keyboard to its button, which goes with the selection.
    afterNextRender(() => this.grid().focus(), { injector: this.injector });
  }

  protected async onExportCurrentPage(): Promise<void> {
    const format = await this.askExportFormat();
    if (!format) return;
    // Read after the dialog has closed, so it is the page and layout of that moment. Hidden
    // columns are left out.
    const rows = exportRows(this.rowData(), this.layout.visibleColumns());
    if (format === 'xlsx') await this.saveAsXlsxService.saveVisibleAsXlsx(rows, 'mrv-variants.xlsx');
    else await this.saveAsXlsxService.saveVisibleAsCsv(rows, 'mrv-variants.csv');
  }

  protected async onExportAllPages(): Promise<void> {
    const format = await this.askExportFormat();
    // Only the format is passed on, since this view holds no rows but those of its page.
    if (format) this.exportAllPages.emit(format);
  }

  private askExportFormat(): Promise<ExportFormat | undefined> {
    return this.dialogService.open(ExportFormatDialog, undefined, {}, DISMISSIBLE);
  }
}
