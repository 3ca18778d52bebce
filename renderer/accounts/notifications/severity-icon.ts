/*
 * Draws the icon of a severity in its colour. One table holds icon, colour and spoken label
 * together, and the notification card takes its edge colour from it as well, so the two cannot
 * differ.
 */
import { Component, computed, input } from '@angular/core';
import { NgIcon } from '@ng-icons/core';
import { lucideCircleAlert, lucideCircleCheck, lucideInfo, lucideTriangleAlert } from '@ng-icons/lucide';
import type { NotificationSeverity } from './app-notification';

/**
 * Needs an entry for every severity, since both readers index it without a fallback.
 */
export const SEVERITY_LOOKS = {
  ERROR: { svg: lucideCircleAlert, color: 'var(--color-error)', label: 'Error' },
  WARNING: { svg: lucideTriangleAlert, color: 'var(--color-amber)', label: 'Warning' },
  SUCCESS: { svg: lucideCircleCheck, color: 'var(--color-success)', label: 'Success' },
  INFO: { svg: lucideInfo, color: 'var(--color-info)', label: 'Info' },
};

/**
 * An icon and a colour alone say nothing to a screen reader, so the host is an image named by the
 * label.
 */
@Component({
  selector: 'app-severity-icon',
  imports: [NgIcon],
  host: { class: 'flex h-5 items-center', role: 'img', '[attr.aria-label]': 'look().label' },
  template: `<ng-icon size="18" [svg]="look().svg" [color]="look().color" />`,
})
export class SeverityIcon {
  readonly severity = input.required<NotificationSeverity>();

  protected readonly look = computed(() => SEVERITY_LOOKS[this.severity()]);
}
