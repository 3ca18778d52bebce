/*
 * Draws an assay's score distribution as bars on a strip and marks this variant's score on it.
 * Bars and marker share positionOf, which maps a score to a percentage between the distribution's
 * minimum and maximum, so they stay aligned. The sentence below the strip comes from
 * scorePercentile and is left out when no percentile can be told.
 */
import { Component, computed, input } from '@angular/core';
import { TippyDirective } from '@ngneat/helipopper';
import type { MavedbScoreDistribution } from '#shared/variant-record';
import { scorePercentile } from './score-percentile';

/** The scores of all variants of an assay, with this variant's among them. */
@Component({
  selector: 'app-mavedb-score-distribution-chart',
  imports: [TippyDirective],
  host: { class: 'block max-w-xl' },
  template: `
    <div class="relative h-16 border-b border-line-strong">
      @for (bar of bars(); track $index) {
        <div
          role="img"
          class="absolute bottom-0 bg-track-grey hover:brightness-75"
          [style.left.%]="bar.left"
          [style.width.%]="bar.width"
          [style.height.%]="bar.height"
          [attr.aria-label]="bar.text"
          [tp]="bar.text"
        ></div>
      }
      @let score = this.score();
      @if (score != null) {
        <div
          class="pointer-events-none absolute inset-y-0 w-0.5 -translate-x-1/2 bg-amber"
          [style.left.%]="positionOf(score)"
          title="This variant's score: {{ score }}"
        ></div>
      }
    </div>
    @if (rank(); as rank) {
      <p class="mt-1 text-xs text-muted">This score is {{ rank }} percentile of all variants tested in this assay.</p>
    }
  `,
})
export class MavedbScoreDistributionChartComponent {
  readonly distribution = input.required<MavedbScoreDistribution>();
  /**
   * Zero is a real score, so the template and rank test for null and undefined rather than for a
   * falsy value.
   */
  readonly score = input<number>();

  /**
   * A missing bound or count is taken as 0, so that each bin still gives numbers to draw and to
   * label.
   */
  protected readonly bars = computed(() => {
    const bins = (this.distribution().bins ?? []).map(({ lo, hi, count }) => ({
      lo: lo ?? 0,
      hi: hi ?? 0,
      count: count ?? 0,
    }));
    // The tallest bar fills the strip: counts of 3 and 12 give heights of 25 and 100. The 1 keeps
    // the divisor above zero when there are no bins or all are empty.
    const tallest = Math.max(1, ...bins.map(({ count }) => count));
    return bins.map(({ lo, hi, count }) => ({
      left: this.positionOf(lo),
      width: Math.max(0, this.positionOf(hi) - this.positionOf(lo)),
      height: (100 * count) / tallest,
      text: `${lo.toPrecision(3)} to ${hi.toPrecision(3)}: ${count} variant(s)`,
    }));
  });

  /**
   * Worded to fit between "This score is" and "percentile of all variants".
   */
  protected readonly rank = computed(() => {
    const score = this.score();
    const percentile = score == null ? undefined : scorePercentile(this.distribution(), score);
    // Compared with undefined because 0 is a valid percentile. It reads "at or below the 1st".
    if (percentile === undefined) return undefined;
    if (percentile <= 1) return 'at or below the 1st';
    if (percentile >= 99) return 'at or above the 99th';
    return `at approximately the ${Math.round(percentile)}th`;
  });

  /** In percent of the strip's width. */
  protected positionOf(value: number): number {
    // A missing end counts as 0. With neither end known both are 0, and everything is put at the
    // middle.
    const [min, max] = [this.distribution().min ?? 0, this.distribution().max ?? 0];
    // Values outside the range are held at its ends, so nothing leaves the strip. From -1 to 3, a
    // score of 0 sits at 100 * 1 / 4 = 25. When both ends are equal the division would be 0 / 0,
    // hence the fixed 50.
    return max === min ? 50 : (100 * (Math.min(Math.max(value, min), max) - min)) / (max - min);
  }
}
