/*
 * Turns clicks, drags and filter forms into outputs. The column lists and the query come in as
 * inputs and are not changed here, so a change shows up only once the host passes new ones. A drag
 * runs through onDragStart, onDragOver and then onDrop or onDragEnd, which share draggedColumn and
 * dragOverIndex. Changes of layout by hand make the saved views child forget its selection before
 * they are emitted, while applying a saved view leaves that selection alone.
 */
import { Component, computed, input, output, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideEye, lucideEyeOff, lucideGripVertical } from '@ng-icons/lucide';
import type { Condition, StructuredQuery } from '#shared/query-model';
import type { ViewPreset } from '#shared/view-preset';
import { replaceColumnFilter } from '../../query/query-edits';
import { changesForView, isAmong, moveListedColumn } from './column-layouts';
import { type DataframeColumn, isNumericDataframeType } from './dataframe-column';
import { DataframeSavedViews } from './dataframe-saved-views';
import { FilterGeneral } from './filter-general';

/** The column panel of the older dataframe pages: visibility, order, saved views and a filter form for each column. */
@Component({
  selector: 'app-dataframe-column-filters',
  imports: [DataframeSavedViews, FilterGeneral, NgIcon],
  viewProviders: [provideIcons({ lucideChevronRight, lucideEye, lucideEyeOff, lucideGripVertical })],
  host: { class: 'flex flex-col gap-2' },
  templateUrl: './dataframe-column-filters.component.html',
})
export class DataframeColumnFilters {
  private readonly views = viewChild.required(DataframeSavedViews);

  readonly columnsAvailable = input.required<readonly DataframeColumn[]>();
  readonly columnsVisible = input.required<readonly DataframeColumn[]>();
  readonly query = input.required<StructuredQuery>();
  readonly showColumn = output<DataframeColumn>();
  readonly hideColumn = output<DataframeColumn>();
  readonly columnsReordered = output<DataframeColumn[]>();
  readonly queryChanged = output<StructuredQuery>();

  protected readonly columnsNameFilter = signal('');
  /**
   * Case is ignored, and an empty text keeps every column. move passes this list on next to the
   * full one, because a filtered panel shows only part of the order.
   */
  protected readonly filteredColumns = computed(() =>
    this.columnsAvailable().filter(({ name }) => name.toLowerCase().includes(this.columnsNameFilter().toLowerCase())),
  );
  /** By column name. A form is built when first opened and then kept, with what was typed into it. */
  protected readonly expanded = signal<ReadonlyMap<string, boolean>>(new Map());
  protected readonly dragOverIndex = signal(-1);
  private draggedColumn?: DataframeColumn;

  protected isVisible(column: DataframeColumn): boolean {
    return isAmong(this.columnsVisible(), column);
  }

  /**
   * The list test comes first, so a multi-valued integer column is a 'list' and not a 'number'. A
   * type such as 'boolean' ends as 'other'.
   */
  protected kindOf({ type, multiValued }: DataframeColumn): 'list' | 'number' | 'string' | 'other' {
    if (multiValued) return 'list';
    if (isNumericDataframeType(type)) return 'number';
    return type.toLowerCase() === 'string' ? 'string' : 'other';
  }

  protected toggleExpanded({ name }: DataframeColumn): void {
    // A copy is needed because a signal compares by reference and would not report a changed map.
    // A name not yet in the map reads as undefined, so the first toggle stores true. Closing
    // stores false, which still tells a closed form from one that was never opened.
    this.expanded.update((expanded) => new Map(expanded).set(name, !expanded.get(name)));
  }

  protected applyView(view: ViewPreset): void {
    const { order, hide, show } = changesForView(view, this.columnsAvailable(), this.columnsVisible());
    // All three lists are worked out before the first emit, so what the host changes in response
    // cannot alter them halfway.
    this.columnsReordered.emit(order);
    for (const column of hide) this.hideColumn.emit(column);
    for (const column of show) this.showColumn.emit(column);
  }

  protected columnVisibilityChange(column: DataframeColumn): void {
    this.views().forgetSelection();
    // isVisible picks the output: a visible column asks to be hidden, any other to be shown.
    (this.isVisible(column) ? this.hideColumn : this.showColumn).emit(column);
  }

  protected onDragStart({ dataTransfer }: DragEvent, column: DataframeColumn): void {
    this.draggedColumn = column;
    // The column is remembered before this return, because the drop works from draggedColumn and
    // does not read the transferred text.
    if (!dataTransfer) return;
    dataTransfer.effectAllowed = 'move';
    dataTransfer.setData('text/plain', column.name);
  }

  protected onDragOver(event: DragEvent, index: number): void {
    // Ignores drags that did not start in this panel. Without preventDefault the browser would
    // refuse the drop.
    if (!this.draggedColumn) return;
    event.preventDefault();
    this.dragOverIndex.set(index);
  }

  protected onDrop(event: DragEvent, index: number): void {
    if (this.draggedColumn) this.move(event, this.draggedColumn, index);
    this.onDragEnd();
  }

  protected onDragEnd(): void {
    this.draggedColumn = undefined;
    this.dragOverIndex.set(-1);
  }

  protected move(event: Event, column: DataframeColumn, to: number): void {
    event.preventDefault();
    const order = moveListedColumn(this.columnsAvailable(), this.filteredColumns(), column, to);
    // Without a new order nothing is emitted and the selected view stays selected.
    if (!order) return;
    this.views().forgetSelection();
    this.columnsReordered.emit(order);
  }

  protected onFilter({ name }: DataframeColumn, conditions: Condition[]): void {
    this.queryChanged.emit(replaceColumnFilter(this.query(), name, conditions));
  }
}
