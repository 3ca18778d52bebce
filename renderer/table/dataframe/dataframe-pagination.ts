/*
 * Shows which rows are on the page and passes on requests for another page or page size. It keeps
 * no position of its own, so the bar moves only when the host answers with new inputs. The inner
 * pager counts from 0, which is why one is added before goToPage emits.
 */
import { Component, computed, input, output } from '@angular/core';
import { Pager } from '../../frame/widgets/pager';

/** The paging bar of the older dataframe pages. Pages count from 1. */
@Component({
  selector: 'app-dataframe-pagination',
  imports: [Pager],
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-1' },
  template: `
    <app-pager
      previousLabel="«"
      nextLabel="»"
      [page]="page()"
      [hasNext]="shown() !== 0"
      (pageChange)="goToPage.emit($event + 1)"
    >
      <span role="status" class="btn pointer-events-none join-item btn-sm">
        <span class="font-normal">
          Showing <b>{{ (offset() ?? 0) + 1 }}</b> to <b>{{ (offset() ?? 0) + (shown() ?? 0) }}</b>
          @if (totalSize() != null) {
            of <b>{{ totalSize() }}</b> Variants.
          }
        </span>
      </span>
    </app-pager>
    @if (showPageSizeSelector()) {
      <label class="flex items-center gap-2 whitespace-nowrap">
        Page size:
        <select #choice class="select w-20 select-sm" (change)="changePageSize.emit(+choice.value)">
          @for (size of pageSizeOptions; track size) {
            <option [value]="size" [selected]="size === pageSize()">{{ size }}</option>
          }
        </select>
      </label>
    }
  `,
})
export class DataframePagination {
  readonly offset = input<number>();
  readonly pageSize = input<number>();
  /**
   * Only an exact 0 closes the way forward. A missing count is shown as 0 but leaves the next page
   * reachable.
   */
  readonly shown = input<number>();
  readonly totalSize = input<number | null>();
  readonly showPageSizeSelector = input(false);
  readonly goToPage = output<number>();
  readonly changePageSize = output<number>();

  protected readonly pageSizeOptions = [50, 100, 500, 1000];
  /**
   * Counts from 0: offset 200 with size 100 gives 2. A missing or zero size becomes Infinity, so
   * the page is 0 instead of NaN or Infinity.
   */
  protected readonly page = computed(() => (this.offset() ?? 0) / (this.pageSize() || Infinity));
}
