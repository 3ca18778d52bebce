/*
 * Lays out the facts of one entry for reading only: it emits nothing and computes no values
 * itself. Most values go through app-mark, some with a kind for frequencies or significance and
 * some with their own words for a missing value. The quality scores, the file, the homozygote
 * counts and the criteria are written into the template directly.
 */
import { Component, input } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import type { TriageFacts } from './triage-entry';

/** The five sections of facts at the head of a review sheet. */
@Component({
  selector: 'app-review-facts',
  imports: [Mark],
  host: {
    class:
      'grid grid-cols-[repeat(auto-fit,minmax(8.5rem,1fr))] gap-4 wrap-anywhere [&_dt]:mt-2 [&_dt]:text-label [&_dt]:text-muted',
  },
  template: `
    @let facts = entry();
    <section>
      <h3 class="eyebrow border-b pb-1">Genomic Context</h3>
      <dl>
        <dt>Transcript</dt>
        <dd><app-mark [value]="facts.snapshot.transcript" /></dd>
        <dt>Genomic Position</dt>
        <dd><app-mark [value]="facts.exon" /></dd>
        <dt>Quality Scores</dt>
        <dd>{{ facts.qualityScores }}</dd>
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
          <dd>
            <app-mark kind="frequency" [value]="facts.overall.af" />&ngsp;<span class="text-faint"
              >({{ facts.overall.homozygotes ?? '-' }} Hom)</span
            >
          </dd>
        }
        <dt>gnomAD Exomes</dt>
        <dd>
          <app-mark kind="frequency" [value]="facts.exomes.af" />&ngsp;<span class="text-faint"
            >({{ facts.exomes.homozygotes ?? '-' }} Hom)</span
          >
        </dd>
        <dt>gnomAD Genomes</dt>
        <dd>
          <app-mark kind="frequency" [value]="facts.genomes.af" />
          @if (facts.genomes.homozygotes != null) {
            &ngsp;<span class="text-faint">({{ facts.genomes.homozygotes }} Hom)</span>
          }
        </dd>
        <dt>Local Patients Frequency</dt>
        <dd><app-mark kind="frequency" [value]="facts.localAf" /></dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">Clinical Info</h3>
      <dl>
        <dt>ClinVar Interpretation</dt>
        <dd><app-mark kind="significance" absent="Not Provided" [value]="facts.clinvar" /></dd>
        <dt>Matched Syndromes</dt>
        <dd><app-mark absent="None registered" [value]="facts.clinvarPhenotype" /></dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">Predictions</h3>
      <dl>
        <dt>REVEL / CADD</dt>
        <dd>
          <app-mark absent="N/A" [value]="facts.revel" /> <span class="text-faint"> / </span>
          <app-mark absent="N/A" [value]="facts.cadd" />
        </dd>
        <dt>SpliceAI Delta</dt>
        <dd><app-mark absent="N/A" [value]="facts.splice" /></dd>
        <dt>PolyPhen / SIFT</dt>
        <dd>
          <app-mark absent="N/A" [value]="facts.polyphen" /> <span class="text-faint"> / </span>
          <app-mark absent="N/A" [value]="facts.sift" />
        </dd>
      </dl>
    </section>
    <section>
      <h3 class="eyebrow border-b pb-1">ACMG Guidelines</h3>
      <dl>
        <dt>Final Verdict</dt>
        <dd><app-mark kind="significance" absent="Unclassified" [value]="facts.acmg" /></dd>
        <dt>Activated Rules</dt>
        <dd class="flex flex-wrap gap-1">
          @for (criterion of facts.criteria; track $index) {
            <span class="tag">{{ criterion }}</span>
          } @empty {
            <span class="text-faint">No rules computed</span>
          }
        </dd>
      </dl>
    </section>
  `,
})
export class ReviewFacts {
  /**
   * The snapshot and the three gnomAD groups are read without a null check, so an entry has to
   * bring these objects even when their values are missing. The undivided gnomAD row appears only
   * if its group is known, while the exomes and genomes rows stay. A count of 0 is shown as "(0
   * Hom)". A missing one reads "(- Hom)", except for genomes, where the bracket is left out.
   * Criteria are tracked by index, so that the same text may occur twice, and an empty list reads
   * "No rules computed".
   */
  readonly entry = input.required<TriageFacts>();
}
