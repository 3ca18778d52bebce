/*
 * Runs the screen of the samples list: paging, choice of columns, bulk actions, export to a sheet
 * and the dialog with API commands. It provides one SampleList, which the filter bar and the table
 * inject too, so all of them share the address, the loaded rows and the ticked ones. Actions and
 * exports work on that shared state and are held back while the rows are stale. The choice of
 * table columns is kept in the local preferences, that of export columns only in this component.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronUp, lucideDownload, lucideInfo, lucideLayoutGrid, lucidePlus } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { causeText } from '../../frame/api/failure-text';
import { environment } from '../../frame/boot/environment';
import { LocalPreferences } from '../../frame/browser/local-preferences';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { CommandRun } from '../command-run';
import { SampleCommandExecutorApiService } from '../sample-command-executor-api-service';
import { ApiQueryDialogComponent } from './api-query-dialog';
import { BulkActionDialog } from './bulk-action-dialog';
import { BULK_ACTIONS, type SampleBulkAction } from './bulk-actions';
import { ChecklistMenu, UPWARDS } from './checklist-menu';
import { initialVisibleColumns, OPTIONAL_COLUMNS } from './column-layout';
import { PAGE_SIZES } from './list-filters';
import { numberAndStepButtons, PageButtons } from './page-buttons';
import { SampleFilterBar } from './sample-filter-bar';
import { SampleList } from './sample-list';
import { DEFAULT_EXPORT_KEYS, EXPORT_COLUMNS, exportedRows } from './samples-export';
import { SamplesLock } from './samples-lock';
import { SamplesTable } from './samples-table';

@Component({
  selector: 'app-page-samples',
  imports: [
    CdkMenu,
    CdkMenuItem,
    CdkMenuTrigger,
    ChecklistMenu,
    InlineError,
    KeepFocus,
    NgIcon,
    Page,
    PageButtons,
    RouterLink,
    SampleFilterBar,
    SamplesLock,
    SamplesTable,
    ScreenState,
    SignInToSeeComponent,
  ],
  providers: [SampleList],
  viewProviders: [provideIcons({ lucideChevronUp, lucideDownload, lucideInfo, lucideLayoutGrid, lucidePlus })],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './page-samples.component.html',
})
export class PageSamples {
  private readonly preferences = inject(LocalPreferences);
  private readonly dialogs = inject(DialogService);
  private readonly toasts = inject(ToastrService);
  private readonly executor = inject(SampleCommandExecutorApiService);
  private readonly sheets = inject(SaveAsXlsxService);
  protected readonly session = inject(AppSignalStateService);
  /**
   * Comes from this component's own providers, so every visit starts with a new one, and the child
   * components get the same instance.
   */
  protected readonly list = inject(SampleList);

  protected readonly tableColumns = OPTIONAL_COLUMNS;
  protected readonly exportColumns = EXPORT_COLUMNS;
  protected readonly availableActions = BULK_ACTIONS;
  protected readonly upwards = UPWARDS;

  /**
   * One of the two is enough; with kwt set, the stored unlock is not even read.
   */
  protected readonly pageUnlocked = computed(() => environment.kwt || this.preferences.samplesPageUnlocked());
  /**
   * The preference gives only the starting value; later changes come through showColumns, which
   * writes both.
   */
  protected readonly visibleColumns = signal(initialVisibleColumns(this.preferences.samplesVisibleColumns()));
  protected readonly exportedKeys = signal<readonly string[]>(DEFAULT_EXPORT_KEYS);
  /**
   * Stale rows may not match the filters, and without rows or keys the sheet would have nothing in
   * it.
   */
  protected readonly canExport = computed(
    () => !this.list.isStale() && this.list.rows().length > 0 && this.exportedKeys().length > 0,
  );
  /**
   * The list reports no error while it loads, so the message goes away during a new attempt.
   */
  protected readonly failure = computed(
    () => this.list.error() && `The samples could not be loaded. ${causeText(this.list.error())}`,
  );

  /** With that of the address, which may be none of those offered. */
  protected readonly pageSizes = computed(() =>
    [...new Set([...PAGE_SIZES, this.list.query().pageSize])].toSorted((a, b) => a - b),
  );
  /**
   * The page comes from the address, the total from the last answer, so the total can lag behind
   * while a load runs.
   */
  protected readonly pageButtons = computed(() => numberAndStepButtons(this.list.totalPages(), this.list.query().page));

  protected showColumns(keys: readonly string[]): void {
    this.visibleColumns.set(keys);
    this.preferences.setSamplesVisibleColumns([...keys]);
  }

  /**
   * Opens the dialog for the ticked rows and tidies up once it has closed. A run cut short leaves
   * the rows not yet done selected, so the user can start again with just those.
   */
  protected async initiateAction(action: SampleBulkAction): Promise<void> {
    if (this.list.isStale()) return;
    // Taken once, before the dialog: the run and the count in the message below must refer to the
    // same rows.
    const rows = this.list.selectedRows();
    const run = new CommandRun(this.executor, rows);
    // A click on the backdrop closes the dialog, so this can return in the middle of a run.
    await this.dialogs.open(BulkActionDialog, { action, run }, {}, { closeOnBackdrop: true });
    // Has to be read before stop(), after which it could no longer tell a run cut short from one
    // that had ended by itself.
    const wasRunning = run.isRunning();
    await run.stop();
    if (wasRunning && run.pending().length > 0) {
      // Compares the row objects themselves, which works because the run was given these very
      // objects. With 5 rows and 2 pending, those 2 stay ticked.
      const notDone = rows.filter((row) => run.pending().includes(row));
      this.list.selection.set({ keys: new Set(notDone.map(({ publicId }) => publicId)) });
      const done = `It is done for ${run.doneCount()} of ${rows.length}; the others stay selected.`;
      this.toasts.warning(`"${action.label}" was stopped. ${done}`);
    }
    // Comes after the selection is set, as the load keeps ticked only what is ticked by then and
    // still shown. If nothing was done, the rows have not changed and no load is needed.
    if (run.doneCount() > 0) this.list.reload();
  }

  protected downloadXlsx(): Promise<void> {
    // These are the rows of the loaded page in the order on screen, not all that match the
    // filters.
    const rows = exportedRows(this.list.rows(), this.exportedKeys());
    return this.sheets.saveVisibleAsXlsx(rows, 'samples-export.xlsx', 'Samples');
  }

  protected openApiQueryDialog(): void {
    // Passes the query of the address, so filters typed but not yet applied are not in the
    // commands.
    void this.dialogs.open(ApiQueryDialogComponent, this.list.query());
  }
}
