/*
 * Lists the sort columns of the query and lets the user add, change and remove them. Rows are
 * known by their position alone, and that index goes with each change to the builder's edit. The
 * result returns through the entries input, so the component holds no state of its own. Compact
 * mode alters labels and layout, not what an edit does.
 */
import { Component, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideX } from '@ng-icons/lucide';
import type { OrderByColumn } from '#shared/query-model';
import { BuilderContext } from './builder-context';
import { BuilderColumnField } from './column-field';
import { addSort, deleteSort, updateSort } from './tree-edits';

/**
 * A missing ascending counts as ascending, so DESC shows for an explicit false alone. With
 * nullsLast it is the other way round: a missing value shows as nulls first. Rows are tracked by
 * index, so after the first of three is removed, the remaining row elements are bound to the
 * entries that moved up.
 */
@Component({
  selector: 'app-builder-sort',
  imports: [BuilderColumnField, NgIcon],
  viewProviders: [provideIcons({ lucidePlus, lucideX })],
  host: { class: 'flex gap-1.5', '[class]': 'builder.isCompact() ? "items-center" : "panel flex-col items-start p-2"' },
  template: `
    @let isCompact = builder.isCompact();
    @if (!isCompact || entries().length > 0) {
      <h3 class="eyebrow whitespace-nowrap">{{ isCompact ? 'ORDER BY' : 'Sort Order' }}</h3>
    }
    @for (entry of entries(); track $index) {
      @if (isCompact && !$first) {
        <span>,</span>
      }
      <div class="group/sort flex max-w-full items-center gap-1">
        <app-builder-column-field
          [column]="entry.name"
          [placeholder]="isCompact ? 'column' : 'column_name'"
          (columnChange)="update($index, { name: $event })"
        />
        <select
          #direction
          class="select w-20 shrink-0 select-sm"
          aria-label="Direction"
          (change)="update($index, { ascending: direction.value === 'ASC' })"
        >
          <option value="ASC" [selected]="entry.ascending !== false">ASC</option>
          <option value="DESC" [selected]="entry.ascending === false">DESC</option>
        </select>
        <select
          #nulls
          class="select w-auto shrink-0 select-sm"
          aria-label="Missing values"
          (change)="update($index, { nullsLast: nulls.value === 'LAST' })"
        >
          <option value="LAST" [selected]="entry.nullsLast">{{ isCompact ? 'N_LAST' : 'NULLS LAST' }}</option>
          <option value="FIRST" [selected]="!entry.nullsLast">{{ isCompact ? 'N_FIRST' : 'NULLS FIRST' }}</option>
        </select>
        <button
          type="button"
          class="icon-button group-hover/sort:opacity-100 focus-visible:opacity-100"
          [class.opacity-0]="isCompact"
          [title]="isCompact ? 'Remove' : 'Remove sort column'"
          (click)="remove($index)"
        >
          <ng-icon name="lucideX" size="14" />
        </button>
      </div>
    }
    <button type="button" class="btn btn-ghost" [class]="isCompact ? 'btn-xs' : 'btn-sm'" (click)="add()">
      @if (isCompact) {
        {{ entries().length > 0 ? '+ Sort' : '+ Add Sort' }}
      } @else {
        <ng-icon name="lucidePlus" size="12" />Add Sort Column
      }
    </button>
  `,
})
export class BuilderSort {
  protected readonly builder = inject(BuilderContext);

  /**
   * The order matters: an earlier entry sorts first, and later ones settle its ties.
   */
  readonly entries = input.required<readonly OrderByColumn[]>();

  protected add(): void {
    // A new row starts with the first available column; without columns the name passed on is
    // undefined.
    this.builder.edit((query) => addSort(query, this.builder.availableColumns()[0]?.name));
  }

  protected update(index: number, change: Partial<OrderByColumn>): void {
    // The change carries just the field that was touched: choosing DESC in the second row passes
    // index 1 and ascending false, leaving the column and the place of nulls to updateSort.
    this.builder.edit((query) => updateSort(query, index, change));
  }

  protected remove(index: number): void {
    this.builder.edit((query) => deleteSort(query, index));
  }
}
