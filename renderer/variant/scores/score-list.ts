/*
 * Draws one header and below it an `app-display-score` for each row, passing the row's fields on
 * one by one. The rows are shown as they come, so the caller has to filter and order them; an
 * empty array leaves the header alone. They are tracked by index because a row's name is optional.
 */
import { Component, input } from '@angular/core';
import { DisplayScoreComponent } from '../values/display-score';
import type { ScoreRow } from './score-rows';

/** Rows of scores under the titles of their cells, which have the cells' widths. */
@Component({
  selector: 'app-score-list',
  imports: [DisplayScoreComponent],
  host: { class: '@container block max-w-3xl' },
  template: `
    <div class="eyebrow mb-0.5 flex flex-wrap items-end gap-x-3 border-b pb-0.5 @max-md:gap-x-2">
      <span class="w-34 @lg:w-44">Name</span>
      <span class="w-32 @max-md:hidden">Calibrated prediction</span>
      <span class="min-w-12 text-right">Score</span>
      <span>Prediction</span>
    </div>
    @for (row of rows(); track $index) {
      <app-display-score
        [name]="row.name"
        [score]="row.score"
        [csa]="row.csa"
        [pred]="row.pred"
        [threshold_benign]="row.benign"
        [threshold_pathogenic]="row.pathogenic"
        [multiplier]="-1"
        [other]="row.other"
        [helpmsg]="row.helpmsg"
        [link]="row.link"
      />
    }
  `,
})
export class ScoreList {
  readonly rows = input.required<readonly ScoreRow[]>();
}
