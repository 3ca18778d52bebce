/*
 * Draws daily totals as a line with a filled area, a labelled scale and a tooltip. The days give
 * the top of the axis, which scales the points, and these in turn feed the line, the area, the
 * hover circles and the tooltip.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input, signal } from '@angular/core';
import type { DailyEventCount } from '#shared/api/usage';
import { DateAxis, localDate } from './date-axis';

/** The top of a chart's axis, a tenth above the largest total. */
export function maxTotal(totals: readonly number[]): number {
  // The 0 covers an empty list, where Math.max would give -Infinity, and the final 1 keeps the
  // points from being divided by 0. A largest total of 10 gives 11.
  return Math.ceil(Math.max(0, ...totals) * 1.1) || 1;
}

/** Drawn on 1000 by 300 units that stretch to fill the box. Texts are HTML, which does not stretch. */
@Component({
  selector: 'app-daily-line',
  imports: [DateAxis, DecimalPipe],
  host: { class: 'grid grid-cols-[auto_minmax(0,1fr)] gap-x-3' },
  template: `
    <div class="-my-2 flex flex-col justify-between text-right text-xs text-muted tabular-nums">
      @for (share of [1, 0.5, 0]; track share) {
        <span>{{ maxTotal() * share | number: (maxTotal() < 10 ? '1.0-1' : '1.0-0') }}</span>
      }
    </div>
    <div class="relative h-56">
      <svg
        class="size-full overflow-visible *:[vector-effect:non-scaling-stroke]"
        viewBox="0 0 1000 300"
        preserveAspectRatio="none"
        role="img"
        aria-label="API calls per day"
      >
        @for (y of [0, 100, 200, 300]; track y) {
          <line
            class="stroke-line"
            x2="1000"
            [attr.y1]="y"
            [attr.y2]="y"
            [attr.stroke-dasharray]="y < 300 ? 4 : null"
          />
        }
        <polygon class="fill-primary/10" [attr.points]="'0,300 ' + linePoints() + ' 1000,300'" />
        <polyline class="fill-none stroke-primary stroke-2" stroke-linejoin="round" [attr.points]="linePoints()" />
        @for (point of chartPoints(); track point.date) {
          <circle
            class="fill-transparent stroke-2 hover:stroke-primary"
            r="8"
            [attr.cx]="point.x"
            [attr.cy]="point.y"
            (mouseenter)="hoveredDate.set(point.date)"
            (mouseleave)="hoveredDate.set(undefined)"
          />
        }
      </svg>
      @if (hoveredPoint(); as point) {
        <!-- Shifted by its own position, so that it stays inside the chart at both ends. -->
        <div
          role="tooltip"
          class="pointer-events-none absolute -mt-3 rounded-field bg-neutral px-2 py-1 text-xs whitespace-nowrap text-neutral-content"
          [style.left.%]="point.x / 10"
          [style.top.%]="point.y / 3"
          [style.translate]="-point.x / 10 + '% -100%'"
        >
          <p>{{ localDate(point.date) }}</p>
          <p class="font-semibold">{{ point.count | number }} requests</p>
        </div>
      }
    </div>
    <app-date-axis class="col-start-2" [days]="days()" />
  `,
})
export class DailyLine {
  readonly days = input.required<readonly DailyEventCount[]>();

  /**
   * Templates reach only members of the class, so the imported function is exposed here.
   */
  protected readonly localDate = localDate;
  /**
   * The inner maxTotal is the module's function, not this field, which needs "this".
   */
  protected readonly maxTotal = computed(() => maxTotal(this.days().map(({ count }) => count)));
  /**
   * SVG counts y downwards, so a count of 0 lies at 300. Counts of 10 and 0 on two days have an
   * axis top of 11 and give the points 0,27.27 and 1000,300. A single day would divide by 0
   * without the lower bound of 1; it lands at x = 0.
   */
  protected readonly chartPoints = computed(() =>
    this.days().map((day, index, { length }) => ({
      ...day,
      x: (1000 * index) / Math.max(length - 1, 1),
      y: 300 - (300 * day.count) / this.maxTotal(),
    })),
  );
  /**
   * The polygon in the template adds the corners 0,300 and 1000,300 to close the area down to the
   * base line.
   */
  protected readonly linePoints = computed(() =>
    this.chartPoints()
      .map(({ x, y }) => `${x},${y}`)
      .join(' '),
  );

  /**
   * Holds the date and not the point: when new days arrive under the pointer, the tooltip takes
   * the new count, or goes if that date is no longer there.
   */
  protected readonly hoveredDate = signal<string | undefined>(undefined);
  protected readonly hoveredPoint = computed(() => this.chartPoints().find(({ date }) => date === this.hoveredDate()));
}
