/*
 * Draws the calls of the last three months as a calendar of coloured squares with a legend. The
 * points given as input are turned into months of whole weeks, and a day's level then selects its
 * colour. The legend uses the same colours by its index, so its labels must stay in step with the
 * levels.
 */
import { Component, computed, input } from '@angular/core';
import { Section } from '../../frame/widgets/section';
import { type ActivityPoint, type CalendarDay, calendarMonths } from './calendar-months';

const MONTH_NAME = new Intl.DateTimeFormat(undefined, { month: 'short' });
const FULL_DATE = new Intl.DateTimeFormat(undefined, {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  year: 'numeric',
});

/**
 * The grid fills column by column in seven rows, so the flattened weeks become one column each.
 * Days with a negative level stay as empty spans, because leaving them out would shift the others
 * to a wrong weekday.
 */
@Component({
  selector: 'app-activity-calendar',
  imports: [Section],
  template: `
    <app-section heading="Activity Over Time">
      <div class="flex flex-wrap justify-between gap-x-8 gap-y-4 text-xs text-muted">
        <div class="flex items-end gap-2 overflow-x-auto sm:gap-3">
          <div class="grid grid-rows-7 gap-0.5 text-2xs *:h-3.5 *:leading-3.5">
            @for (label of weekdays; track $index) {
              <span>{{ label }}</span>
            }
          </div>
          @for (month of months(); track month.year + month.name) {
            <div>
              <p class="mb-1 text-label">{{ month.name }}</p>
              <div class="grid grid-flow-col grid-rows-7 gap-0.5 *:size-3.5 *:rounded-xs">
                @for (day of month.weeks.flat(); track day.date) {
                  @if (day.level < 0) {
                    <span></span>
                  } @else {
                    <span role="img" [title]="getTooltipText(day)" [style.background]="colorOf(day.level)"></span>
                  }
                }
              </div>
            </div>
          }
        </div>
        <div>
          <p class="mb-1 text-label">Variants queried</p>
          <ul class="grid grid-flow-col grid-rows-4 gap-x-5 gap-y-1.5">
            @for (label of legend; track label) {
              <li class="flex items-center gap-1.5">
                <span class="size-3.5 rounded-xs" [style.background]="colorOf($index)"></span>{{ label }}
              </li>
            }
          </ul>
        </div>
      </div>
    </app-section>
  `,
})
export class ActivityCalendar {
  readonly data = input<readonly ActivityPoint[]>([]);

  /**
   * One entry for each of the seven rows; the blanks keep the named days in place.
   */
  protected readonly weekdays = ['Mon', '', 'Wed', '', 'Fri', '', ''];
  /** By level. */
  protected readonly legend = ['0', '1-9', '10-99', '100-999', '1K-9.9K', '10K-99K', '100K-999K', '1M+'];
  /**
   * Worked out again when the data changes, not when the clock moves on. Months count from 1 here
   * but from 0 in Date, hence the subtraction.
   */
  protected readonly months = computed(() =>
    calendarMonths(this.data(), Date.now()).map(({ year, month, weeks }) => ({
      year,
      weeks,
      name: MONTH_NAME.format(new Date(year, month - 1)),
    })),
  );

  protected colorOf(level: number): string {
    // Level 0 gives 0%, the plain base colour; level 1 gives 28% and level 7 the full 100%.
    return `color-mix(in oklab, var(--color-primary) ${level && 16 + level * 12}%, var(--color-base-300))`;
  }

  protected getTooltipText({ date, count }: CalendarDay): string {
    // A date alone would be read as UTC, which is the day before in America.
    return `${count || 'No'} calls on ${FULL_DATE.format(new Date(`${date}T00:00`))}`;
  }
}
