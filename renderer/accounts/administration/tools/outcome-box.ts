/*
 * Shows projected text in a coloured box with an icon, both looked up by the kind of outcome.
 */
import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck, lucideCircleX, lucideTriangleAlert } from '@ng-icons/lucide';

/**
 * "danger" shares its colours with "error" but has its own icon, and is announced as a status and
 * not as an alert.
 */
const LOOKS = {
  success: { icon: 'lucideCircleCheck', colors: 'bg-success/10 text-success' },
  error: { icon: 'lucideCircleX', colors: 'bg-error/10 text-error' },
  danger: { icon: 'lucideTriangleAlert', colors: 'bg-error/10 text-error' },
};

@Component({
  selector: 'app-outcome-box',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck, lucideCircleX, lucideTriangleAlert })],
  host: {
    class: 'flex gap-2 rounded-field px-3 py-1.5',
    '[class]': 'looks[kind()].colors',
    '[attr.role]': 'kind() === "error" ? "alert" : "status"',
  },
  template: `
    <ng-icon size="16" class="mt-0.5" [name]="looks[kind()].icon" />
    <p class="wrap-anywhere"><ng-content /></p>
  `,
})
export class OutcomeBox {
  /**
   * The type follows the keys of LOOKS, so a kind added there is accepted here.
   */
  readonly kind = input.required<keyof typeof LOOKS>();

  protected readonly looks = LOOKS;
}
