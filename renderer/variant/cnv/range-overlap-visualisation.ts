/*
 * Draws two ranges as bars on one shared horizontal scale and marks the stretch they have in
 * common. One computed result of the two inputs feeds the bars, the dashed edge lines and the
 * scaling, so these stay in step when either range changes. The SVG stretches to its box, so x
 * values are shares of the width and not pixels.
 */
import { Component, computed, input } from '@angular/core';
import type { RangePair } from '#shared/cnv-record';
import { overlapMetrics } from './overlap-metrics';

/** A thin stroke keeps a bar in sight that is a thousandth of the other. */
const BAR = 'stroke-[0.75] transition-[x,width] duration-300 ease-in-out';

/** The CNV above, what it overlaps below, and their common part in green. */
@Component({
  selector: 'app-range-overlap-visualisation',
  host: { class: 'block w-full max-w-20 shrink-0' },
  template: `
    <svg class="h-5 w-full" viewBox="0 0 120 40" preserveAspectRatio="none" aria-hidden="true">
      @for (bar of bars(); track $index) {
        <rect height="10" [class]="bar.look" [attr.x]="bar.x" [attr.y]="bar.y" [attr.width]="bar.width" />
      }
      @for (x of edges(); track $index) {
        <line class="stroke-base-content stroke-[0.75]" stroke-dasharray="3 3" y2="40" [attr.x1]="x" [attr.x2]="x" />
      }
    </svg>
  `,
})
export class RangeOverlapVisualisation {
  readonly rangeA = input.required<RangePair>();
  readonly rangeB = input.required<RangePair>();

  private readonly overlapMetrics = computed(() => overlapMetrics(this.rangeA(), this.rangeB()));

  protected readonly bars = computed(() => {
    const { a, b, c, d, overlapStart, overlapEnd, overlapLength } = this.overlapMetrics();
    const bar = (from: number, to: number, y: number, colors: string) => ({
      x: this.scaleX(from),
      width: this.scaleX(to) - this.scaleX(from),
      y,
      look: `${BAR} ${colors}`,
    });
    // SVG paints in document order, so the green pieces come last to lie over both bars. Without
    // an overlap the list of heights is empty and just the two bars remain.
    return [
      bar(a, b, 5, 'fill-primary/40 stroke-primary/40'),
      bar(c, d, 25, 'fill-accent/40 stroke-accent/40'),
      ...(overlapLength > 0 ? [5, 25] : []).map((y) => bar(overlapStart, overlapEnd, y, 'fill-track-green/80')),
    ];
  });
  protected readonly edges = computed(() => {
    const { overlapStart, overlapEnd, overlapLength } = this.overlapMetrics();
    return overlapLength > 0 ? [this.scaleX(overlapStart), this.scaleX(overlapEnd)] : [];
  });

  /**
   * Maps a position to 10 at `globalMin` and 110 at `globalMin + span`, which leaves a margin of
   * 10 on both sides of the 120 wide view box. With a minimum of 1000 and a span of 2000, position
   * 1500 lands at 10 + 100 * 500 / 2000 = 35.
   */
  private scaleX(position: number): number {
    const { globalMin, span } = this.overlapMetrics();
    return 10 + (100 * (position - globalMin)) / span;
  }
}
