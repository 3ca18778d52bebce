/*
 * Keeps a table's column list and view name in two signals that follow the host until a local
 * change overwrites them. Each change builds a new list and ends in show, which sets both signals
 * and then tells the host. Changes that can alter which columns are visible pass through
 * showOtherColumns, which sends a second notice after the first. Moves, pins and widths skip that
 * notice.
 */
import { computed, linkedSignal, type Signal, type WritableSignal } from '@angular/core';
import type { BackendViewPreset } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import type { TableColumn } from '../../query/columns/table-column';
import { applyViewPreset, loadViewPreset, reorderColumn } from '../columns/column-layout';
import { columnsWithFreePin } from '../columns/pinned-run';

/** The active view's name once the user has changed the layout by hand. No name at all means no view was applied. */
const CUSTOM_VIEW = '';

export interface TableLayout {
  columns: TableColumn[];
  viewName: string | null;
}

interface LayoutHost {
  columns: () => TableColumn[];
  viewName: () => string | null | undefined;
  onChange: (layout: TableLayout) => void;
  /**
   * Gets the whole list, hidden columns included, not just those that changed.
   */
  onVisibilityChange: (columns: TableColumn[]) => void;
}

/** A table view's own column list: order, visibility, pins and widths. A new list from the host replaces it. */
export class LayoutState {
  private readonly list: WritableSignal<TableColumn[]>;
  private readonly name: WritableSignal<string | null>;

  readonly columns: Signal<TableColumn[]>;
  readonly activeViewName: Signal<string | null>;
  readonly visibleColumns = computed(() => this.list().filter((column) => column.visible));

  constructor(private readonly host: LayoutHost) {
    this.columns = this.list = linkedSignal(host.columns);
    // Linked apart from the columns, so a new column list leaves the name alone; only a change in
    // what viewName reads resets it.
    this.activeViewName = this.name = linkedSignal(() => host.viewName() ?? null);
  }

  reorderColumn({ fromIndex, toIndex }: { fromIndex: number; toIndex: number }): void {
    this.show(reorderColumn(this.list(), fromIndex, toIndex), CUSTOM_VIEW);
  }

  moveColumn(key: string, where: 'first' | 'up' | 'down' | 'last'): void {
    const fromIndex = this.list().findIndex((column) => column.key === key);
    // May fall outside the list: "up" on the first column gives -1, "down" on the last gives the
    // length, and an unknown key makes fromIndex -1. These go on unchecked, so the imported
    // reorderColumn must leave the order as it is for them.
    const toIndex = { first: 0, up: fromIndex - 1, down: fromIndex + 1, last: this.list().length - 1 }[where];
    this.reorderColumn({ fromIndex, toIndex });
  }

  canToggleStickyColumn(key: string): boolean {
    return columnsWithFreePin(this.list()).some((column) => column.key === key);
  }

  toggleColumnSticky(key: string): void {
    // Returns before show, so a refused toggle neither renames the view nor notifies the host.
    if (!this.canToggleStickyColumn(key)) return;
    const columns = this.withChanged(key, ({ sticky }) => ({ sticky: !sticky }));
    this.show(columns, CUSTOM_VIEW);
  }

  toggleColumnVisibility(key: string): void {
    const columns = this.withChanged(key, ({ visible }) => ({ visible: !visible }));
    this.showOtherColumns(columns, CUSTOM_VIEW);
  }

  /** Widths are no part of a saved view, so the view stays the same. */
  resizeColumn({ key, width }: { key: string; width: number }): void {
    const columns = this.withChanged(key, () => ({ width, widthUnit: 'PX' }));
    this.show(columns, this.name());
  }

  applyViewPreset(preset: ViewPreset | BackendViewPreset): void {
    this.showOtherColumns(applyViewPreset(this.list(), preset), preset.name || null);
  }

  loadViewPreset(preset: ViewPreset): void {
    this.showOtherColumns(loadViewPreset(this.list(), preset), preset.name);
  }

  nameView(viewName: string): void {
    // The list is the same, but the host still hears of the new name through onChange.
    this.show(this.list(), viewName);
  }

  private showOtherColumns(columns: TableColumn[], viewName: string | null): void {
    this.show(columns, viewName);
    this.host.onVisibilityChange(columns);
  }

  private show(columns: TableColumn[], viewName: string | null): void {
    // Both signals are set before the callback, so a host that reads the layout back from onChange
    // finds the new state.
    this.list.set(columns);
    this.name.set(viewName);
    this.host.onChange({ columns, viewName });
  }

  private withChanged(key: string, changes: (column: TableColumn) => Partial<TableColumn>): TableColumn[] {
    // Copies the changed column instead of writing to it, since signals compare by reference and
    // an edit in place would reach no reader. An unknown key gives a new array of the same
    // columns.
    return this.list().map((column) => (column.key === key ? { ...column, ...changes(column) } : column));
  }
}
