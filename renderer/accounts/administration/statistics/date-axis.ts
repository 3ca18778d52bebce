/*
 * Formats the dates of the charts and labels the ends of their axis.
 */
import { Component, computed, input } from '@angular/core';
import type { DailyEventCount } from '#shared/api/usage';

/**
 * A date-time without a zone, such as 2026-03-01T00:00:00, is read as local time, so the day shown
 * is the day written.
 */
export const localDate = (date: string) => new Date(date).toLocaleDateString();

/** The first and the last day, under the ends of a chart. */
@Component({
  selector: 'app-date-axis',
  host: { class: 'mt-2 flex h-4 justify-between text-xs text-muted' },
  template: `
    @for (label of labels(); track $index) {
      <span>{{ label }}</span>
    }
  `,
})
export class DateAxis {
  readonly days = input.required<readonly DailyEventCount[]>();

  /**
   * An empty list gives two blank labels, a single day the same label twice.
   */
  protected readonly labels = computed(() =>
    [0, -1].map((end) => this.days().at(end)).map((day) => day && localDate(day.date)),
  );
}
