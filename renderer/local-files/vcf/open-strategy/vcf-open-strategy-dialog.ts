/*
 * Asks how a VCF should be opened and closes with the chosen strategy and whether to remember it.
 * The question passed in supplies the file name, the size tier and an estimate; the tier picks the
 * headline and the wording of the checkbox. Clicking a card is the final step, as there is no
 * separate confirm button, so the checkbox counts only if it is ticked before. The dialog does not
 * save the preference, it only reports it.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDatabase, lucideEye, lucideSearch } from '@ng-icons/lucide';
import type { VcfOpenStrategy, VcfSizeTier } from '#shared/desktop-api';
import { injectDialogRef } from '../../../frame/dialogs/dialog-ref';

export interface VcfOpenStrategyQuestion {
  fileName: string;
  sizeTier: VcfSizeTier;
  /**
   * Null when there is no estimate. The template then leaves the line out, as it also does for 0.
   */
  estimatedVariantCount: number | null;
}

export interface VcfOpenStrategyChoice {
  strategy: VcfOpenStrategy;
  remember: boolean;
}

/**
 * Typed as a Record over the tiers, so a new tier does not compile until it has a headline here.
 */
const vcfSizeTierHeadlines: Record<VcfSizeTier, string> = {
  MEDIUM: 'This is a medium-sized VCF. Loading it fully typically takes a few minutes.',
  LARGE: 'This is a large VCF. Loading it fully could take around ten to twenty minutes.',
  HUGE: 'This is a very large VCF. Loading it fully could take a long time — indexing or previewing first is strongly recommended.',
};

/**
 * The cards appear in this order. "as const" keeps each strategy a literal type, which is what
 * lets the template pass it to choose(); as a plain string it would not fit VcfOpenStrategy.
 */
const vcfOpenStrategyCards = [
  {
    strategy: 'FULL_CACHE',
    title: 'Load entire file',
    description:
      'Scan and cache every row for full filtering, sorting and search. Can take a while for very large files.',
    icon: 'lucideDatabase',
  },
  {
    strategy: 'INDEXED_REGION',
    title: 'Index for region browsing',
    description: 'Build a genomic index so you can jump straight to a gene or region without loading everything.',
    icon: 'lucideSearch',
  },
  {
    strategy: 'PREVIEW_ONLY',
    title: 'Preview only',
    description: 'Show the first rows immediately. Nothing else loads until you ask for it.',
    icon: 'lucideEye',
  },
] as const;

@Component({
  selector: 'app-vcf-open-strategy-dialog',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideDatabase, lucideEye, lucideSearch })],
  host: { class: 'block w-3xl max-w-full' },
  template: `
    <div class="px-5 pt-4">
      <h2 class="dialog-title truncate pr-8" [title]="question.fileName">{{ question.fileName }}</h2>
      <p class="mt-1">{{ headline }}</p>
      @if (question.estimatedVariantCount; as count) {
        <p class="text-muted">~{{ count.toLocaleString() }} variants estimated</p>
      }
    </div>

    <div class="grid gap-3 p-5 sm:grid-cols-3">
      @for (card of cards; track card.strategy) {
        <button
          type="button"
          class="panel flex flex-col gap-1 p-4 text-left hover:border-primary hover:bg-selected"
          (click)="choose(card.strategy)"
        >
          <ng-icon [name]="card.icon" size="22" class="mb-2 text-primary!" />
          <span class="font-semibold">{{ card.title }}</span>
          <span class="text-muted">{{ card.description }}</span>
        </button>
      }
    </div>

    <footer class="border-t bg-base-200 px-5 py-3">
      <label class="flex w-fit cursor-pointer items-center gap-2">
        <input type="checkbox" class="checkbox checkbox-sm" [checked]="remember()" (change)="toggleRemember()" />
        Remember my choice for {{ tierLabel }} files
      </label>
      <p class="mt-1 text-xs text-muted">You can change this anytime in Settings → Desktop → Large file handling.</p>
    </footer>
  `,
})
export class VcfOpenStrategyDialog {
  readonly dialog = injectDialogRef<VcfOpenStrategyQuestion, VcfOpenStrategyChoice>();

  /**
   * Must stand below the dialog field and above the two that read the tier, since fields are set
   * up from top to bottom.
   */
  protected readonly question = this.dialog.data;
  protected readonly cards = vcfOpenStrategyCards;
  protected readonly headline = vcfSizeTierHeadlines[this.question.sizeTier];
  /**
   * Turns the tier's constant into a word for the label: "MEDIUM" becomes "Medium".
   */
  protected readonly tierLabel = this.question.sizeTier.charAt(0) + this.question.sizeTier.slice(1).toLowerCase();
  /**
   * Starts unticked, so a choice is remembered only when the user asks for it.
   */
  protected readonly remember = signal(false);

  protected toggleRemember(): void {
    this.remember.update((remember) => !remember);
  }

  protected choose(strategy: VcfOpenStrategy): void {
    this.dialog.close({ strategy, remember: this.remember() });
  }
}
