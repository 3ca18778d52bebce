/*
 * Draws a bordered box with the alert role around whatever content its parent projects; the
 * required tone picks the border and background classes from the table below.
 */
import { Component, computed, input } from '@angular/core';

const TONES = {
  success: 'border-success/30 bg-success/10',
  info: 'border-info/30 bg-info/10',
  neutral: 'bg-base-200',
};

/** How a step ended, in the place of its form. */
@Component({
  selector: 'app-entry-notice',
  host: { role: 'alert', class: 'flex flex-col gap-2 rounded-field border px-4 py-3', '[class]': 'colors()' },
  template: '<ng-content />',
})
export class EntryNotice {
  readonly tone = input.required<keyof typeof TONES>();

  protected readonly colors = computed(() => TONES[this.tone()]);
}
