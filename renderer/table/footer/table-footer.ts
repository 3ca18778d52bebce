import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import type { ConnectedPosition } from '@angular/cdk/overlay';
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideChevronLeft, lucideChevronRight, lucideDownload } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import type { BulkAction } from '../row-actions/workspace-events';

export const DEFAULT_PAGE_SIZE = 100;

interface ShownPage {
  offset: number;
  rowCount: number;
  pageSize: number;
}

/** The number of matching rows, where the page itself tells it: it is the last one. */
export function totalByPage({ offset, rowCount, pageSize }: ShownPage): number | null {
  // An empty page further on only says that the end lies somewhere before it.
  return rowCount < pageSize && (rowCount > 0 || offset === 0) ? offset + rowCount : null;
}

@Component({
  selector: 'app-variants-table-footer',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideChevronLeft, lucideChevronRight, lucideDownload })],
  templateUrl: './table-footer.component.html',
  hostDirectives: [KeepFocus],
  host: {
    class:
      'flex flex-wrap items-center justify-between gap-x-4 gap-y-1 border-t bg-base-200 px-3 py-1 text-xs whitespace-nowrap',
  },
})
export class TableFooter {
  readonly pageSize = input(DEFAULT_PAGE_SIZE);
  readonly selectedCount = input(0);
  readonly currentOffset = input(0);
  readonly displayedRowCount = input(0);
  /** False while the page is on its way and after it failed: the rows shown then say nothing about the total. */
  readonly pageLoaded = input(true);
  readonly canGoPrevious = input(false);
  readonly enableExportAll = input(false);
  readonly actionsEnabled = input(false);
  readonly exactTotalCount = input<number | null>();
  readonly isLoadingExactCount = input(false);
  /** Set while only this many rows from the beginning of the file are counted. */
  readonly firstRows = input<number>();

  readonly pageSizeChanged = output<number>();
  readonly previousPageClicked = output();
  readonly nextPageClicked = output();
  readonly actionSelected = output<BulkAction>();
  readonly exportCurrentPage = output();
  readonly exportAllPages = output();
  readonly exactCountRequested = output();

  protected readonly pageSizes = [50, 100, 200, 500, 1000];
  protected readonly menuPositions: ConnectedPosition[] = [
    { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom' },
    { originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top' },
  ];

  protected readonly lastRow = computed(() => this.currentOffset() + this.displayedRowCount());
  protected readonly range = computed(() =>
    this.displayedRowCount() > 0 ? `${this.currentOffset() + 1} - ${this.lastRow()}` : '0',
  );
  protected readonly knownTotal = computed(() => {
    const page = { offset: this.currentOffset(), rowCount: this.displayedRowCount(), pageSize: this.pageSize() };
    return this.exactTotalCount() ?? (this.pageLoaded() ? totalByPage(page) : null);
  });

  protected choosePageSize(list: HTMLSelectElement): void {
    const chosen = Number(list.value);
    // The list shows what the host passes back, not what was picked.
    list.value = String(this.pageSize());
    this.pageSizeChanged.emit(chosen);
  }
}
