/*
 * Draws a score as a round marker over coloured zones, with the verdict in words above. The bars,
 * ticks and labels are fixed and worked out up front from position(), whose results are used as
 * percentages, so they scale with the width; the marker and the text alone follow the score. An
 * unknown score hides the text and leaves the marker where 0 would be.
 */
import { Component, computed, input } from '@angular/core';
import { classification, position, ZONES } from './thermometer-scale';

const LABELLED = [-12, -7, -6, -1, 0, 5, 6, 9, 10, 12];
/**
 * Halfway between whole scores, so that no whole score falls on a line: -6.5 parts -7 from -6.
 */
const BOUNDARIES = [-6.5, -0.5, 5.5, 9.5];
/**
 * From -12 to 12, both included, which makes 25 values.
 */
const WHOLE_SCORES = Array.from({ length: 25 }, (_, index) => index - 12);

/** Each zone reaches half a point past its last whole score, the first also half a point before its own. */
const BARS = ZONES.map(({ min, max, fill }, index) => {
  // Measured between 0 and 1 and used for every zone, which holds on an evenly spaced scale.
  const halfPoint = (position(1) - position(0)) / 2;
  // After the first zone, min counts as the last whole score of the zone before, so a min of -7
  // starts the bar at -6.5.
  const start = position(min) + (index === 0 ? -halfPoint : halfPoint);
  return { fill, start, width: position(max) + halfPoint - start };
});

/** A points total on a scale of the five classes, with its class in words above it. */
@Component({
  selector: 'app-pathogenicity-thermometer',
  host: { class: 'relative block w-full pt-6' },
  template: `
    @let at = markerPosition();
    <!-- The text is taken to be 120 pixels wide, so that it stays inside at either end. -->
    <p
      class="pointer-events-none absolute top-0 max-w-9/10 -translate-x-1/2 truncate rounded-selector px-2 text-label leading-5! font-bold text-base-100 transition-opacity duration-300"
      [class]="verdict().tooltip"
      [class.opacity-0]="!isKnown()"
      [style.left]="'clamp(60px, ' + at + '%, calc(100% - 60px))'"
    >
      Score: {{ score() }} - {{ verdict().label }}
    </p>
    <div class="relative">
      <svg class="h-16 w-full" text-anchor="middle" aria-hidden="true">
        @for (bar of bars; track $index) {
          <rect y="20" height="10" [attr.x]="bar.start + '%'" [attr.width]="bar.width + '%'" [class]="bar.fill" />
        }
        @for (tick of boundaryTicks; track tick) {
          <line y1="10" y2="60" stroke-width="1.5" class="stroke-line-strong" [attr.x1]="tick" [attr.x2]="tick" />
        }
        @for (tick of ticks; track tick.label) {
          <text y="15" class="fill-muted text-[11px]" [attr.x]="tick.x">{{ tick.label }}</text>
        }
        @for (tick of smallTicks; track tick) {
          <line y1="25" y2="35" class="stroke-muted" [attr.x1]="tick" [attr.x2]="tick" />
        }
      </svg>
      <span
        class="absolute top-5 flex size-5 -translate-x-1/2 items-center justify-center rounded-full border-2 border-base-content bg-base-100 text-2xs font-bold transition-[left] duration-500"
        aria-hidden="true"
        [style.left.%]="at"
        >{{ score() }}</span
      >
    </div>
  `,
})
export class PathogenicityThermometerComponent {
  readonly score = input<number | null | undefined>(0);

  protected readonly bars = BARS;
  protected readonly ticks = LABELLED.map((label) => ({ label, x: `${position(label)}%` }));
  protected readonly boundaryTicks = BOUNDARIES.map((score) => `${position(score)}%`);
  protected readonly smallTicks = WHOLE_SCORES.map((score) => `${position(score)}%`);

  /**
   * A score of 0 counts as known; just null and undefined do not.
   */
  protected readonly isKnown = computed(() => this.score() != null);
  protected readonly verdict = computed(() => classification(this.score() ?? 0));
  protected readonly markerPosition = computed(() => {
    const at = position(this.score() ?? 0);
    // NaN would give an invalid position, so the marker goes to the middle instead.
    return Number.isNaN(at) ? 50 : at;
  });
}
