import { computed, linkedSignal, type WritableSignal } from '@angular/core';
import type { RowId, TableRow } from '../../query/columns/cell-value';
import type { Point } from '../menus/point-popup';

/**
 * Everything a table view remembers by row number. In another database the same numbers
 * are other variants, so all of it is dropped when the database changes; paging and filtering keep it.
 */
export class RowMarks {
  /** In the order of selection, rows of other pages included. */
  readonly selectedRowIds: WritableSignal<ReadonlySet<RowId>>;
  readonly highlightedRowId: WritableSignal<RowId | null>;
  /** The row whose actions bar is open. The bar goes when its row leaves the page. */
  readonly expandedRowId: WritableSignal<RowId | null>;
  /** The row that waits in the add-variant popup. */
  readonly pendingAdd: WritableSignal<{ rowNumber: number; at: Point } | null>;

  constructor(databaseIdentity: () => string, rows: () => readonly TableRow[]) {
    const database = computed(databaseIdentity);
    const perDatabase = <Value>(initial: Value) => linkedSignal({ source: database, computation: () => initial });
    this.selectedRowIds = perDatabase<ReadonlySet<RowId>>(new Set());
    this.highlightedRowId = perDatabase<RowId | null>(null);
    this.pendingAdd = perDatabase<{ rowNumber: number; at: Point } | null>(null);
    this.expandedRowId = linkedSignal<{ database: string; rows: readonly TableRow[] }, RowId | null>({
      source: () => ({ database: database(), rows: rows() }),
      computation: (now, before) =>
        before?.source.database === now.database && now.rows.some((row) => row._row_number === before.value)
          ? before.value
          : null,
    });
  }

  toggleHighlight(id: RowId): void {
    this.highlightedRowId.update((current) => (current === id ? null : id));
  }

  toggleActionsBar(id: RowId): void {
    this.expandedRowId.update((current) => (current === id ? null : id));
  }
}
