/*
 * Prepares the drawing of a point scale whose score is held here, not given by a parent. Scores
 * are turned into x positions on a width of 1000 units, and the coloured band is cut from the
 * zones of point-scale. When the score signal changes, the verdict and the pin are computed again;
 * the rest is fixed.
 */
import { Component, computed, signal } from '@angular/core';
import { clamp } from '../../frame/format/clamp';
import { BAR_ZONES, BOUNDARY_TICKS, signed } from './point-scale';

const [FIRST, LAST] = [-9, 13];
/**
 * The 22 points from -9 to 13 share 1000 units, so a score of 2 lies at 11 * 1000 / 22 = 500.
 */
const xOf = (score: number) => ((score - FIRST) * 1000) / (LAST - FIRST);
const color = (name: string) => `var(--color-scale-${name.toLowerCase()})`;

/**
 * This scale is shorter than the zones' own, so the outer zones are cut to fit: Benign starts at
 * -9 instead of -10 and is 2.5 points, about 114 units, wide.
 */
const BAND = BAR_ZONES.map(({ barFrom, barTo, shortLabel }) => {
  const x = xOf(Math.max(barFrom, FIRST));
  return { x, width: xOf(Math.min(barTo, LAST)) - x, fill: color(shortLabel) };
});

const NAMES = [
  { text: 'BENIGN', at: -8, fill: 'var(--color-benign)' },
  { text: 'LIKELY BENIGN', at: -3.5, fill: 'var(--color-likely-benign)' },
  { text: 'LOW', at: 0.5, fill: 'var(--color-uncertain)', isSmall: true },
  { text: 'MID', at: 2.5, fill: 'var(--color-uncertain)', isSmall: true },
  { text: 'HIGH', at: 4.5, fill: 'var(--color-uncertain)', isSmall: true },
  { text: 'UNCERTAIN', at: 2.5, fill: 'var(--color-uncertain)', isBelow: true },
  { text: 'L. PATH.', at: 7.5, fill: 'var(--color-likely-pathogenic)' },
  { text: 'PATHOGENIC', at: 11.5, fill: 'var(--color-pathogenic)' },
];

const HIGHEST = { text: 'Pathogenic', color: color('p-pin') };
/**
 * Must stay in ascending order, because the first entry whose upTo is not below the score wins: 4
 * passes over 3 and stops at 5, VUS (High). Above 9 none matches and HIGHEST applies.
 */
const VERDICTS = [
  { upTo: -7, text: 'Benign', color: color('b-pin') },
  { upTo: -1, text: 'Likely Benign', color: color('lb-pin') },
  { upTo: 1, text: 'VUS (Low)', color: color('cold-pin') },
  { upTo: 3, text: 'VUS (Mid)', color: color('warm-pin') },
  { upTo: 5, text: 'VUS (High)', color: color('hot-pin') },
  { upTo: 9, text: 'Likely Path.', color: color('lp-pin') },
];

/** The point scale with a score to move by hand. */
@Component({
  selector: 'app-acmg-verdict-visualization',
  host: { class: 'block' },
  templateUrl: './acmg-verdict-visualization.component.html',
})
export class AcmgVerdictVisualizationComponent {
  protected readonly band = BAND;
  protected readonly names = NAMES;
  protected readonly numbers = BOUNDARY_TICKS.map(({ value }) => value);
  /**
   * One line for each whole score strictly between the ends, -8 to 12, which makes 21.
   */
  protected readonly lines = Array.from({ length: LAST - FIRST - 1 }, (_, index) => xOf(FIRST + 1 + index));
  protected readonly xOf = xOf;
  protected readonly signed = signed;

  protected readonly score = signal(4);
  protected readonly verdict = computed(() => VERDICTS.find(({ upTo }) => this.score() <= upTo) ?? HIGHEST);
  /**
   * Keeps the pin half a point inside the scale, so a score of 13 is drawn at 12.5.
   */
  protected readonly pinX = computed(() => xOf(clamp(this.score(), FIRST + 0.5, LAST - 0.5)));
}
