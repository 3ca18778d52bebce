/*
 * Offers one toggle button for each tier number and a last one that clears the tier. The component
 * keeps no state: a click only emits the choice, and the pressed button changes once the parent
 * passes a new tier in. Clicking the active tier emits that tier again, not undefined.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { getTierBgClass } from './triage-colors';
import { TIER_NUMBERS, type TierNumber } from './variant-facts';

@Component({
  selector: 'app-tier-buttons',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'segments', role: 'group', 'aria-label': 'Clinical tier' },
  template: `
    @for (choice of tiers; track choice) {
      <button
        type="button"
        title="Assign to Clinical Tier {{ choice }}"
        [class]="tier() === choice ? tierClass(choice) : ''"
        [attr.aria-pressed]="tier() === choice"
        [disabled]="disabled()"
        (click)="chosen.emit(choice)"
      >
        T{{ choice }}
      </button>
    }
    <button
      type="button"
      title="Clear tier"
      [attr.aria-pressed]="!tier()"
      [disabled]="disabled()"
      (click)="chosen.emit(undefined)"
    >
      <ng-icon name="lucideX" />
    </button>
  `,
})
export class TierButtons {
  /**
   * Undefined means no tier and shows the clear button as pressed.
   */
  readonly tier = input.required<TierNumber | undefined>();
  readonly disabled = input.required<boolean>();
  /**
   * Undefined asks to clear the tier.
   */
  readonly chosen = output<TierNumber | undefined>();

  protected readonly tiers = TIER_NUMBERS;
  protected readonly tierClass = getTierBgClass;
}
