/*
 * Shows the given rows and passes sorting, hiding and filtering on as outputs. The open cell menu
 * and the selected row position are its own state, and all else comes from the inputs. Quick
 * filters build a whole new query from the current one, so the table changes only after the host
 * has passed in the result. Copying uses the text of the cells, whereas the export of the page
 * hands over the row objects themselves.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, output, signal, type Type } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideChevronRight, lucideEllipsis } from '@ng-icons/lucide';
import type { Condition, StructuredQuery } from '#shared/query-model';
import { CopyService } from '../../frame/browser/copy-service';
import { ColumnResizeDirective } from '../../frame/directives/column-resize';
import type { LooseRow } from '../in-memory/row-matching';
import type { ColumnDescription } from '../in-memory/row-query';
import { type Point, PointPopup } from '../menus/point-popup';
import { copyTable } from '../rows/clipboard-table';
import { cellText, isComputed, quickFilters, withQuickFilter } from './dataframe-cells';
import { HeaderCellMenu } from './header-cell-menu';
import { LazyInjector } from './lazy-injector';

/** The simpler table of the pages outside a workspace. Its host runs every query that it asks for. */
@Component({
  selector: 'app-dataframe-table',
  imports: [
    CdkMenu,
    CdkMenuItem,
    CdkMenuTrigger,
    ColumnResizeDirective,
    HeaderCellMenu,
    NgComponentOutlet,
    NgIcon,
    PointPopup,
  ],
  viewProviders: [provideIcons({ lucideChevronDown, lucideChevronRight, lucideEllipsis })],
  templateUrl: './dataframe-table.component.html',
  host: { class: 'isolate block overflow-auto' },
})
export class DataframeTable {
  private readonly copyService = inject(CopyService);
  private readonly lazyInjector = inject(LazyInjector);

  readonly columnsVisible = input.required<readonly ColumnDescription[]>();
  readonly data = input.required<readonly LooseRow[]>();
  readonly loading = input.required<boolean>();
  readonly query = input.required<StructuredQuery>();
  readonly sortingColumn = input<ColumnDescription>();
  readonly sortingAscending = input<boolean>();
  /** Shown under the selected row, with the inputs `data`, `bam` and `sampleId`. */
  readonly rowDetailsComponent = input<Type<unknown>>();
  readonly bam = input<string>();
  readonly sampleId = input<string>();
  readonly enableExportAllAsXlsx = input(false);
  readonly filterable = input(true);

  readonly sortTable = output<ColumnDescription>();
  readonly hideColumn = output<ColumnDescription>();
  readonly queryChanged = output<StructuredQuery>();
  readonly saveAllAsXlsx = output();

  /**
   * These functions are fields because a template reaches only the members of its component.
   */
  protected readonly cellText = cellText;
  protected readonly isComputed = isComputed;
  protected readonly quickFilters = quickFilters;
  protected readonly numericTypes = ['Float', 'Integer', 'number'];
  /** A position on the page, not a row: it stays when other rows arrive. */
  protected readonly selectedIndex = signal<number | null>(null);
  /**
   * Null while no menu is open. The row and column are kept with the point, so the menu's actions
   * know which cell was meant.
   */
  protected readonly cellMenu = signal<{ row: LooseRow; column: ColumnDescription; at: Point } | null>(null);

  filter(conditions: readonly Condition[]): void {
    // A quick filter on a column takes the place of its earlier condition. With pos = 3 in the
    // query, choosing 5 emits pos = 5 and an offset of 0.
    this.queryChanged.emit(withQuickFilter(this.query(), conditions));
  }

  copyArrayAsHtmlTable(rows: readonly LooseRow[]): void {
    // Headings and cells come from the same list, so they agree in number and order. Hidden
    // columns are not copied.
    const columns = this.columnsVisible();
    const names = columns.map(({ name }) => name);
    const texts = rows.map((row) => columns.map((column) => cellText(row, column)));
    // Not awaited: the caller returns at once, and a failure is only logged.
    copyTable(names, texts).then(
      () => console.log('Array copied to clipboard as HTML'),
      (error: unknown) => console.error('Error copying to clipboard: ', error),
    );
  }

  protected toggleRow(index: number): void {
    // Choosing the selected row again closes its details, and choosing another moves them: from 2,
    // index 2 gives null and index 5 gives 5.
    this.selectedIndex.update((selected) => (selected === index ? null : index));
  }

  protected openCellMenu(event: MouseEvent, row: LooseRow, column: ColumnDescription): void {
    // Keeps the browser's own context menu from opening over this one. The point is measured from
    // the viewport, not from the scrolled page.
    event.preventDefault();
    this.cellMenu.set({ row, column, at: { x: event.clientX, y: event.clientY } });
  }

  protected copyValue(row: LooseRow, column: ColumnDescription): void {
    // Goes through cellText, so a computed cell yields its joined text although the row has no
    // such field.
    void this.copyService.copyToClipboard(cellText(row, column));
  }

  protected async savePageAsXlsx(): Promise<void> {
    // Read before the first await, so the file holds the page as it was at the click even if other
    // rows arrive while the code loads.
    const rows = this.data();
    // The dynamic import loads the export code on first use. The injector then supplies the
    // service from the class that the import returns.
    const service = await this.lazyInjector.get(
      async () => (await import('../../query/export/save-as-xlsx-service')).SaveAsXlsxService,
    );
    await service.saveVisibleAsXlsx(rows, 'mrv-dataframe.xlsx');
  }
}
