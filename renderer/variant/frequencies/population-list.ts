/*
 * Draws a list of frequency rows, one display component for each, by handing over the fields of
 * the row.
 */
import { Component, input } from '@angular/core';
import { DisplayFrequencyComponent } from '../values/display-frequency';
import type { FrequencyRow } from './frequency-rows';

@Component({
  selector: 'app-population-list',
  imports: [DisplayFrequencyComponent],
  host: { class: 'block' },
  template: `
    @for (row of rows(); track $index) {
      <app-display-frequency
        [name]="row.name"
        [helpmsg]="row.helpmsg"
        [filter]="row.filter"
        [AF]="row.AF"
        [AC]="row.AC"
        [AN]="row.AN"
        [AF_XY]="row.AF_XY"
        [AC_XY]="row.AC_XY"
        [AN_XY]="row.AN_XY"
        [hom]="row.hom"
        [coverage]="row.coverage"
        [precision]="row.precision ?? 3"
        [displayAlways]="!!row.displayAlways"
      />
    }
  `,
})
export class PopulationList {
  /**
   * A row without a `precision` gets 3, and one without `displayAlways` gets false. Rows are
   * tracked by index, so equal names do no harm.
   */
  readonly rows = input.required<readonly FrequencyRow[]>();
}
