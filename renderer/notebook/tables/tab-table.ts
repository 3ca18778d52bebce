import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { provideIcons } from '@ng-icons/core';
import { lucideFileX } from '@ng-icons/lucide';
import type { VariantKey } from '#shared/workspace';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { RowId } from '../../query/columns/cell-value';
import { topMembers } from '../../query/query-nodes';
import type { AddToWorkspaceEvent } from '../../table/row-actions/workspace-events';
import { DataTableView } from '../../table/view/data-table-view';
import { EDITOR_TAB_DATA } from '../editors/editor-tab-data';
import { SamplePublicService } from '../sample/sample-public-service';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore } from './data-store';

/** The table view, bound to the data store of the tab it stands in. */
@Component({
  selector: 'app-tab-table',
  imports: [DataTableView, ScreenState],
  viewProviders: [provideIcons({ lucideFileX })],
  // Any lower, and the bars around the grid would leave no room for a row; the tab scrolls instead.
  host: { class: 'flex min-h-60 flex-1 flex-col' },
  templateUrl: './tab-table.component.html',
})
export class TabTable {
  protected readonly data = inject(DataStore);
  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly sample = inject(SamplePublicService, { optional: true });
  protected readonly viewStore = inject(WorkspaceViewStore);

  readonly variantActionsEnabled = input(false);
  readonly notebookClosed = input<string>();
  readonly workspaceVariantKeys = input<VariantKey[]>([]);
  readonly addToWorkspace = output<AddToWorkspaceEvent>();
  readonly removeFromWorkspace = output<RowId>();
  readonly openDetailsRowId = output<RowId>();
  readonly rowChosen = output<RowId>();
  readonly openIgvRowId = output<RowId>();

  private readonly showsWholeFile = computed(() => this.data.activeDatabaseId() === this.data.fileLocation());
  /** Where nothing is filtered, there is nothing to count. Known before the first page of the whole file has come. */
  protected readonly wholeFileCount = computed(() => {
    const status = this.viewStore.statusOf(this.data.fileLocation());
    const isFiltered = topMembers(this.data.structuredQuery().conditions).length > 0;
    return status?.cacheReady && this.showsWholeFile() && !isFiltered ? status.rowsMaterialized : null;
  });
  protected readonly noRowsText = computed(() => {
    const rows = this.variantActionsEnabled() ? 'variants' : 'rows';
    if (!this.showsWholeFile()) return `This region has no ${rows}.`;
    const status = this.viewStore.statusOf(this.data.fileLocation());
    // A damaged line ends the reading or is left out: the file may well have had some.
    const isReadWhole = !status || (status.cacheReady && !status.warnings?.length);
    return isReadWhole ? `This file has no ${rows}.` : `No ${rows} could be read from this file.`;
  });

  constructor() {
    this.data.enter();
    inject(DestroyRef).onDestroy(() => this.data.leave());
  }
}
