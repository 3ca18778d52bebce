import { signal } from '@angular/core';
import type { FilterPreset } from '#shared/filter-preset';
import type { Condition, OrderByColumn, QueryNode, StructuredQuery, WhereQueryExtended } from '#shared/query-model';
import type { TableColumn } from '../../query/columns/table-column';
import * as edits from '../../query/query-edits';
import type { QuickFilter } from '../../query/quick-filters';
import { parseTypedFilter } from '../../query/typed-filter';

/** What a table view's controls do to the host's query. The result is emitted, never kept. */
export class QueryActions {
  /** The filter preset that the conditions were loaded from, until the user changes the query by hand. */
  readonly activePresetName = signal<string | null>(null);
  /** The same, whatever the user changes: its conditions may still be there. */
  readonly loadedPreset = signal<FilterPreset | null>(null);
  /** Of the text that was last refused. */
  private mistake?: unknown;

  constructor(
    private readonly current: () => StructuredQuery,
    private readonly emit: (query: StructuredQuery) => void,
    private readonly columns: () => readonly TableColumn[],
    private readonly withdraw: (mistake: unknown) => void,
  ) {}

  addCondition(condition: Condition): void {
    this.edit(edits.addCondition, condition);
  }

  removePill(index: number): void {
    this.edit(edits.removePill, index);
  }

  replaceColumnFilter(columnKey: string, nodes: QueryNode[], quickFilters?: QuickFilter[]): void {
    this.edit(edits.replaceColumnFilter, columnKey, nodes, quickFilters);
  }

  addPillFromRawInput(text: string): void {
    this.editWithText(edits.addParsedQuery, text);
  }

  applySql(text: string): void {
    this.editWithText(edits.applyParsedQuery, text);
  }

  applyExtendedQuery(edited: WhereQueryExtended): void {
    this.edit(edits.applyExtendedQuery, edited);
  }

  /** Unlike a preset picked from a menu, this one brings its own sort, or none. */
  applyPresetWithSort(preset: FilterPreset): void {
    this.applyExtendedQuery(preset.conditions ?? {});
    this.nameAfter(preset);
  }

  nameAfter(preset: FilterPreset): void {
    this.activePresetName.set(preset.name);
    this.loadedPreset.set(preset);
  }

  savedAs(name: string): void {
    this.activePresetName.set(name);
    this.loadedPreset.set(null);
  }

  sort(columnKey: string): void {
    this.edit(edits.sort, columnKey);
  }

  addToSort(columnKey: string): void {
    this.edit(edits.addToSort, columnKey);
  }

  applySortColumn(entry: OrderByColumn): void {
    this.edit(edits.applySortColumn, entry);
  }

  removeSortColumn(index: number): void {
    this.edit(edits.removeSortColumn, index);
  }

  goToOffset(offset: number): void {
    this.emit({ ...this.current(), offset: Math.max(0, offset) });
  }

  repeat(): void {
    this.emit({ ...this.current() });
  }

  /** Its notice stays until it is closed, and would outlive the text. */
  forgetMistake(): void {
    if (this.mistake) this.withdraw(this.mistake);
    this.mistake = undefined;
  }

  private edit<Args extends unknown[]>(
    change: (query: StructuredQuery, ...args: Args) => StructuredQuery,
    ...args: Args
  ): void {
    this.forgetMistake();
    this.activePresetName.set(null);
    const changed = change(this.current(), ...args);
    if (changed !== this.current()) this.emit(changed);
  }

  /** A syntax error is left to the application's error handler; an unfinished text changes nothing. */
  private editWithText(
    change: (query: StructuredQuery, parsed: WhereQueryExtended) => StructuredQuery,
    text: string,
  ): void {
    this.forgetMistake();
    this.activePresetName.set(null);
    try {
      const parsed = parseTypedFilter(text, this.columns());
      if (parsed) this.edit(change, parsed);
    } catch (mistake) {
      this.mistake = mistake;
      throw mistake;
    }
  }
}
