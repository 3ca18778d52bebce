/*
 * Shows a walkthrough as a card that folds out into a check list. Progress is a single count of
 * finished steps, not a set of ticks: a box is ticked when its index is below the count. A press
 * on a step changes the count, and the boxes and the label in the header follow from it. Both the
 * count and the folded state are models, so a parent can bind them.
 */
import { Component, input, model } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';

export interface DesktopWalkthrough {
  id: string;
  title: string;
  description: string;
  /**
   * The order matters, since progress is counted from the first step.
   */
  steps: readonly string[];
}

export const WALKTHROUGHS: readonly DesktopWalkthrough[] = [
  {
    id: 'vcf_analysis',
    title: 'Analyze VCF Variants',
    description: 'Find mutations, query clinical levels, and inspect locus info panels.',
    steps: [
      'Open a VCF file using "Open Variant File..." button.',
      'Filter variants by gene name, impact level, or clinical significance.',
      'Click on a variant row to view detailed annotations and predictions.',
    ],
  },
  {
    id: 'bed_regions',
    title: 'Explore BED Regions',
    description: 'Load genomic coordinate intervals and visualize feature tracks.',
    steps: [
      'Open a BED, BigBed, or coordinate file from your local system.',
      'Browse the genomic regions table and examine feature annotations.',
      'Use region-based queries to filter and analyze specific loci.',
    ],
  },
];

/** A check list that is worked through in order. */
@Component({
  selector: 'app-walkthrough-card',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown })],
  host: { class: 'panel block overflow-hidden' },
  template: `
    <button
      type="button"
      class="flex w-full items-center gap-3 px-4 py-3 text-left hover:bg-base-200"
      [attr.aria-expanded]="expanded()"
      (click)="expanded.set(!expanded())"
    >
      <span class="min-w-0 flex-1">
        <span class="block font-medium">{{ walkthrough().title }}</span>
        <span class="block text-xs text-muted">{{ walkthrough().description }}</span>
      </span>
      <span class="tag" [class]="completedSteps() === walkthrough().steps.length ? 'text-success' : 'text-muted'">
        {{ completedSteps() }}/{{ walkthrough().steps.length }}
      </span>
      <ng-icon
        name="lucideChevronDown"
        size="16"
        class="text-muted! transition-transform"
        [class.rotate-180]="expanded()"
      />
    </button>
    @if (expanded()) {
      <div class="space-y-2 border-t px-4 py-3">
        @for (step of walkthrough().steps; track $index) {
          <label class="flex cursor-pointer gap-2.5">
            <input
              #box
              type="checkbox"
              class="checkbox mt-px checkbox-sm"
              [checked]="$index < completedSteps()"
              (change)="toggleStep($index, box)"
            />
            {{ step }}
          </label>
        }
      </div>
    }
  `,
})
export class WalkthroughCard {
  readonly walkthrough = input.required<DesktopWalkthrough>();
  /**
   * Also decides whether the boxes exist, so progress has to live in completedSteps and not in the
   * boxes.
   */
  readonly expanded = model(false);
  /**
   * Runs from 0 to the number of steps; the header turns to the success colour when both are
   * equal.
   */
  readonly completedSteps = model(0);

  /**
   * Ticks up to the pressed step, or takes that step back if it was the last one ticked. With 3
   * done, pressing index 0 gives 1, and pressing it again gives 0. With 3 done, pressing index 1
   * gives 2: that step stays ticked, so its binding does not change and Angular writes nothing to
   * the box.
   */
  protected toggleStep(index: number, box: HTMLInputElement): void {
    this.completedSteps.update((completed) => (completed === index + 1 ? index : index + 1));
    // A pressed box flips by itself, also where its step stays ticked.
    box.checked = index < this.completedSteps();
  }
}
