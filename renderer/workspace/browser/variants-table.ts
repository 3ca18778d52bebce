/*
 * Puts a data table in a frame of bars and panels and keeps the frame's own state: the active
 * activity, which panels show and how large they are. Rows, loading state and errors come in
 * through inputs. A new query passes through `changeQuery`, which stores it and then tells the
 * host, whose next rows come back through `rowData`.
 */
import { Component, input, output, signal } from '@angular/core';
import type { StructuredQuery } from '#shared/query-model';
import type { RowId, TableRow } from '../../query/columns/cell-value';
import type { SelectedRowsAction } from '../../table/row-actions/workspace-events';
import { DataTableView } from '../../table/view/data-table-view';
import { type Activity, ActivityBar } from '../bars/activity-bar';
import { ResizeHandle } from '../bars/resize-handle';
import { StatusBar } from '../bars/status-bar';
import { BottomPanelComponent } from '../panels/bottom-panel';
import { RightPanelComponent } from '../panels/right-panel';
import { demoVariantColumns, demoVariantRows } from './demo-variants';

/** The variants of one result file in an editor's frame. Its host fetches the rows. */
@Component({
  selector: 'app-variants-table',
  imports: [ActivityBar, BottomPanelComponent, DataTableView, ResizeHandle, RightPanelComponent, StatusBar],
  templateUrl: './variants-table.component.html',
  host: { class: 'flex h-full min-h-0 flex-col bg-base-100' },
})
export class VariantsTableComponent {
  /**
   * Drawn for each instance, even when the host binds rows of its own. An empty array from the
   * host replaces it too, so the demo rows show only when nothing is bound.
   */
  readonly rowData = input<readonly TableRow[]>(demoVariantRows());
  readonly columnsAvailableInput = input(demoVariantColumns);
  readonly bam = input<string>();
  readonly sampleId = input<string>();
  readonly isLoading = input(false);
  readonly fetchError = input<string | null>();

  readonly structuredQueryChanged = output<StructuredQuery>();
  readonly pageSizeChanged = output<number>();
  readonly selectedRowsAction = output<SelectedRowsAction>();

  protected readonly activities: Activity[] = [
    { id: 'browser', label: 'Variant Browser' },
    { id: 'overview', label: 'Workspace' },
    { id: 'report', label: 'Report' },
  ];
  /** Starts empty, as the host's does: a sort that only the second page had would skip and repeat rows. */
  protected readonly query = signal<StructuredQuery>({});
  /**
   * Has to be the `id` of an entry in `activities`.
   */
  protected readonly activeActivity = signal('browser');
  protected readonly bottomPanelVisible = signal(false);
  protected readonly bottomPanelHeight = signal(200);
  protected readonly rightPanelVisible = signal(false);
  protected readonly rightPanelWidth = signal(300);

  protected changeQuery(query: StructuredQuery): void {
    // Set before the emit, so that the table's query is already the new one when the host reacts.
    this.query.set(query);
    this.structuredQueryChanged.emit(query);
  }

  protected maximizeBottomPanel(): void {
    // The height can be any number, not just one of these two, so a threshold decides: 200 or 300
    // goes to 500, while 301 or 500 goes back to 200.
    this.bottomPanelHeight.update((height) => (height > 300 ? 200 : 500));
  }

  protected openDetails(rowId: RowId): void {
    console.log('Opening details for row ID:', rowId);
  }
}
