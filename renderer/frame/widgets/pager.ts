/*
 * Turns the host's current page, and either a page count or flags about its neighbours, into
 * buttons that ask for another page. It keeps no page of its own: a click emits the wanted index,
 * and the buttons change once the host binds a new `page`. The page size goes out in the same way,
 * through an output of its own.
 */
import { Component, computed, input, output } from '@angular/core';
import { KeepFocus } from '../directives/keep-focus';
import { visiblePageNumbers } from './page-numbers';

/** Steps through pages, which count from 0. Its content, such as the count of rows, stands beside the page size. */
@Component({
  selector: 'app-pager',
  hostDirectives: [KeepFocus],
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-2' },
  template: `
    <nav
      class="join mr-auto flex-wrap gap-y-1"
      aria-label="Pages"
      [class]="layout() === 'all' ? 'min-w-56 flex-1' : ''"
    >
      @if (showsStep(canGoBack())) {
        <button
          type="button"
          class="btn join-item btn-sm"
          [attr.aria-label]="previousLabel() + ' page'"
          [disabled]="disabled() || !canGoBack()"
          (click)="pageChange.emit(page() - 1)"
        >
          {{ previousLabel() }}
        </button>
      }
      @for (index of pageNumbers(); track index) {
        <button
          type="button"
          class="btn join-item min-w-9 px-2 btn-sm aria-[current]:bg-selected aria-[current]:text-primary"
          [attr.aria-current]="index === page() ? 'page' : null"
          [disabled]="disabled()"
          (click)="pageChange.emit(index)"
        >
          {{ index + 1 }}
        </button>
      }
      <ng-content select=".join-item" />
      @if (showsStep(canGoOn())) {
        <button
          type="button"
          class="btn join-item btn-sm"
          [attr.aria-label]="nextLabel() + ' page'"
          [disabled]="disabled() || !canGoOn()"
          (click)="pageChange.emit(page() + 1)"
        >
          {{ nextLabel() }}
        </button>
      }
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
  /**
   * Left at 0, it gives no numbered buttons, and Next is possible only if `hasNext` says so.
   */
  readonly pageCount = input(0);
  /** In place of `pageCount`, where the server gives no total. */
  readonly hasNext = input<boolean>();
  /**
   * Takes the place of the test `page > 0` when bound; undefined falls back to it.
   */
  readonly hasPrevious = input<boolean>();
  readonly pageSizes = input<readonly number[]>([]);
  /**
   * If it is unset or not among `pageSizes`, no option is marked, and the browser shows the first.
   */
  readonly pageSize = input<number>();
  readonly pageSizeChange = output<number>();
  readonly previousLabel = input('Previous');
  readonly nextLabel = input('Next');
  /** "steps" keeps Previous and Next in place at the ends, "window" drops them there, "all" is every page and no steps. */
  readonly layout = input<'steps' | 'window' | 'all'>('steps');
  readonly disabled = input(false);

  /**
   * With `??` an explicit false from the host still counts, where `||` would pass on to the page
   * number.
   */
  protected readonly canGoBack = computed(() => this.hasPrevious() ?? this.page() > 0);
  /**
   * The last index is one below the count: page 11 of 12 gives 11 + 1 < 12, which is false.
   */
  protected readonly canGoOn = computed(() => this.hasNext() ?? this.page() + 1 < this.pageCount());
  protected readonly pageNumbers = computed(() =>
    this.layout() === 'all'
      ? Array.from({ length: this.pageCount() }, (_, index) => index)
      : visiblePageNumbers(this.pageCount(), this.page()),
  );

  /**
   * Decides whether a step is drawn at all. The template disables it separately, so under "steps"
   * an impossible step stays visible but cannot be clicked.
   */
  protected showsStep(isPossible: boolean): boolean {
    return this.layout() === 'steps' || (this.layout() === 'window' && isPossible);
  }
}
