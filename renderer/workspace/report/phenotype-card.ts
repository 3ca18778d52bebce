/*
 * Shows the subject's data as a read-only list of facts. When the phenotype is null, the content
 * projected by the host takes its place under the same heading. It holds no state and sends
 * nothing back, so a correction has to be made where the phenotype comes from.
 */
import { Component, input } from '@angular/core';
import { Section } from '../../frame/widgets/section';
import type { ReportPhenotype } from './report-rows';

/**
 * The dash for a missing value comes from a style on empty dd elements, so a dd must hold no text
 * of its own if it is to show one. The specimen is treated differently: its whole entry is left
 * out when it is missing. Terms are tracked by index, so a repeated one is listed twice.
 */
@Component({
  selector: 'app-phenotype-card',
  imports: [Section],
  host: { class: 'grid' },
  template: `
    <app-section heading="Subject Phenotype">
      <span actions class="tag text-muted print:hidden">Read Only</span>
      @if (phenotype(); as subject) {
        <dl class="facts grid-cols-2 gap-y-2 [&_dd:empty]:after:text-faint [&_dd:empty]:after:content-['—']">
          <div>
            <dt>Sample ID</dt>
            <dd>
              @if (subject.sampleName; as name) {
                {{ name }} <span class="inline-block wrap-anywhere text-muted">{{ subject.sampleId }}</span>
              } @else {
                {{ subject.sampleId }}
              }
            </dd>
          </div>
          <div>
            <dt>Subject Sex</dt>
            <dd class="first-letter:uppercase">{{ subject.patientSex }}</dd>
          </div>
          <div class="col-span-2">
            <dt>Primary Diagnosis</dt>
            <dd>{{ subject.primaryDiagnosis }}</dd>
          </div>
          <div class="col-span-2">
            <dt>HPO Terms</dt>
            <dd class="flex flex-wrap gap-1">
              @for (term of subject.hpoTerms; track $index) {
                <span class="tag whitespace-normal">{{ term }}</span>
              }
            </dd>
          </div>
          @if (subject.specimenType) {
            <div>
              <dt>Specimen</dt>
              <dd>{{ subject.specimenType }}</dd>
            </div>
          }
          <div>
            <dt>Collected</dt>
            <dd>{{ subject.collectionDate }}</dd>
          </div>
        </dl>
      } @else {
        <ng-content />
      }
    </app-section>
  `,
})
export class PhenotypeCard {
  /** Without it the content says why it is missing. */
  readonly phenotype = input.required<ReportPhenotype | null>();
}
