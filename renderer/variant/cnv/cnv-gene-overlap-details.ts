import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import type { CnvOverlapData, CnvOverlapRegion, OverlappedGene } from '#shared/cnv-record';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { CnvGeneDetails } from './cnv-gene-details';
import { CnvOverlappedRegionsTable } from './cnv-overlapped-regions-table';
import { symbolOf } from './gene-urgency';
import * as colors from './overlap-colors';
import { codingShareText, numberText, titleCase } from './overlap-texts';
import { RangeOverlapVisualisation } from './range-overlap-visualisation';
import { RowOpener } from './row-opener';

interface RegionSource {
  heading: string;
  title: string;
  idLabel: string;
  column?: 'frequency' | 'significance' | 'dosage';
  regionsOf(data: CnvOverlapData): readonly CnvOverlapRegion[] | undefined;
}

/** The two thousand genes of a whole chromosome would take seconds to draw. */
const FIRST_GENES = 300;

const SOURCES: RegionSource[] = [
  {
    heading: 'gnomAD Structural Variants',
    title: 'gnomAD SVs',
    idLabel: 'gnomAD ID',
    column: 'frequency',
    regionsOf: (data) => data.gnomadSvEntries,
  },
  {
    heading: 'ClinVar Structural Variants',
    title: 'ClinVar SVs',
    idLabel: 'Variation ID',
    column: 'significance',
    regionsOf: (data) => data.clinvarSvEntries,
  },
  {
    heading: 'ClinGen Recurrent CNVs',
    title: 'ClinGen Recurrent CNVs',
    idLabel: 'Region Name',
    regionsOf: (data) => data.clingenRecurrentCurations,
  },
  {
    heading: 'ClinGen Dosage Sensitivity Regions',
    title: 'ClinGen Dosage Regions',
    idLabel: 'Region ID',
    column: 'dosage',
    regionsOf: (data) => data.clingenRegionCurations,
  },
];

/** The genes and the known regions that a CNV overlaps, on hg38. */
@Component({
  selector: 'app-cnv-gene-overlap-details',
  imports: [
    CnvGeneDetails,
    CnvOverlappedRegionsTable,
    HelpIconComponent,
    NotInstalled,
    RangeOverlapVisualisation,
    RowOpener,
  ],
  host: { class: '@container block' },
  templateUrl: './cnv-gene-overlap-details.component.html',
})
export class CnvGeneOverlapDetails {
  readonly cnvData = input<CnvOverlapData>();

  protected readonly colors = colors;
  protected readonly text = { codingShareText, numberText, titleCase };
  protected readonly expandedGene = signal<number | string | undefined>(undefined);

  protected readonly overlappedGenes = computed(() => this.cnvData()?.overlappedGenes ?? []);
  protected readonly shownGenes = linkedSignal(() => this.overlappedGenes().slice(0, FIRST_GENES));

  protected readonly missing = computed(() => {
    const data = this.cnvData() ?? {};
    const [scores, diseases] = [missingData(data, 'scores'), missingData(data, 'gene-disease')];
    const hasNoGeneData = scores?.state === 'none' && diseases?.state === 'none';
    return {
      genes: missingData(data, 'genes'),
      regions: missingData(data, 'regions'),
      diseases,
      allGeneData: hasNoGeneData ? { note: `${scores.note} ${diseases.note}` } : undefined,
    };
  });

  protected readonly regionSources = computed(() => {
    const data = this.cnvData();
    const all = SOURCES.map((source) => {
      const regions = (data && source.regionsOf(data)) ?? [];
      return { ...source, regions, missing: regions.length === 0 ? this.missing().regions : undefined };
    });
    return { all, isEmpty: all.every(({ missing }) => missing) };
  });

  /** Some genes have no HGNC number. */
  protected identityOf(gene: OverlappedGene): number | string {
    return gene.hgncId ?? symbolOf(gene);
  }

  protected toggleExpand(identity: number | string): void {
    if (identity) this.expandedGene.update((expanded) => (expanded === identity ? undefined : identity));
  }
}
