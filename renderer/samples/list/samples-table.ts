/*
 * Shows the loaded samples as a table with sortable, resizable columns and a tick box for each
 * row. Rows, sorting and selection live in the shared SampleList, and the handlers here only
 * update its signals. Column widths belong to the table: they start from the stored preference or
 * are fitted to the space available, and are stored when a resize ends. While the rows are stale,
 * the host is inert, so nothing in it can be clicked.
 */
import { afterNextRender, Component, computed, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { nameApart } from '#shared/name-apart';
import type { AnalysisListItem } from '#shared/sample';
import { LocalPreferences } from '../../frame/browser/local-preferences';
import { ColumnResizeDirective } from '../../frame/directives/column-resize';
import { formatWithSuffix } from '../../frame/format/compact-number';
import { NumberFormatPipe } from '../../frame/format/number-pipes';
import { clickRow, shownSelected, toggleShown } from '../range-selection';
import { SelectAll } from '../select-all';
import {
  CHECKBOX_WIDTH,
  clampColumnWidth,
  type ColumnKey,
  filledWidths,
  initialColumnWidths,
  shownColumns,
  tableWidth,
} from './column-layout';
import { SampleList } from './sample-list';
import { organizationNames, toggleSort } from './sample-sorting';
import { statusColor } from './status-color';
import { StickyHorizontalScroll } from './sticky-horizontal-scroll';

@Component({
  selector: 'app-samples-table',
  imports: [ColumnResizeDirective, NumberFormatPipe, RouterLink, SelectAll, StickyHorizontalScroll],
  host: { class: 'block transition-opacity', '[class.opacity-40]': 'list.isStale()', '[inert]': 'list.isStale()' },
  templateUrl: './samples-table.component.html',
  styles: `
    th ::ng-deep .resize-holder {
      position: absolute;
      inset: 0 0 0 auto;
      width: 8px;
      cursor: col-resize;

      &:hover {
        border-right: 1px solid var(--color-primary);
      }
    }
  `,
})
export class SamplesTable {
  readonly visibleColumns = input.required<readonly string[]>();

  private readonly preferences = inject(LocalPreferences);
  /**
   * Exists only once the view is rendered, and a required query throws if read earlier; the
   * constructor therefore waits before using it.
   */
  private readonly wrapper = viewChild.required<ElementRef<HTMLElement>>('wrapper');
  protected readonly list = inject(SampleList);

  protected readonly columns = computed(() => shownColumns(this.visibleColumns()));
  protected readonly columnWidths = signal(initialColumnWidths(this.preferences.samplesColumnWidths()));
  protected readonly width = computed(() => tableWidth(this.columns(), this.columnWidths()));
  /**
   * The width without the minor columns, from the same column widths, so a resize changes both
   * totals.
   */
  protected readonly narrowWidth = computed(() =>
    tableWidth(
      this.columns().filter(({ isMinor }) => !isMinor),
      this.columnWidths(),
    ),
  );
  /**
   * nameApart gets all rows along with each one. As a computed map, this work is repeated only
   * when the rows change, and a cell finds its result by public id.
   */
  protected readonly names = computed(() => {
    const rows = this.list.rows();
    return new Map(rows.map((row) => [row.publicId, nameApart(row, rows)]));
  });
  /**
   * In the order on screen, so a range picked with Shift is worked out over the rows as the user
   * sees them.
   */
  private readonly shownIds = computed(() => this.list.rows().map(({ publicId }) => publicId));
  protected readonly ticked = computed(() => shownSelected(this.list.selection(), this.shownIds()));

  protected readonly checkboxWidth = CHECKBOX_WIDTH;
  protected readonly statusColor = statusColor;
  protected readonly organizationNames = organizationNames;

  constructor() {
    // Runs in the browser only and after rendering, when the wrapper has a width to measure.
    afterNextRender(() => {
      // Widths that the user has set before are kept, and nothing is fitted to the space.
      if (this.preferences.samplesColumnWidths()) return;
      const available = this.wrapper().nativeElement.clientWidth;
      // The fitted widths are not stored, so until the user resizes a column they are worked out
      // anew on each visit.
      this.columnWidths.update((widths) => filledWidths(this.columns(), widths, available));
    });
  }

  /**
   * Follows the drag and changes only the signal. The new object is needed, as a signal that gets
   * the same object back notifies nobody.
   */
  protected onColumnResizing(key: ColumnKey, width: number): void {
    this.columnWidths.update((widths) => ({ ...widths, [key]: clampColumnWidth(width) }));
  }

  protected onColumnResized(key: ColumnKey, width: number): void {
    // Applied first, so the stored widths contain the clamped value and not the raw one. All
    // columns are stored, not just this one.
    this.onColumnResizing(key, width);
    this.preferences.setSamplesColumnWidths(this.columnWidths());
  }

  protected toggleSort(key: ColumnKey): void {
    // The inner call is to the imported function; this method of the same name is reached only
    // through "this".
    this.list.sorting.update((sorting) => toggleSort(sorting, key));
  }

  protected onCheckboxCellClick({ shiftKey }: MouseEvent, { publicId }: AnalysisListItem, box: HTMLInputElement): void {
    // With Shift held, clickRow can change several rows at once, so the state of this box is read
    // back below instead of being assumed.
    this.list.selection.update((selection) => clickRow(selection, this.shownIds(), publicId, shiftKey));
    // The browser has unticked a box that a range leaves ticked, and the binding sees no change.
    box.checked = this.list.selection().keys.has(publicId);
  }

  protected toggleSelectAll(): void {
    // Gets the shown ids, as the box in the header stands for the rows of this page.
    this.list.selection.update((selection) => toggleShown(selection, this.shownIds()));
  }

  protected coverageOf({ statistics: { meanCov, ge20 } = {} }: AnalysisListItem): string {
    // A value that is missing or 0 drops out, so the dot stands only between two values, and
    // without statistics the text is empty.
    const parts = [meanCov && `${formatWithSuffix(meanCov)}x`, ge20 && `${formatWithSuffix(ge20)}% ≥20x`];
    return parts.filter(Boolean).join(' · ');
  }
}
