/*
 * Renders the heading of a tier group, a coloured dot and a label, both derived from the tier.
 */
import { Component, computed, input } from '@angular/core';
import { getTierBgClass } from './triage-colors';
import { getTierLabel, type TierNumber } from './variant-facts';

@Component({
  selector: 'app-tier-heading',
  host: { class: 'flex items-center gap-2 text-xs font-semibold', role: 'heading', 'aria-level': '2' },
  template: `<span class="size-2 shrink-0 rounded-full" [class]="marker()"></span>{{ label() }}`,
})
export class TierHeading {
  readonly tier = input.required<TierNumber | undefined>();

  protected readonly label = computed(() => getTierLabel(this.tier()));
  /**
   * Without a tier the class is an empty string, not undefined, so `??` would leave the dot
   * invisible.
   */
  protected readonly marker = computed(() => getTierBgClass(this.tier()) || 'border border-muted');
}
