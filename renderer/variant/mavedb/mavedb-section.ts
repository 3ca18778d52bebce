/*
 * Lists the assays of a variant as cards, below a warning when the record flags conflicting
 * evidence. Whether the data set is installed matters only when there is no assay to show: results
 * that are present appear even from a partial installation. With an empty or absent list, the
 * reader gets either the line that the data is not part of this installation or the statement that
 * nothing was found.
 */
import { Component, computed, input } from '@angular/core';
import type { VariantSearchResult } from '#shared/variant-record';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { Notice } from '../../frame/widgets/notice';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { AssayCard } from './assay-card';

/** What multiplexed assays of variant effect have measured. */
@Component({
  selector: 'app-mavedb-section',
  imports: [AssayCard, HelpIconComponent, Notice, NotInstalled],
  template: `
    @let evidence = variant().details?.mavedb;
    <h3>
      MaveDB functional evidence
      <app-help-icon>
        MaveDB collects massively parallel functional assays (Multiplexed Assays of Variant Effect, "MAVEs") that
        measure how thousands of variants affect a gene product at once — e.g. cell growth, protein stability, or
        splicing. When an assay's scores have been statistically calibrated against variants of known clinical
        significance, MaveDB can translate a raw score into ACMG PS3 (supports pathogenic) or BS3 (supports benign)
        functional evidence.
      </app-help-icon>
    </h3>
    <div class="space-y-2">
      @if (evidence?.hasConflictingEvidence) {
        <app-notice tone="warning">
          <b>Conflicting functional evidence:</b> some assays support a pathogenic effect (PS3) while others support a
          benign effect (BS3) for this variant. Review each assay individually below.
        </app-notice>
      }
      @for (assay of evidence?.assayResults; track assay.accession) {
        <app-assay-card [assay]="assay" />
      } @empty {
        @if (missing(); as dataSet) {
          <app-not-installed [dataSet]="dataSet" />
        } @else {
          <p class="panel p-3 text-muted">No MaveDB functional evidence found for this variant.</p>
        }
      }
    </div>
  `,
})
export class MavedbSectionComponent {
  /**
   * Both details and its mavedb part may be absent. The loop then has nothing to go through and
   * takes its empty branch.
   */
  readonly variant = input.required<VariantSearchResult>();

  /**
   * Undefined when the data set is fully installed or the record names no data sets, and only then
   * may the section say that no evidence was found.
   */
  protected readonly missing = computed(() => missingData(this.variant(), 'mavedb'));
}
