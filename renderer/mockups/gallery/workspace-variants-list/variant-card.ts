/*
 * Presents one variant without keeping state of its own: the row brings the data, and the review
 * object shared by the cards knows what is open. Computed signals compare the row's id with it. As
 * the review holds a single expanded id and a single menu id, opening another card or menu closes
 * this one.
 */
import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideBookOpen,
  lucideChevronDown,
  lucideEllipsisVertical,
  lucideListPlus,
  lucideMessageSquare,
  lucideRotateCcw,
  lucideSend,
  lucideStar,
  lucideTrash2,
} from '@ng-icons/lucide';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import {
  clinvarShares,
  frequencyColor,
  homozygotesColor,
  PATHOGENICITY_COLORS,
  shortZygosity,
  TIER_SWITCH,
} from './variant-facts';
import type { VariantReview } from './variant-review';
import type { ReviewVariant } from './variant-review-records';

/** One variant of the list, with its menu, its tier switch and the details that unfold under it. */
@Component({
  selector: 'app-workspace-variant-card',
  imports: [AppDatePipe, DecimalPipe, NgIcon, NgTemplateOutlet],
  viewProviders: [
    provideIcons({
      lucideBookOpen,
      lucideChevronDown,
      lucideEllipsisVertical,
      lucideListPlus,
      lucideMessageSquare,
      lucideRotateCcw,
      lucideSend,
      lucideStar,
      lucideTrash2,
    }),
  ],
  host: {
    class: 'panel relative block',
    '[class.ring-2]': 'isExpanded()',
    '[class.ring-primary]': 'isExpanded()',
    '[class.z-10]': 'isMenuOpen()',
  },
  templateUrl: './variant-card.component.html',
})
export class VariantCard {
  readonly row = input.required<ReviewVariant>();
  readonly review = input.required<VariantReview>();

  protected readonly isExpanded = computed(() => this.review().expandedId() === this.row().id);
  protected readonly isMenuOpen = computed(() => this.review().activeMenuId() === this.row().id);
  protected readonly showsAllComments = computed(() => this.review().expandedCommentsIds().has(this.row().id));
  /**
   * Comments are stored oldest first, so slice(-1) leaves the newest one while they are folded,
   * and slice(0) gives all. A row without comments yields an empty list.
   */
  protected readonly visibleComments = computed(
    () => this.row().comments?.slice(this.showsAllComments() ? 0 : -1) ?? [],
  );
  /**
   * Matches by label, such as "Tier 1". A row without a tier finds no entry and gets no colour.
   */
  protected readonly tierColor = computed(
    () => TIER_SWITCH.find(({ tier }) => tier === this.row().assessment_tier)?.color,
  );
  /**
   * Tools share the bar equally whatever their scores: four tools take 25 percent each. An empty
   * list makes no parts, so nothing is divided by zero.
   */
  protected readonly predictionParts = computed(() =>
    this.row().predictions.map(({ tool, verdict }, _, all) => ({
      title: tool,
      color: PATHOGENICITY_COLORS[verdict],
      percent: 100 / all.length,
    })),
  );
  protected readonly clinvarParts = computed(() =>
    clinvarShares(this.row().clinvar_stats).map(({ verdict, percent }) => ({
      title: '',
      color: PATHOGENICITY_COLORS[verdict],
      percent,
    })),
  );

  /**
   * Handed on as members because the template can't reach imported names.
   */
  protected readonly pathogenicityColors = PATHOGENICITY_COLORS;
  protected readonly tiers = TIER_SWITCH;
  protected readonly frequencyColor = frequencyColor;
  protected readonly homozygotesColor = homozygotesColor;
  protected readonly shortZygosity = shortZygosity;
}
