/*
 * Shows one predictor's score in a line with its calibrated class, its prediction and any further
 * values. The separate inputs and the `csa` record are merged in the computed `row`, which the
 * template reads; it is undefined when neither source has a score, and then nothing is rendered. A
 * score that begins with a number goes through the numeric value component and gets its colour
 * there, while any other is printed as plain text.
 */
import { Component, computed, input } from '@angular/core';
import type { ComputationalScore } from '#shared/variant-record';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { significanceColor } from './mark-colors';
import { NumericValueComponent } from './numeric-value';
import { furtherScores, isEmptyScore, SCORE_PRECISION, scoreNumber, scoreText } from './score-text';

/** What one predictor says. Without a score there is no row. */
@Component({
  selector: 'app-display-score',
  imports: [ExternalLinkComponent, HelpIconComponent, NumericValueComponent],
  host: { class: '@container block' },
  template: `
    @if (row(); as row) {
      <div class="flex flex-wrap items-baseline gap-x-3 py-0.5 wrap-anywhere hover:bg-base-200 @max-md:gap-x-2">
        <span class="flex w-34 items-center gap-1 @lg:w-44">
          <span class="truncate" [title]="row.name">{{ row.name }}</span>
          @if (helpmsg()) {
            <app-help-icon>{{ helpmsg() }}</app-help-icon>
          }
        </span>
        <span class="font-medium @max-md:order-1 @max-md:empty:hidden @md:w-32" [class]="row.calibratedColor">
          @if (row.calibrated) {
            {{ row.calibrated }}
          }
        </span>
        <span class="min-w-12 text-right">
          @if (row.number !== undefined) {
            <app-numeric-value
              [value]="row.number"
              [precision]="precision"
              [threshold_benign]="threshold_benign()"
              [threshold_pathogenic]="threshold_pathogenic()"
              [multiplier]="multiplier()"
              [type]="csa()?.significance"
            />
          } @else {
            {{ row.text }}
          }
        </span>
        <span class="@md:min-w-8" [class]="row.predictionColor">{{ row.prediction }}</span>
        @if (row.further) {
          <span title="Further values, as of other transcripts"
            ><span class="text-muted">also </span>{{ row.further }}</span
          >
        }
        @if (other()) {
          <span class="text-xs text-muted">{{ other() }}</span>
        }
        @if (link(); as href) {
          <app-external-link class="order-2 ml-auto text-xs" [href]="href">(source)</app-external-link>
        }
      </div>
    }
  `,
})
export class DisplayScoreComponent {
  readonly name = input<string>();
  /**
   * May be a list with one entry per transcript, such as "0.2;0.9": the first number becomes the
   * main value and the distinct others follow after "also".
   */
  readonly score = input<number | string | null>();
  readonly pred = input<string | null>();
  /** Gives the calibrated prediction, and whichever of name, score and prediction is not given. */
  readonly csa = input<ComputationalScore>();
  readonly link = input<string>();
  readonly other = input<string | null>();
  /**
   * Both thresholds matter only while `csa` has no significance that yields a colour, since the
   * classification takes precedence.
   */
  readonly threshold_benign = input<number>();
  readonly threshold_pathogenic = input<number>();
  /**
   * With -1 both comparisons turn round, while the thresholds stay in the score's own units: for a
   * benign threshold of 3.71, a score of 3.7 is benign because -3.7 is greater than -3.71.
   */
  readonly multiplier = input(1);
  readonly helpmsg = input<string>();

  protected readonly precision = SCORE_PRECISION;
  /**
   * The score ".;0.5" does not begin with a number, so `number` is undefined and the text "0.50"
   * is shown without a threshold colour.
   */
  protected readonly row = computed(() => {
    const csa = this.csa();
    // The direct score wins unless it is empty: ".;." gives way to the value of `csa`, but 0 is a
    // real score and is kept.
    const score = [this.score(), csa?.value].find((one) => !isEmptyScore(one));
    // Must compare with undefined, as a plain truth test would also hide a score of 0.
    if (score === undefined) return undefined;
    // An empty text in `pred` still overrides `csa`; only null and undefined fall through. For the
    // colour, a capital D or P anywhere is tested before T or B, so "T;D" takes the pathogenic
    // colour.
    const prediction = this.pred() ?? csa?.pred ?? '';
    return {
      name: this.name() ?? csa?.source ?? '',
      calibrated: csa?.significance?.replace('_significance', ''),
      calibratedColor: significanceColor(csa?.significance),
      number: scoreNumber(score),
      text: scoreText(score),
      further: furtherScores(score).join(', '),
      prediction,
      predictionColor: /[DP]/.test(prediction)
        ? 'text-likely-pathogenic'
        : /[TB]/.test(prediction)
          ? 'text-benign'
          : '',
    };
  });
}
