import { Component, input } from '@angular/core';
import { CustomDecimalPipe } from '../../frame/format/number-pipes';
import type { TriageEntry } from './triage-entry';

/** The five sections of facts at the head of a review sheet. */
@Component({
  selector: 'app-review-facts',
  imports: [CustomDecimalPipe],
  host: {
    class:
      'grid grid-cols-[repeat(auto-fit,minmax(9rem,1fr))] gap-4 wrap-anywhere [&_dt]:mt-1.5 [&_dt]:text-xs [&_dt]:text-muted',
  },
  template: `
    @let facts = entry();
    <section>
      <h3 class="eyebrow border-b pb-1">Genomic Context</h3>
      <dl>
        <dt>Transcript</dt>
        <dd>{{ facts.snapshot.transcript || '-' }}</dd>
        <dt>Genomic Position</dt>
        <dd>{{ facts.exon }}</dd>
        <dt>Quality Scores</dt>
        <dd>
          {{ facts.qualityLabel }}: {{ facts.observation.qualityScore | customDecimal }} | DP:
          {{ facts.observation.readDepth ?? '-' }}x
          @if (facts.observation.sampleName; as name) {
            ({{ name }})
          }
        </dd>
        @if (facts.file) {
          <dt>File</dt>
          <dd>{{ facts.file }}</dd>
        }
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">Population Frequency</h3>
      <dl>
        @if (facts.overall.isKnown) {
          <dt title="Not split into exomes and genomes in the file">gnomAD AF</dt>
          <dd>{{ facts.overall.af }} <span class="text-muted">({{ facts.overall.homozygotes ?? '-' }} Hom)</span></dd>
        }
        <dt>gnomAD Exomes</dt>
        <dd>{{ facts.exomes.af }} <span class="text-muted">({{ facts.exomes.homozygotes ?? '-' }} Hom)</span></dd>
        <dt>gnomAD Genomes</dt>
        <dd>
          {{ facts.genomes.af }}
          @if (facts.genomes.homozygotes != null) {
            <span class="text-muted">({{ facts.genomes.homozygotes }} Hom)</span>
          }
        </dd>
        <dt>Local Patients Frequency</dt>
        <dd>{{ facts.localAf }}</dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">Clinical Info</h3>
      <dl>
        <dt>ClinVar Interpretation</dt>
        <dd [class]="facts.clinvarClass">{{ facts.clinvar ?? 'Not Provided' }}</dd>
        <dt>Matched Syndromes</dt>
        <dd>{{ facts.clinvarPhenotype || 'None registered' }}</dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">Predictions</h3>
      <dl>
        <dt>REVEL / CADD</dt>
        <dd>{{ facts.revel ?? 'N/A' }} / {{ facts.cadd ?? 'N/A' }}</dd>
        <dt>SpliceAI Delta</dt>
        <dd>{{ facts.splice ?? 'N/A' }}</dd>
        <dt>PolyPhen / SIFT</dt>
        <dd>{{ facts.polyphen ?? 'N/A' }} / {{ facts.sift ?? 'N/A' }}</dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">ACMG Guidelines</h3>
      <dl>
        <dt>Final Verdict</dt>
        <dd>{{ facts.acmg || 'Unclassified' }}</dd>
        <dt>Activated Rules</dt>
        <dd class="flex flex-wrap gap-1">
          @for (criterion of facts.criteria; track $index) {
            <span class="tag">{{ criterion }}</span>
          } @empty {
            No rules computed
          }
        </dd>
      </dl>
    </section>
  `,
})
export class ReviewFacts {
  readonly entry = input.required<TriageEntry>();
}
