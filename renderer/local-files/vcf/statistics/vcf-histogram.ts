/*
 * Draws a column chart of percentages with a labelled axis behind it. Buckets come in as counts or
 * as ready percentages and are first brought to percentages. The tallest of them sets the scale,
 * and both the columns and the axis lines get their heights through the same helper, so a column
 * of 20% ends exactly at the 20% line.
 */
import { Component, computed, input } from '@angular/core';
import type { HistogramBucket } from '#shared/local-import';

/**
 * Must stay in ascending order, since the axis takes the first step that is wide enough.
 */
const AXIS_STEPS = [0.25, 0.5, 1, 2, 5, 10, 20];
const MOST_STEPS = 5;

@Component({
  selector: 'app-vcf-histogram',
  host: { class: 'relative mt-7 ml-9 block text-2xs' },
  template: `
    <div class="absolute inset-x-0 h-44" aria-hidden="true">
      @for (tick of axis(); track tick.pct) {
        <div class="absolute inset-x-0 border-b" [class.border-line-strong]="$first" [style.bottom.%]="tick.height">
          <span class="absolute right-full mr-1.5 -translate-y-1/2 text-muted">{{ tick.pct }}%</span>
        </div>
      }
    </div>
    <div role="list" class="flex gap-1.5 px-1">
      @for (column of columns(); track $index) {
        <div role="listitem" class="group min-w-0 flex-1 text-center">
          <div class="flex h-44 items-end">
            <div
              class="relative min-h-0.5 w-full rounded-t-xs bg-bar group-hover:bg-primary"
              [style.height.%]="column.height"
            >
              <span class="absolute -inset-x-2 bottom-full font-medium opacity-0 group-hover:opacity-100">
                {{ +column.pct.toFixed(decimals()) }}%
              </span>
            </div>
          </div>
          <div class="mt-1 wrap-break-word text-muted">{{ column.label }}</div>
        </div>
      }
    </div>
  `,
})
export class VcfHistogram {
  /** With counts, or with the percentages themselves. */
  readonly buckets = input.required<readonly HistogramBucket[] | readonly { label: string; pct: number }[]>();
  /**
   * The most decimals shown above a column. The template turns the fixed text back into a number,
   * so with 2 decimals 12.5 reads 12.5 and not 12.50.
   */
  readonly decimals = input(0);

  /**
   * Counts of 30 and 90 add up to 120 and become 25% and 75%. Buckets with a percentage pass
   * through unchanged and need not add up to 100. When all counts are 0 each share is 0, not NaN.
   */
  private readonly shares = computed(() => {
    const total = this.buckets().reduce((sum, bucket) => sum + ('count' in bucket ? bucket.count : 0), 0);
    return this.buckets().map((bucket) =>
      'pct' in bucket ? bucket : { label: bucket.label, pct: total ? (bucket.count / total) * 100 : 0 },
    );
  });
  /**
   * At least 1, so that heights never divide by zero; a chart whose shares are all below 1% does
   * not fill its full height.
   */
  private readonly tallest = computed(() => Math.max(1, ...this.shares().map(({ pct }) => pct)));

  protected readonly columns = computed(() => this.shares().map((share) => this.placed(share)));
  protected readonly axis = computed(() => {
    // For a tallest column of 75%, a step of 10 gives 7.5, which is too many, and 20 gives 3.75.
    // The axis then has floor(3.75) + 1 = 4 lines, at 0, 20, 40 and 60. At 100% even 20 gives 5,
    // which is not below the limit, so the step is 25.
    const step = AXIS_STEPS.find((candidate) => this.tallest() / candidate < MOST_STEPS) ?? 25;
    const length = Math.floor(this.tallest() / step) + 1;
    return Array.from({ length }, (_, index) => this.placed({ pct: index * step }));
  });

  /**
   * Keeps the share's other fields, so columns hold on to their labels while axis lines need none.
   */
  private placed<Share extends { pct: number }>(share: Share) {
    return { ...share, height: (share.pct / this.tallest()) * 100 };
  }
}
