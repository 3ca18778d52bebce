import { Component, computed, input, output } from '@angular/core';

/** Steps through pages, which count from 0. Its content, such as the count of rows, stands beside the page size. */
@Component({
  selector: 'app-pager',
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-2' },
  template: `
    <nav class="join mr-auto" aria-label="Pages">
      <button
        type="button"
        class="btn join-item btn-sm"
        aria-label="Previous page"
        [disabled]="page() <= 0"
        (click)="pageChange.emit(page() - 1)"
      >
        {{ previousLabel() }}
      </button>
      @for (near of nearPages(); track near) {
        <button
          type="button"
          class="btn join-item btn-sm aria-[current]:bg-selected aria-[current]:text-primary"
          [attr.aria-current]="near === page() ? 'page' : null"
          (click)="pageChange.emit(near)"
        >
          {{ near + 1 }}
        </button>
      }
      <ng-content select=".join-item" />
      <button
        type="button"
        class="btn join-item btn-sm"
        aria-label="Next page"
        [disabled]="!(hasNext() ?? page() + 1 < pageCount())"
        (click)="pageChange.emit(page() + 1)"
      >
        {{ nextLabel() }}
      </button>
    </nav>
    <ng-content />
    @if (pageSizes().length > 0) {
      <select
        #choice
        class="select w-auto select-sm"
        aria-label="Page size"
        (change)="pageSizeChange.emit(+choice.value)"
      >
        @for (size of pageSizes(); track size) {
          <option [value]="size" [selected]="size === pageSize()">{{ size }} per page</option>
        }
      </select>
    }
  `,
})
export class Pager {
  readonly page = input.required<number>();
  readonly pageChange = output<number>();
  readonly pageCount = input(0);
  /** In place of `pageCount`, where the server gives no total. */
  readonly hasNext = input<boolean>();
  readonly pageSizes = input<readonly number[]>([]);
  readonly pageSize = input<number>();
  readonly pageSizeChange = output<number>();
  readonly previousLabel = input('Previous');
  readonly nextLabel = input('Next');

  protected readonly nearPages = computed(() => {
    const length = Math.min(5, this.pageCount());
    const first = Math.max(0, Math.min(this.page() - 2, this.pageCount() - length));
    return Array.from({ length }, (_, index) => first + index);
  });
}
