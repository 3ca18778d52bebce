/*
 * Connects the events of a variant table with the notebook, the details panel and the genome
 * browser. An add first makes sure that a notebook exists, then hands the row to the variant
 * store; adds and removals both run under a watcher that gets the row's name for its error toast.
 * Choosing a row and opening its details share one path, which shows the identifiers first and the
 * full record once it has loaded. Counters and a pending promise in the component keep overlapping
 * clicks from mixing their results.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { failureText } from '../../frame/api/failure-text';
import { PageVariantService } from '../../frame/api/page-variant-service';
import { UnsentTexts, write } from '../../frame/loading/unsent-texts';
import type { RowId } from '../../query/columns/cell-value';
import { buildVariantDisplay } from '../../query/columns/row-roles';
import { type AddToWorkspaceEvent, rowComment } from '../../table/row-actions/workspace-events';
import { effectiveVariantType } from '../../table/rows/variant-type';
import { EDITOR_TAB_DATA } from '../editors/editor-tab-data';
import { EditorTitleBar } from '../editors/editor-title-bar';
import { injectTabTitle } from '../editors/tab-title';
import { LayoutStore } from '../layout/layout-store';
import { WorkspaceStore } from '../record/workspace-store';
import { SamplePublicService } from '../sample/sample-public-service';
import { LocusOpener } from '../view/locus-opener';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore, type ListedRow } from './data-store';
import { FailedRows } from './failed-rows';
import { detailsIdOf, locusOf, smallVariantIdOf } from './row-coordinates';
import { TabTable } from './tab-table';
import { VariantStore } from './variant-store';

/** A table whose rows are variants: they go into the notebook, the details panel and the genome browser. */
@Component({
  selector: 'app-workspace-variant-table-editor',
  imports: [EditorTitleBar, TabTable],
  providers: [LocusOpener],
  host: { class: 'flex h-full min-h-0 flex-col' },
  template: `
    @if (showTitleBar()) {
      <app-editor-title-bar [title]="title() || tabTitle() || tab.toolLabel || 'Variants'" />
    }
    <app-tab-table
      [variantActionsEnabled]="true"
      [notebookClosed]="workspaceStore.closedNotice()"
      [workspaceVariantKeys]="workspaceVariantKeys()"
      (addToWorkspace)="addToWorkspace($event)"
      (removeFromWorkspace)="removeFromWorkspace($event)"
      (rowChosen)="followInDetails($event)"
      (openDetailsRowId)="openDetailsOfVariant($event)"
      (openIgvRowId)="openIgvOfVariant($event)"
    />
  `,
})
export class WorkspaceVariantTableEditor {
  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly tabTitle = injectTabTitle();
  private readonly data = inject(DataStore);
  private readonly variants = inject(VariantStore);
  protected readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly layout = inject(LayoutStore);
  private readonly locusOpener = inject(LocusOpener);
  /**
   * Null where no sample service is provided; creating a notebook then skips the refresh of the
   * sample's list.
   */
  private readonly sample = inject(SamplePublicService, { optional: true });
  private readonly pageVariantService = inject(PageVariantService);
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);
  private readonly unsentTexts = inject(UnsentTexts);

  readonly title = input<string>();
  readonly showTitleBar = input(true);

  protected readonly workspaceVariantKeys = computed(() => [...this.variants.held().keys()]);

  private readonly failedAdds = new FailedRows('added to', (message, title) => this.toastr.error(message, title));
  private readonly failedRemovals = new FailedRows('removed from', (message, title) =>
    this.toastr.error(message, title),
  );
  /**
   * Set only while a notebook is being created, so that adds started in the meantime share it.
   */
  private notebookCreation?: Promise<void>;
  private removalToast?: number;
  /**
   * Number of the latest request for details; an answer that carries a lower number is outdated.
   */
  private detailsRequests = 0;
  private hasAskedAhead = false;

  protected addToWorkspace(event: AddToWorkspaceEvent): Promise<void> {
    // The popup has closed by now, so a refusal has to hand back what was typed into it.
    const { rowNumber, comment } = event;
    const typed = comment ? ` with the comment "${comment}"` : '';
    // Fixed before the add starts, so a comment that comes back lands with the sample, file and
    // row it was typed for, even if another file is active by then.
    const draft = rowComment(this.unsentTexts, this.data.sampleId(), this.data.activeDatabaseId(), rowNumber);
    const adding = this.add(event).catch((failure: unknown) => {
      if (comment) write(draft, comment);
      // Thrown on, because the watcher would otherwise take the failed add for a success.
      throw failure;
    });
    return this.failedAdds.watch(this.nameOf(rowNumber) + typed, adding);
  }

  protected removeFromWorkspace(rowId: RowId): Promise<void> {
    return this.failedRemovals.watch(this.nameOf(rowId), this.remove(rowId));
  }

  /** The panel must not show one variant beside the marked row of another, also when it is opened later. */
  protected followInDetails(rowId: RowId): void {
    void this.showDetails(rowId, (...details) => this.viewStore.followDetails(...details));
    // One early search is enough for the life of this component, and an open panel needs none, as
    // it gets the row at once.
    if (!this.layout.rightPanelVisible() && !this.hasAskedAhead) this.askAhead(rowId);
  }

  protected openDetailsOfVariant(rowId: RowId): Promise<void> {
    return this.showDetails(rowId, (...details) => this.viewStore.openDetailsWithRecord(...details));
  }

  private async showDetails(rowId: RowId, show: WorkspaceViewStore['followDetails']): Promise<void> {
    const row = this.data.listedRow(rowId);
    if (!row) return;
    const request = ++this.detailsRequests;
    const { genome, genomeAssumed } = this.variants.file();
    // Passed along only while the genome is unknown: it names the file whose genome is still
    // awaited.
    const awaited = genome ? undefined : this.data.fileLocation();
    try {
      // The page need not wait for the row's hidden columns.
      const id = this.smallVariantIdOf(row);
      // A row without a small variant id skips this step and appears only with its full record.
      if (id) show(id, row.identifiers, this.variants.tableType(), genome, genomeAssumed, awaited);
      const record = await this.variants.fullRecordOf(row);
      // Choosing row 1 and then row 2 leaves the counter at 2, so a late answer for row 1 still
      // holds 1 and is dropped. The same goes for an answer that arrives when no database is left.
      if (request !== this.detailsRequests || !this.data.hasDatabase()) return;
      const columns = this.data.columnsAvailable();
      // Worked out again from the full record, which can hold columns that the listed row lacks;
      // the id below depends on this type.
      const type = effectiveVariantType(columns, record, this.variants.tableType());
      show(detailsIdOf(columns, record, type), record, type, genome, genomeAssumed, awaited);
    } catch (failure) {
      this.toastr.error(failureText(failure, 'Please try again.'), 'The details could not be loaded');
    }
  }

  protected async openIgvOfVariant(rowId: RowId): Promise<void> {
    const row = this.data.rowData().find((record) => record._row_number === rowId);
    if (!row) return;
    // Read before the wait below, since the table may show other rows by the time the file is
    // located.
    const locus = locusOf(this.data.columnsAvailable(), row);
    if (this.viewStore.awaitsGenomeOf(this.data.fileLocation()))
      this.toastr.info('The genome browser opens as soon as this file has said which genome it is on.');
    const file = await this.variants.locatedFile();
    // Without a located file nothing opens.
    if (file) this.locusOpener.open(locus, file);
  }

  /** The service reads its reference tables for the first search: it can do so on the reader's way to "Show Details". */
  private askAhead(rowId: RowId): void {
    const row = this.data.listedRow(rowId);
    const query = row && this.smallVariantIdOf(row);
    if (!query) return;
    // Set only once there is a query to send, so a row without an id leaves the attempt to the
    // next one.
    this.hasAskedAhead = true;
    // The page asks again, and tells of a failure.
    this.pageVariantService.search({ query, genome: this.variants.genome() }).subscribe({ error: () => undefined });
  }

  private smallVariantIdOf({ identifiers }: ListedRow): string | undefined {
    return smallVariantIdOf(this.data.columnsAvailable(), identifiers, this.variants.tableType());
  }

  private async add({ rowNumber, tier, comment }: AddToWorkspaceEvent): Promise<void> {
    if (!this.workspaceStore.workspaceId()) {
      // Two quick adds give one notebook: the first stores the promise and the second awaits the
      // same one. Clearing it at the end, also after a failure, lets a later add try again instead
      // of meeting the old rejection.
      await (this.notebookCreation ??= this.createNotebook().finally(() => (this.notebookCreation = undefined)));
    }
    // Runs only after the creation has succeeded; if that fails, every add waiting for it fails
    // too and reports its own row.
    await this.variants.addVariantToWorkspace(rowNumber, tier, comment);
  }

  private async remove(rowId: RowId): Promise<void> {
    if (!(await this.variants.removeVariantFromWorkspace(rowId))) return;
    // Toasts stay for minutes, and one that says the same hides the next.
    if (this.removalToast !== undefined) this.toastr.remove(this.removalToast);
    // The id is kept so that the next removal can take this toast away first.
    this.removalToast = this.toastr.info('Variant removed from panel.').toastId;
  }

  private async createNotebook(): Promise<void> {
    const { id } = await this.workspaceStore.createWorkspace();
    this.sample?.refreshWorkspaces();
    this.toastr.info('New notebook created for this sample.');
    // Merging keeps the other query parameters of the page. The add does not wait for the
    // navigation.
    void this.router.navigate([], { queryParams: { workspace: id }, queryParamsHandling: 'merge' });
  }

  private nameOf(rowId: RowId): string {
    // A row that is no longer listed has no identifiers; if that leaves the display text empty,
    // row 7 is called "Row 7".
    const identifiers = this.data.listedRow(rowId)?.identifiers ?? {};
    return buildVariantDisplay(this.data.columnsAvailable(), identifiers) || `Row ${rowId}`;
  }
}
