/*
 * Draws one bar per day, scaled to the largest count, above an axis with the first and last date.
 * Bars and the empty message are both derived from the days passed in.
 */
import { Component, computed, input } from '@angular/core';
import type { DailyEventCount } from '#shared/api/usage';
import { DateAxis, localDate } from './date-axis';

@Component({
  selector: 'app-daily-bars',
  imports: [DateAxis],
  host: { class: 'block' },
  template: `
    <div class="relative flex h-32 items-end justify-around border-b">
      @for (bar of bars(); track bar.date) {
        <div
          class="rounded-t-xs bg-primary/70 hover:bg-primary"
          [style.width.%]="80 / bars().length"
          [style.height.%]="bar.height"
          [title]="bar.tooltip"
        ></div>
      }
      @if (isEmpty()) {
        <p class="absolute inset-0 m-auto size-fit text-muted">No {{ counted() }} in this time range.</p>
      }
    </div>
    <app-date-axis [days]="days()" />
  `,
})
export class DailyBars {
  readonly days = input.required<readonly DailyEventCount[]>();
  /** What the tooltips call the numbers: "new accounts". */
  readonly counted = input.required<string>();

  /**
   * Also true for an empty list, since every() holds when there is nothing to check.
   */
  protected readonly isEmpty = computed(() => this.days().every(({ count }) => count === 0));
  protected readonly bars = computed(() => {
    // The 1 prevents a division by 0 when all counts are 0. Counts of 1 and 4 give heights of 25
    // and 100 percent.
    const maximum = Math.max(1, ...this.days().map(({ count }) => count));
    return this.days().map(({ date, count }) => ({
      date,
      height: (100 * count) / maximum,
      tooltip: `${count} ${this.counted()} on ${localDate(date)}`,
    }));
  });
}
