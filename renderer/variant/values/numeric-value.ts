import { Component, computed, input } from '@angular/core';
import type { PathogenicityLevel } from '#shared/enumerations';
import { MARK_COLORS, significanceColor } from './mark-colors';
import { numericMarks, numericText } from './numeric-marks';

/** One number, coloured by its classification or else by thresholds. Null reads "N/A"; undefined shows nothing. */
@Component({
  selector: 'app-numeric-value',
  host: { class: 'text-right font-medium whitespace-nowrap', '[class]': 'color()' },
  template: '{{ text() }}',
})
export class NumericValueComponent {
  readonly value = input<number | null>();
  /** Significant digits. */
  readonly precision = input<number>();
  readonly threshold_benign = input<number>();
  readonly threshold_pathogenic = input<number>();
  readonly type = input<PathogenicityLevel>();
  /** -1 where higher is more pathogenic. */
  readonly multiplier = input(1);

  protected readonly text = computed(() => numericText(this.value(), this.precision()));
  protected readonly color = computed(() => {
    // An unknown frequency must not look like a rare one.
    if (this.value() === null) return 'text-faint';
    const [mark] = numericMarks({
      value: this.value(),
      benign: this.threshold_benign(),
      pathogenic: this.threshold_pathogenic(),
      multiplier: this.multiplier(),
    });
    return significanceColor(this.type()) ?? (mark && MARK_COLORS[mark]);
  });
}
