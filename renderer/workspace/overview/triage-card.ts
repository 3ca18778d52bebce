/*
 * Shows one variant as a card and hands what the user wants to the parent; it injects no store and
 * changes nothing itself. Expansion and lock belong to the parent, which answers the outputs with
 * new inputs. Style and editability are derived from the entry, so both follow as soon as a new
 * one comes in.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronDown,
  lucideChevronRight,
  lucideDna,
  lucideFileCheck,
  lucideFilePlus,
  lucideMessageSquare,
  lucidePanelRight,
} from '@ng-icons/lucide';
import { Mark } from '../../frame/genetics/mark';
import { TierButtons } from './tier-buttons';
import { getCardStyleClass } from './triage-colors';
import type { TriageFacts, TriageRequest } from './triage-entry';
import { VariantMenu } from './variant-menu';

/** One variant of a triage board. Its review sheet and the caption of its tier buttons are projected. */
@Component({
  selector: 'app-triage-card',
  imports: [Mark, NgIcon, TierButtons, VariantMenu],
  viewProviders: [
    provideIcons({
      lucideChevronDown,
      lucideChevronRight,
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
  readonly entry = input.required<TriageFacts>();
  readonly isExpanded = input.required<boolean>();
  readonly isLocked = input(false);
  readonly hasMenuBackdrop = input(true);
  readonly reportTitle = input<string>();
  readonly toggled = output();
  readonly asked = output<TriageRequest>();

  /**
   * Removal counts on its own: a removed variant cannot be edited even while the workspace is
   * open.
   */
  protected readonly canEdit = computed(() => !this.entry().isRemoved && !this.isLocked());
  /**
   * A removed variant loses the coloured edge of its tier, though the tier itself is kept in the
   * entry.
   */
  protected readonly style = computed(() => getCardStyleClass(this.entry().tier, this.entry().isRemoved));
}
