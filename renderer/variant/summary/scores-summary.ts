/*
 * Shows the prediction scores in one of three views. If missingData reports the scores data set,
 * the scores that the record itself carries are listed as text; otherwise chromosome M gets its
 * two own predictors, and other variants get a bar of pathogenic, uncertain and benign counts. The
 * splicing line and its bar are added only if at least one splicing count is not zero. The list of
 * own scores is computed lazily, so it costs nothing in the other two views.
 */
import { Component, computed, input } from '@angular/core';
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { annotatedNumber } from '../record-facts';
import { ScoresBarComponent } from '../scores/scores-bar';
import { DisplayScoreComponent } from '../values/display-score';
import { NumericValueComponent } from '../values/numeric-value';
import { furtherScores, isEmptyScore, scoreText } from '../values/score-text';

/**
 * Limits only the list of the record's own scores, not the bars or the view for chromosome M.
 */
const SHOWN_SCORES = 4;

/** What the Scores box holds. */
@Component({
  selector: 'app-scores-summary',
  imports: [DisplayScoreComponent, NotInstalled, NumericValueComponent, ScoresBarComponent],
  template: `
    @let model = variant().model;
    @let counts = model?.computationalScoresSummary;
    @if (missing(); as dataSet) {
      <!-- Scores from the user's file are not calibrated, so there are no calls to count. -->
      @for (score of ownScores(); track $index) {
        <p class="flex justify-between gap-2">
          <span class="truncate">{{ score.source }}</span>
          <span class="text-right font-medium">{{ allValues(score.value) }}</span>
        </p>
      } @empty {
        <app-not-installed [dataSet]="dataSet">{{
          dataSet.state === 'none' ? 'Not part of this installation' : 'From ' + dataSet.name
        }}</app-not-installed>
      }
    } @else if (variant().position?.chr === 'M') {
      <app-display-score [csa]="model?.computationalScores?.apogee2" />
      <app-display-score [csa]="model?.computationalScores?.mitotip" />
    } @else {
      <app-scores-bar
        [pathogenic]="counts?.pathogenic ?? 0"
        [uncertain]="counts?.uncertain ?? 0"
        [benign]="counts?.benign ?? 0"
      />
      @if (counts?.splicingBenign || counts?.splicingUncertain || counts?.splicingPathogenic) {
        <p>
          Splicing: ADA:
          <app-numeric-value
            [value]="ada()"
            [precision]="4"
            [threshold_benign]="0.957813"
            [threshold_pathogenic]="0.957813"
            [multiplier]="-1"
          />
        </p>
        <app-scores-bar
          [pathogenic]="counts?.splicingPathogenic ?? 0"
          [uncertain]="counts?.splicingUncertain ?? 0"
          [benign]="counts?.splicingBenign ?? 0"
        />
      }
    }
  `,
})
export class ScoresSummary {
  readonly variant = input.required<VariantSearchResult>();

  /**
   * Puts the main text of a score and its further values on one line, separated by commas.
   */
  protected readonly allValues = (score: unknown) => [scoreText(score), ...furtherScores(score)].join(', ');
  protected readonly missing = computed(() => missingData(this.variant(), 'scores'));
  protected readonly ada = computed(() => annotatedNumber(this.variant(), Field.AdaScoreDbscsnv));
  protected readonly ownScores = computed(() => {
    // Three predictors are taken out by name so that they can lead the list; the rest keep the
    // order they have in the record.
    const { revel, alphamissense, cadd, ...others } = this.variant().model?.computationalScores ?? {};
    // SpliceAI is read from an annotation and not from the computational scores, so it is given
    // the same source and value fields to pass through the same steps.
    const spliceAi = { source: 'SpliceAI', value: annotatedNumber(this.variant(), Field.MaxSpliceai) };
    // Missing and empty scores are removed before the cut, so they take up no place. Without revel
    // and cadd, the list holds alphamissense, SpliceAI and the first two of the others, provided
    // these have values.
    return [revel, alphamissense, cadd, spliceAi, ...Object.values(others)]
      .flatMap((score) => (score && !isEmptyScore(score.value) ? score : []))
      .slice(0, SHOWN_SCORES);
  });
}
