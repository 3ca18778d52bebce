/*
 * Draws a query's condition tree and its sort list, and acts as the context that the nested nodes
 * and sort rows inject. They hand their changes to edit, which runs them on the two-way bound
 * query; the new query then flows back down through root and the sort entries. Without conditions
 * an empty state offers to add a root group.
 */
import { Component, computed, forwardRef, input, model } from '@angular/core';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { BuilderColumn } from '../builder-columns';
import { conditionsOf } from '../query-nodes';
import { BuilderContext } from './builder-context';
import { BuilderNode } from './builder-node';
import { BuilderSort } from './builder-sort';
import { addNode, type EditedQuery } from './tree-edits';

/** A query and its sort, as nested cards or as one line. */
@Component({
  selector: 'app-query-builder-panel',
  imports: [BuilderNode, BuilderSort, ScreenState],
  providers: [{ provide: BuilderContext, useExisting: forwardRef(() => QueryBuilderPanel) }],
  host: { class: 'block min-h-0 flex-1 overflow-auto p-3' },
  template: `
    <div class="flex gap-3" [class]="isCompact() && query() ? 'w-max items-center py-2' : 'flex-col'">
      @if (root(); as root) {
        <app-builder-node [node]="root" />
      } @else {
        <app-screen-state state="empty" heading="Query is empty">
          <button type="button" class="btn btn-primary btn-sm" (click)="addRootGroup()">Add Root Group</button>
        </app-screen-state>
      }
      @if (query(); as query) {
        <app-builder-sort [entries]="query.sort ?? []" />
      }
    </div>
    @if (columnInputMode() === 'datalist') {
      <datalist [id]="columnsDatalistId">
        @for (column of availableColumns(); track $index) {
          <option [value]="column.name"></option>
        }
      </datalist>
    }
  `,
})
export class QueryBuilderPanel implements BuilderContext {
  readonly availableColumns = input<readonly BuilderColumn[]>([]);
  readonly columnInputMode = input<'select' | 'datalist'>('select');
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly isCompact = input(false);
  /** The column that a new condition names. */
  readonly newColumn = input('');
  readonly query = model.required<EditedQuery>();

  /**
   * Undefined when the query is null or has only a sort, which brings up the empty state.
   */
  protected readonly root = computed(() => conditionsOf(this.query()));
  readonly columnsDatalistId = randomElementId();

  /**
   * Takes a function from the current query to the next. It must return a new object for a change,
   * because signals compare by identity; returning the same query changes nothing.
   */
  edit(change: (query: EditedQuery) => EditedQuery): void {
    this.query.update(change);
  }

  protected addRootGroup(): void {
    // The empty path stands for the root. As there are no conditions yet, addNode creates the root
    // group itself and keeps a sort that is already there.
    this.edit((query) => addNode(query, [], 'GROUP'));
  }
}
