import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import type { BackendViewPreset } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import { applyViewPreset, loadViewPreset, reorderColumn } from '../columns/column-layout';
import { columnsWithFreePin } from '../columns/pinned-run';
import type { TableColumn } from '../columns/table-column';

/** The active view's name once the user has changed the layout by hand. No name at all means no view was applied. */
const CUSTOM_VIEW = '';

/** A table view's own column list: order, visibility, pins and widths. A new list from the host replaces it. */
export class LayoutState {
  readonly activeViewName: WritableSignal<string | null>;
  private readonly list: WritableSignal<TableColumn[]>;

  readonly columns = computed(() => this.list());
  readonly visibleColumns = computed(() => this.list().filter((column) => column.visible));

  constructor(
    hostColumns: () => TableColumn[],
    hostViewName: () => string | null | undefined,
    private readonly onVisibilityChange: (columns: TableColumn[]) => void,
  ) {
    this.list = linkedSignal(hostColumns);
    this.activeViewName = linkedSignal(() => hostViewName() ?? null);
  }

  reorderColumn({ fromIndex, toIndex }: { fromIndex: number; toIndex: number }): void {
    this.activeViewName.set(CUSTOM_VIEW);
    this.list.update((columns) => reorderColumn(columns, fromIndex, toIndex));
  }

  moveColumn(key: string, where: 'first' | 'up' | 'down' | 'last'): void {
    const fromIndex = this.list().findIndex((column) => column.key === key);
    const toIndex = { first: 0, up: fromIndex - 1, down: fromIndex + 1, last: this.list().length - 1 }[where];
    this.reorderColumn({ fromIndex, toIndex });
  }

  canToggleStickyColumn(key: string): boolean {
    return columnsWithFreePin(this.list()).some((column) => column.key === key);
  }

  toggleColumnSticky(key: string): void {
    if (!this.canToggleStickyColumn(key)) return;
    this.activeViewName.set(CUSTOM_VIEW);
    this.change(key, ({ sticky }) => ({ sticky: !sticky }));
  }

  toggleColumnVisibility(key: string): void {
    this.activeViewName.set(CUSTOM_VIEW);
    this.change(key, ({ visible }) => ({ visible: !visible }));
    this.onVisibilityChange(this.list());
  }

  resizeColumn({ key, width }: { key: string; width: number }): void {
    this.change(key, () => ({ width, widthUnit: 'PX' }));
  }

  applyViewPreset(preset: ViewPreset | BackendViewPreset): void {
    this.showView(preset.name, applyViewPreset(this.list(), preset));
  }

  loadViewPreset(preset: ViewPreset): void {
    this.showView(preset.name, loadViewPreset(this.list(), preset));
  }

  private showView(name: string, columns: TableColumn[]): void {
    this.activeViewName.set(name || null);
    this.list.set(columns);
    this.onVisibilityChange(columns);
  }

  private change(key: string, changes: (column: TableColumn) => Partial<TableColumn>): void {
    this.list.update((columns) =>
      columns.map((column) => (column.key === key ? { ...column, ...changes(column) } : column)),
    );
  }
}
