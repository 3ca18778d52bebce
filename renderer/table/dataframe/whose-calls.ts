import { Component, input } from '@angular/core';
import type { BrowsedCalls } from '#shared/api/variant-browser';

/** Says whose genotypes a result file's table shows: not always the patient's. */
@Component({
  selector: 'app-whose-calls',
  host: { class: 'block wrap-anywhere', '[class]': "calls().isPedigreeChild ? 'text-muted' : 'text-warning'" },
  template: `
    <p>
      gt, depth and vaf are those of <b>{{ calls().sample }}</b>,
      {{ calls().isPedigreeChild ? "the pedigree's child." : "the file's first sample, who may not be the patient." }}
    </p>
  `,
})
export class WhoseCalls {
  readonly calls = input.required<BrowsedCalls>();
}
