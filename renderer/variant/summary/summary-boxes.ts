/*
 * Lays out six boxes that sum up one variant record, each filled from the same input. A box with a
 * section sends its id up through sectionChosen when it is clicked, and the parent decides what
 * follows; Conservation names no section and so leads nowhere. Clinical significance, conservation
 * and publications share an order of tests: first the value, then missingData, and only then the
 * statement that nothing was found. That order keeps "not installed" apart from "looked up without
 * result". Frequency and Scores leave such choices to their own components.
 */
import { Component, computed, input, output } from '@angular/core';
import { StandardAnnotationField } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { Mark } from '../../frame/genetics/mark';
import { InternalLink } from '../../notebook/layout/internal-link';
import { ClinvarSummaryHistogramComponent } from '../clinvar/clinvar-summary-histogram';
import { PossibleClinvarComponent } from '../clinvar/possible-clinvar';
import { missingData, notInClinvarText } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { annotatedNumber } from '../record-facts';
import { NumericValueComponent } from '../values/numeric-value';
import { FrequencySummary } from './frequency-summary';
import { ScoresSummary } from './scores-summary';
import { SummaryBox } from './summary-box';

/**
 * In the Clinical Significance box a ClinVar significance wins over a possible ClinVar entry,
 * which wins over the note on missing data. The Mitomap part for chromosome M is a separate test,
 * so it appears below any of these. The publication count is compared with null, so a count of 0
 * is printed as a number, while the text for none stands for a record without a count.
 */
@Component({
  selector: 'app-summary-boxes',
  imports: [
    ClinvarSummaryHistogramComponent,
    FrequencySummary,
    InternalLink,
    Mark,
    NotInstalled,
    NumericValueComponent,
    PossibleClinvarComponent,
    ScoresSummary,
    SummaryBox,
  ],
  host: { class: 'panel grid gap-px overflow-clip bg-line @md:grid-cols-2' },
  template: `
    @let record = variant();
    @let change = record.details?.classification?.transcriptDetails;
    <app-summary-box heading="Frequency" section="section-frequencies" (chosen)="sectionChosen.emit($event)">
      <app-frequency-summary [variant]="record" />
    </app-summary-box>

    <app-summary-box heading="Consequence" section="section-consequences" (chosen)="sectionChosen.emit($event)">
      @if (change?.effectTypes; as effectTypes) {
        @if (change?.geneName; as gene) {
          <a class="link link-primary link-hover" [appInternalLink]="['/gene/hg38', gene]"
            ><app-mark kind="gene" [value]="gene" /></a
          >&ngsp;
        }
        <span class="inline-block text-xs text-muted">{{ change?.transcript }}</span>
        <app-mark
          kind="consequence"
          class="block font-semibold"
          [value]="effectTypes.join()"
          [text]="formatEffectTypes(effectTypes)"
        />
        @if (sequence(); as dataSet) {
          <app-not-installed [dataSet]="dataSet">Missense or silent? Only {{ dataSet.name }} tells.</app-not-installed>
        }
      } @else {
        <span class="text-faint">Unknown</span>
      }
    </app-summary-box>

    <app-summary-box heading="Scores" section="section-scores" (chosen)="sectionChosen.emit($event)">
      <app-scores-summary [variant]="record" />
    </app-summary-box>

    <app-summary-box heading="Clinical Significance" section="section-phenotype" (chosen)="sectionChosen.emit($event)">
      @if (record.details?.clinvar?.clinicalSignificance) {
        <app-clinvar-summary-histogram [clinvar]="record.details?.clinvar" />
      } @else if (record.details?.possibleClinvar; as entry) {
        <app-possible-clinvar [entry]="entry" />
      } @else if (missingData(record, 'clinvar'); as dataSet) {
        <app-not-installed [dataSet]="dataSet">{{ notInClinvarText(dataSet) }}</app-not-installed>
      } @else {
        <p class="text-muted">Not reported in ClinVar</p>
      }
      @if (record.position?.chr === 'M') {
        @if (record.details?.mito?.diseaseMito; as disease) {
          <p>{{ disease }}</p>
        } @else if (missingData(record, 'mitomap'); as dataSet) {
          <app-not-installed [dataSet]="dataSet">Mitomap: Not part of this installation</app-not-installed>
        } @else {
          <p class="text-muted">No linked disesase in Mitomap</p>
        }
      }
    </app-summary-box>

    <app-summary-box heading="Conservation">
      @if (phyloP() != null) {
        PhyloP100:
        <app-numeric-value
          [value]="phyloP()"
          [precision]="3"
          [threshold_benign]="3.71"
          [threshold_pathogenic]="7.52"
          [multiplier]="-1"
        />
      } @else if (missingData(record, 'conservation'); as dataSet) {
        <app-not-installed class="wrap-anywhere" [dataSet]="dataSet"
          >Not installed: {{ dataSet.name }}</app-not-installed
        >
      } @else {
        <span class="text-faint">No conservation score assigned</span>
      }
    </app-summary-box>

    <app-summary-box heading="Publications" section="section-publications" (chosen)="sectionChosen.emit($event)">
      @if (record.model?.publicationsCount != null) {
        <span class="text-title">{{ record.model?.publicationsCount }}</span> publications found
      } @else if (missingData(record, 'publications'); as dataSet) {
        <app-not-installed [dataSet]="dataSet" />
      } @else {
        <span class="text-faint">No publications found</span>
      }
    </app-summary-box>
  `,
})
export class SummaryBoxes {
  /**
   * Needs a new object for each change: signals compare by reference, so a record altered in place
   * would leave the computed values as they were.
   */
  readonly variant = input.required<VariantSearchResult>();
  /** The id of the section that a box stands for. */
  readonly sectionChosen = output<string>();

  /**
   * Held as a field so that the template can ask separately for clinvar, mitomap, conservation and
   * publications.
   */
  protected readonly missingData = missingData;
  /**
   * Words the note for a ClinVar data set that missingData has reported; the template calls it in
   * that branch only.
   */
  protected readonly notInClinvarText = notInClinvarText;
  /**
   * The template tests this against null and not for truth, so a score of 0 is still shown. The
   * pathogenic threshold, 7.52, is above the benign one, 3.71, the reverse of the frequency
   * thresholds, and goes together with the multiplier of -1; change the three as a set.
   */
  protected readonly phyloP = computed(() =>
    annotatedNumber(this.variant(), StandardAnnotationField.PhyloP100wayVertebrateDbnsfp),
  );

  /** Listed only where it would tell more. */
  protected readonly sequence = computed(() => this.variant().dataSets?.find(({ id }) => id === 'sequence'));

  /**
   * Makes the text that is read, while the mark receives the unshortened terms as its value.
   * Shortening the value as well would change the term that the mark works with.
   */
  protected formatEffectTypes(terms: readonly string[]): string {
    // The pattern is tied to the end of the term, so only a closing _variant goes:
    // missense_variant and stop_gained become "missense, stop_gained". Other underscores stay.
    return terms.map((term) => term.replace(/_variant$/, '')).join(', ');
  }
}
