/*
 * Draws the intervals of a region as bars in an SVG strip. The component derives the bars from its
 * two inputs, and a separate function does the arithmetic, so that it can be tested without
 * rendering.
 */
import { Component, computed, input } from '@angular/core';
import type { RegionRequest } from '#shared/local-import';
import { clamp } from '../../frame/format/clamp';
import type { IntervalFeature } from './big-bed-reader';

/**
 * Has to equal the width in the template's viewBox, or the bars would be off scale.
 */
const WIDTH = 1000;

/** The intervals of a region, drawn to its scale. */
@Component({
  selector: 'app-interval-strip',
  host: { class: 'block border-b px-3 py-1.5' },
  template: `
    <p class="mb-1 text-xs text-muted">BigBed regional interval preview</p>
    <svg
      class="h-7 w-full rounded-field bg-base-200 fill-primary/70"
      viewBox="0 0 1000 28"
      preserveAspectRatio="none"
      role="img"
      aria-label="Intervals in loaded BigBed region"
    >
      @for (bar of bars(); track $index) {
        <rect y="6" height="16" rx="2" [attr.x]="bar.x" [attr.width]="bar.width">
          <svg:title>{{ bar.name }}</svg:title>
        </rect>
      }
    </svg>
  `,
})
export class IntervalStrip {
  readonly features = input.required<readonly IntervalFeature[]>();
  readonly region = input.required<RegionRequest>();

  protected readonly bars = computed(() => intervalBars(this.features(), this.region()));
}

/** Intervals that fall on the same units of the strip are drawn once: a whole chromosome holds far more than fit. */
export function intervalBars(features: readonly IntervalFeature[], region: RegionRequest) {
  // Positions outside the region are moved to its edge. In a region from 0 to 500, position 125
  // lies at 250.
  const scale = (position: number) =>
    (WIDTH * (clamp(position, region.start, region.end) - region.start)) / (region.end - region.start);
  const bars = features.map(({ start, end, name }) => {
    const x = scale(start);
    // At least one unit wide, so that a very short interval remains visible.
    return { x, width: Math.max(1, scale(end) - x), name };
  });
  // The key is the rounded place and width, and of several bars with one key the last is kept.
  return [...new Map(bars.map((bar) => [`${Math.round(bar.x)}+${Math.round(bar.width)}`, bar])).values()];
}
