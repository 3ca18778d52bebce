import { signal } from '@angular/core';
import type { ClinvarBarSelection } from './clinvar-frequencies-in-gene';

/** What the counts and the histogram ask of the variants table. A page keeps it from one gene to the next. */
export class ClinvarFilters {
  readonly effectFilterInput = signal('');
  readonly significanceFilterInput = signal('');
  readonly filterVariantsListMinAf = signal<number | undefined>(undefined);
  readonly filterVariantsListMaxAf = signal<number | undefined>(undefined);

  filterClinvarTable(significance = '', effect = ''): void {
    this.significanceFilterInput.set(significance);
    this.effectFilterInput.set(effect);
  }

  histogramBarSelected({ rangeStart, rangeEnd }: ClinvarBarSelection): void {
    this.significanceFilterInput.set('');
    this.filterVariantsListMinAf.set(rangeStart);
    this.filterVariantsListMaxAf.set(rangeEnd);
  }
}
