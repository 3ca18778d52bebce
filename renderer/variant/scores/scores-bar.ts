/*
 * Draws a bar with one segment for each call that has a count above 0, as wide as its share of the
 * sum: 3 pathogenic and 1 benign give 75% and 25%. All three counts default to 0, which shows "Not
 * classified" instead.
 */
import { Component, computed, input } from '@angular/core';

/** How many predictors call the variant pathogenic, uncertain and benign. */
@Component({
  selector: 'app-scores-bar',
  host: { class: 'flex overflow-hidden rounded-selector' },
  template: `
    @for (segment of segments(); track segment.name) {
      <span
        class="min-w-fit text-center font-medium whitespace-nowrap text-white"
        [class]="segment.color"
        [style.width.%]="(100 * segment.count) / sum()"
        [title]="segment.name"
        >{{ segment.count }}</span
      >
    } @empty {
      <span class="text-faint">Not classified</span>
    }
  `,
})
export class ScoresBarComponent {
  readonly pathogenic = input(0);
  readonly uncertain = input(0);
  readonly benign = input(0);

  protected readonly sum = computed(() => this.pathogenic() + this.uncertain() + this.benign());
  /**
   * Leaving out the zeros also keeps the template from dividing by a sum of 0, since no segment is
   * left then.
   */
  protected readonly segments = computed(() =>
    [
      { name: 'Pathogenic', count: this.pathogenic(), color: 'bg-zone-p' },
      { name: 'Uncertain', count: this.uncertain(), color: 'bg-tier-2' },
      { name: 'Benign', count: this.benign(), color: 'bg-zone-b' },
    ].filter(({ count }) => count > 0),
  );
}
