import { Component, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { TriageActions } from './triage-actions';
import type { TriageEntry } from './triage-entry';
import { TIER_NUMBERS } from './variant-facts';

@Component({
  selector: 'app-tier-buttons',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'segments', role: 'group', 'aria-label': 'Clinical tier' },
  template: `
    @let variant = entry();
    @for (tier of tiers; track tier) {
      <button
        type="button"
        title="Assign to Clinical Tier {{ tier }}"
        [class]="variant.tier === tier ? variant.tierClass : ''"
        [attr.aria-pressed]="variant.tier === tier"
        [disabled]="!actions.canEdit(variant)"
        (click)="actions.assignTier(variant.id, tier)"
      >
        T{{ tier }}
      </button>
    }
    <button
      type="button"
      title="Clear tier"
      [attr.aria-pressed]="!variant.tier"
      [disabled]="!actions.canEdit(variant)"
      (click)="actions.assignTier(variant.id, undefined)"
    >
      <ng-icon name="lucideX" />
    </button>
  `,
})
export class TierButtons {
  readonly entry = input.required<TriageEntry>();

  protected readonly actions = inject(TriageActions);
  protected readonly tiers = TIER_NUMBERS;
}
