import { Component, computed, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronDown,
  lucideChevronRight,
  lucideCircleAlert,
  lucideDna,
  lucideFileCheck,
  lucideFilePlus,
  lucideMessageSquare,
  lucidePanelRight,
} from '@ng-icons/lucide';
import { Mark } from '../../frame/genetics/mark';
import { ReviewSheet } from './review-sheet';
import { TierButtons } from './tier-buttons';
import { TriageActions } from './triage-actions';
import { getCardStyleClass } from './triage-colors';
import type { TriageEntry } from './triage-entry';
import { VariantMenu } from './variant-menu';

@Component({
  selector: 'app-triage-card',
  imports: [Mark, NgIcon, ReviewSheet, TierButtons, VariantMenu],
  viewProviders: [
    provideIcons({
      lucideChevronDown,
      lucideChevronRight,
      lucideCircleAlert,
      lucideDna,
      lucideFileCheck,
      lucideFilePlus,
      lucideMessageSquare,
      lucidePanelRight,
    }),
  ],
  host: {
    // Cards out of sight are not laid out: a bulk add can bring hundreds.
    class:
      'panel @container block overflow-hidden transition [contain-intrinsic-height:auto_10rem] [content-visibility:auto]',
    role: 'article',
    '[class]': 'style()',
  },
  templateUrl: './triage-card.component.html',
})
export class TriageCard {
  readonly entry = input.required<TriageEntry>();
  readonly isExpanded = input(false);
  readonly toggled = output();

  protected readonly actions = inject(TriageActions);
  protected readonly style = computed(() => getCardStyleClass(this.entry().tier, this.entry().isRemoved));
}
