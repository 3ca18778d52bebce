/*
 * Shows one line of allele figures for a named population, each as a label and a coloured number.
 * The inputs feed two computed values: `hasValues` decides between the figures and the remark that
 * the variant is not present, and `figures` lists what there is to show. With no values and
 * `displayAlways` off, nothing is rendered. Colours come from the thresholds that each figure
 * carries to the numeric value component.
 */
import { Component, computed, input } from '@angular/core';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { NumericValueComponent } from './numeric-value';

/**
 * A frequency above 0.05 is marked benign and one up to and including 0.0001 pathogenic; 0.05
 * itself and what lies between get no mark. The keys must match those of `Figure`, since the
 * object is spread into it.
 */
export const FREQUENCY_THRESHOLDS = { benign: 0.05, pathogenic: 0.0001 };

interface Figure {
  /**
   * Also the key by which the template tracks the figures, so labels must stay distinct.
   */
  label: string;
  value: number | null | undefined;
  precision?: number;
  benign?: number;
  pathogenic?: number;
}

/** The counts of one population. */
@Component({
  selector: 'app-display-frequency',
  imports: [HelpIconComponent, NumericValueComponent],
  host: { class: 'block' },
  template: `
    @if (hasValues() || displayAlways()) {
      <div class="flex flex-wrap items-baseline gap-x-3 py-0.5 hover:bg-base-200">
        <span class="min-w-36 wrap-anywhere @md:w-52">
          {{ name() }}
          @if (helpmsg()) {
            <app-help-icon>{{ helpmsg() }}</app-help-icon>
          }
        </span>
        @if (hasValues()) {
          @if (filter() && filter() !== 'PASS') {
            <span class="wrap-anywhere text-error">Data not reliable, filtered out with message: {{ filter() }}</span>
          }
          @for (figure of figures(); track figure.label) {
            <span class="whitespace-nowrap">
              <span class="text-muted">{{ figure.label }}&ngsp;</span>
              <app-numeric-value
                [value]="figure.value"
                [precision]="figure.precision"
                [threshold_benign]="figure.benign"
                [threshold_pathogenic]="figure.pathogenic"
              />
            </span>
          }
        } @else {
          <span
            >The variant is not present, suggesting it is <span class="font-medium text-pathogenic">rare</span>.</span
          >
        }
      </div>
    }
  `,
})
export class DisplayFrequencyComponent {
  readonly name = input<string>();
  readonly AF = input<number | null>();
  readonly AC = input<number | null>();
  readonly AN = input<number | null>();
  readonly AF_XY = input<number | null>();
  readonly AC_XY = input<number | null>();
  readonly AN_XY = input<number | null>();
  readonly hom = input<number | null>();
  readonly coverage = input<number | null>();
  /**
   * Significant digits of AF only: 0 reads "0.00" with 3. AF XY has a fixed 3, and the counts are
   * printed in plain form.
   */
  readonly precision = input(3);
  /** Calls a variant without values rare: only for a source that was really asked (see `missingData`). */
  readonly displayAlways = input(false);
  readonly helpmsg = input<string>();
  /**
   * Null, an empty text and "PASS" give no warning. Any other text is shown as an error in front
   * of the figures, which stay visible.
   */
  readonly filter = input<string | null>();

  /**
   * Zero counts as a value, so an AF of 0 shows its figures and not the remark. The XY inputs are
   * left out: AF_XY of 0.5 alone renders no line.
   */
  protected readonly hasValues = computed(() =>
    [this.AF(), this.AC(), this.AN(), this.hom(), this.coverage()].some((value) => value != null),
  );
  /**
   * The order here is the order on screen. Only null and undefined are filtered out, so "Hom.: 0"
   * stays; that count is marked pathogenic at 0 or 1 and benign from 6 upwards.
   */
  protected readonly figures = computed<Figure[]>(() =>
    [
      { label: 'AF:', value: this.AF(), precision: this.precision(), ...FREQUENCY_THRESHOLDS },
      { label: 'AC:', value: this.AC() },
      { label: 'AN:', value: this.AN() },
      { label: 'Hom.:', value: this.hom(), benign: 5, pathogenic: 1 },
      { label: 'Cov.:', value: this.coverage() },
      { label: 'AF XY:', value: this.AF_XY(), precision: 3, ...FREQUENCY_THRESHOLDS },
      { label: 'AC XY:', value: this.AC_XY() },
      { label: 'AN XY:', value: this.AN_XY() },
    ].filter(({ value }) => value != null),
  );
}
