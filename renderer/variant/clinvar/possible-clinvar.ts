import { Component, input } from '@angular/core';
import type { PossibleClinvar } from '#shared/variant-record';
import { InternalLink } from '../../notebook/layout/internal-link';

/** Stands where "Not in ClinVar" would be wrong: nobody can tell without the sequence. */
@Component({
  selector: 'app-possible-clinvar',
  imports: [InternalLink],
  template: `May be the same change as
    <a class="link link-primary wrap-anywhere" [appInternalLink]="['/variant/hg38', entry().variant]">{{
      entry().variant
    }}</a
    >, which ClinVar lists as {{ entry().clinicalSignificance }}.`,
})
export class PossibleClinvarComponent {
  readonly entry = input.required<PossibleClinvar>();
}
