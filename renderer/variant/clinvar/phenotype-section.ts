/*
 * Lays out what disease databases say about one variant, section by section. Mitomap appears for
 * the mitochondrial chromosome alone, and HGMD only where the environment enables it. The ClinVar
 * section tries its cases in order: the raw record, a possible equivalent written at another
 * place, a data set that is not installed, and only then the statement that nothing is reported.
 * That order matters, because the last statement holds only once the others are ruled out.
 */
import { Component, computed, input } from '@angular/core';
import type { VariantSearchResult } from '#shared/variant-record';
import { environment } from '../../frame/boot/environment';
import { SafeJsonPipe } from '../../frame/format/safe-json-pipe';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { outside, pubmedAddress } from '../links/outside-address';
import { missingData, notInClinvarText } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { clinvarEntries } from './clinvar-entries';
import { ClinvarEntriesListComponent } from './clinvar-entries-list';
import { PossibleClinvarComponent } from './possible-clinvar';

/** The diseases that the variant was reported with. */
@Component({
  selector: 'app-phenotype-section',
  imports: [ClinvarEntriesListComponent, ExternalLinkComponent, NotInstalled, PossibleClinvarComponent, SafeJsonPipe],
  template: `
    @let details = variant().details;
    @if (variant().position?.chr === 'M') {
      <h3>Mitomap</h3>
      @if (details?.mito?.diseaseMito; as disease) {
        <p><span class="text-muted">Disease(s):</span> {{ disease }}</p>
        @if (details?.mito?.diseaseMitoStatus; as status) {
          <p><span class="text-muted">Status:</span> {{ status }}</p>
        }
        @if (details?.mito?.diseaseMitoPublications; as id) {
          <p>
            <span class="text-muted">Publication(s):</span>&ngsp;
            <app-external-link [href]="pubmedAddress(id)">{{ id }}</app-external-link>
          </p>
        }
      } @else if (missingData(variant(), 'mitomap'); as dataSet) {
        <app-not-installed [dataSet]="dataSet" />
      } @else {
        <p class="text-faint">No disease associated.</p>
      }
    }

    <h3>ClinVar</h3>
    @if (details?.clinvarRaw; as raw) {
      <app-clinvar-entries-list
        [variantEntries]="entries()"
        [significance]="details?.clinvar?.clinicalSignificance"
        [reviewStatus]="details?.clinvar?.reviewStatus"
        [variationId]="raw.variationId"
      />
      @if (missingData(variant(), 'clinvar')) {
        <p class="mt-1 text-xs text-faint">
          Single submissions are not part of this installation: each condition repeats the record's overall
          classification.
        </p>
      }
    } @else if (details?.possibleClinvar; as entry) {
      <p><app-possible-clinvar [entry]="entry" /></p>
      <p class="text-xs text-faint">
        An insertion or deletion in a repeat can be written at several places. With hg38.fa installed, this is checked.
      </p>
    } @else if (missingData(variant(), 'clinvar'); as dataSet) {
      <p class="text-faint">
        {{ notInClinvarText(dataSet) }}.
        @if (searchAddress(); as href) {
          <app-external-link [href]="href">Search ClinVar</app-external-link>
        }
      </p>
      <p class="text-xs text-faint">{{ dataSet.note }}</p>
    } @else {
      <p>
        Not reported in
        @if (searchAddress(); as href) {
          <app-external-link [href]="href">ClinVar</app-external-link>
        } @else {
          ClinVar
        }
      </p>
    }

    @if (kwt) {
      <h3>HGMD</h3>
      @if (details?.hgmd; as hgmd) {
        <pre class="font-mono text-xs whitespace-pre-wrap">{{ hgmd | safeJson }}</pre>
      } @else if (missingData(variant(), 'hgmd'); as dataSet) {
        <app-not-installed [dataSet]="dataSet" />
      } @else {
        <p class="text-faint">No HGMD data.</p>
      }
    }
  `,
})
export class PhenotypeSectionComponent {
  /**
   * The one source of the section: the entries and the search address are both computed from it
   * again when it changes.
   */
  readonly variant = input.required<VariantSearchResult>();

  /**
   * Read once when the component is created; while it is false, the HGMD heading is left out too.
   */
  protected readonly kwt = environment.kwt;
  /**
   * The template reaches only members of the class, so the imported functions are handed on as
   * fields. The result of this one is used as a condition: a data set it returns explains the gap,
   * and nothing returned means that the absence is a finding.
   */
  protected readonly missingData = missingData;
  protected readonly notInClinvarText = notInClinvarText;
  protected readonly pubmedAddress = pubmedAddress;
  /**
   * Gives an empty list without a raw record. The template asks for it only in the branch that has
   * one, and a computed value is worked out on first use, so other variants cost no sorting.
   */
  protected readonly entries = computed(() => clinvarEntries(this.variant().details?.clinvarRaw));
  /**
   * Undefined for a variant without a position; the template then leaves out the link or writes
   * ClinVar as plain text.
   */
  protected readonly searchAddress = computed(() => {
    const { position } = this.variant();
    // Chromosome 7 and position 140753336 search for '(7[Chromosome]) AND 140753336[Base
    // Position]'. The spaces around AND are already written as %20.
    return (
      position && outside('ncbi')`/clinvar?term=(${position.chr}[Chromosome])%20AND%20${position.pos}[Base Position]`
    );
  });
}
