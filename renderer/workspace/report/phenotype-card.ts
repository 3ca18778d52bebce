import { Component, input } from '@angular/core';
import type { ReportPhenotype } from './report-rows';

@Component({
  selector: 'app-phenotype-card',
  host: { class: 'panel block' },
  template: `
    @let subject = phenotype();
    <header class="flex h-10 items-center justify-between gap-2 border-b px-3">
      <h2 class="font-semibold">Subject Phenotype</h2>
      <span class="tag text-muted">Read Only</span>
    </header>
    <dl class="grid grid-cols-2 gap-x-4 gap-y-2 p-3 wrap-anywhere [&_dd]:min-h-5 [&_dt]:text-xs [&_dt]:text-muted">
      <div>
        <dt>Sample ID</dt>
        <dd>{{ subject?.sampleId }}</dd>
      </div>
      <div>
        <dt>Subject Sex</dt>
        <dd>{{ subject?.patientSex }}</dd>
      </div>
      <div class="col-span-2">
        <dt>Primary Diagnosis</dt>
        <dd>{{ subject?.primaryDiagnosis }}</dd>
      </div>
      <div class="col-span-2">
        <dt>HPO Terms</dt>
        <dd class="flex flex-wrap gap-1">
          @for (term of subject?.hpoTerms; track $index) {
            <span class="tag whitespace-normal">{{ term }}</span>
          }
        </dd>
      </div>
      <div>
        <dt>Specimen</dt>
        <dd>{{ subject?.specimenType }}</dd>
      </div>
      <div>
        <dt>Collected</dt>
        <dd>{{ subject?.collectionDate }}</dd>
      </div>
    </dl>
  `,
})
export class PhenotypeCard {
  readonly phenotype = input.required<ReportPhenotype | null>();
}
