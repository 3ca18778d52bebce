/*
 * Stacks widgets from several feature areas in one column. The class supplies the QC reports and
 * one file address; the other inputs are literals in the template, and several widgets get none.
 * The inputs of the literature links describe a single change and must be altered together: c.293
 * is the middle base of codon 98, which spans 292 to 294, and so agrees with aaPos 98. The five
 * deferred widgets load separately as their placeholders scroll into view. Naming one of their
 * classes in the code below, outside the imports, would make Angular load it with the page.
 */
import { Component, inject } from '@angular/core';
import { API_BASE_URL } from '../../../frame/boot/runtime-tokens';
import { ClinvarFrequenciesInGene } from '../../../genes-and-lists/gene-clinvar/clinvar-frequencies-in-gene';
import { GeneAutocomplete } from '../../../genes-and-lists/gene-search/gene-autocomplete';
import { VariantsList } from '../../../genes-and-lists/variants-lists/variants-list';
import { GenomicViewerComponent } from '../../../genome/region-browser/genomic-viewer';
import { QcReportComponent } from '../../../sample-page/qc/qc-report';
import { ProteinViewerComponent } from '../../../transcript-viewer/protein-viewer/protein-viewer';
import { ClinvarEntriesListComponent } from '../../../variant/clinvar/clinvar-entries-list';
import { CnvGeneOverlapDetails } from '../../../variant/cnv/cnv-gene-overlap-details';
import { VariantLiteratureLinksComponent } from '../../../variant/literature/variant-literature-links';
import { VariantPathogenicityComponent } from '../../../variant/scores/variant-pathogenicity';
import { VariantTranscriptsListComponent } from '../../../variant/transcripts/variant-transcripts-list';
import { VariantPopulationFrequenciesComponent } from '../../variants/population-frequencies/variant-population-frequencies';
import { LinearGaugeShowcaseComponent } from './linear-gauge-showcase';
import { QC_DEMO_REPORTS } from './qc-demo-report';

/** Real widgets on demo data. The heavy ones at its end are fetched only once they come into view. */
@Component({
  selector: 'app-widget-showcase',
  imports: [
    ClinvarEntriesListComponent,
    ClinvarFrequenciesInGene,
    CnvGeneOverlapDetails,
    GeneAutocomplete,
    GenomicViewerComponent,
    LinearGaugeShowcaseComponent,
    ProteinViewerComponent,
    QcReportComponent,
    VariantLiteratureLinksComponent,
    VariantPathogenicityComponent,
    VariantPopulationFrequenciesComponent,
    VariantTranscriptsListComponent,
    VariantsList,
  ],
  host: { class: 'flex min-w-0 flex-col gap-6 *:min-w-0' },
  template: `
    <app-linear-gauge-showcase />
    <app-qc-report [reports]="qcDemoReports" />
    <app-variant-transcripts-list />
    <app-clinvar-entries-list />
    <div>
      <p class="text-label">Gene autocomplete</p>
      <app-gene-autocomplete />
    </div>
    <div>
      <p class="text-label">App clinvar variant frequencies</p>
      <app-clinvar-frequencies-in-gene />
    </div>
    <app-variant-literature-links
      chr="3"
      ref="A"
      alt="G"
      aaRef="Y"
      aaAlt="C"
      hgvsCoding="c.293A>G"
      hgvsProtein="p.Tyr98Cys"
      rs="rs5030738"
      [pos]="10141604"
      [aaPos]="98"
    />
    <app-cnv-gene-overlap-details />
    <p>Hello world</p>

    @defer (on viewport) {
      <app-variants-list />
    } @placeholder {
      <p class="h-40 text-muted">Loading...</p>
    }
    @defer (on viewport) {
      <app-variant-pathogenicity />
    } @placeholder {
      <p class="h-40 text-muted">Loading...</p>
    }
    @defer (on viewport) {
      <app-variant-population-frequencies />
    } @placeholder {
      <p class="h-40 text-muted">Loading...</p>
    }
    @defer (on viewport) {
      <app-protein-viewer />
    } @placeholder {
      <p class="h-40 text-muted">Loading...</p>
    }
    @defer (on viewport) {
      <app-genomic-viewer
        chr="1"
        [start]="100088116"
        [end]="100088215"
        [roiStart]="100088126"
        [roiEnd]="100088128"
        [showSamples]="false"
        [showConservation]="false"
        [showLinePlot]="false"
        [showFrequency]="false"
        [showFeatures]="true"
        [showBigBeds]="true"
        [bigBedUrls]="geneFileUrl"
      />
    } @placeholder {
      <p class="h-40 text-muted">Loading...</p>
    }
  `,
})
export class WidgetShowcase {
  /**
   * A template reaches the members of its component, not the constants imported beside it, so the
   * reports have to pass through a field.
   */
  protected readonly qcDemoReports = QC_DEMO_REPORTS;
  /**
   * Calling inject() here works because field initialisers run while Angular creates the
   * component; in a click handler it would throw. The address is put together once and stays the
   * same for the component's life. The path brings its own leading slash, so a base address ending
   * in one would give two.
   */
  protected readonly geneFileUrl = `${inject(API_BASE_URL)}/public-browser-data/MANE.GRCh38.v1.5.bb`;
}
