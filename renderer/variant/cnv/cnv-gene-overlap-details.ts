/*
 * Shows what one CNV overlaps: its genes, cut to a first batch, and the known regions of four
 * outside sources. Nearly everything is derived by signals from the single `cnvData` input, so a
 * new CNV recomputes it; the user's own state is the open gene row and the widened gene list.
 * `SOURCES` describes each region source as data, and `regionSources` joins it with the CNV's
 * records and with the state of that data set, so that a source with no hits can be told from one
 * that was not searched.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import type { CnvOverlapData, CnvOverlapRegion, OverlappedGene } from '#shared/cnv-record';
import type { RecordDataSetId } from '#shared/variant-record';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { absentData, missingData } from '../missing-data';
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
  dataSet: RecordDataSetId;
  title: string;
  idLabel: string;
  column?: 'frequency' | 'significance' | 'dosage';
  /**
   * Undefined when the CNV's data has no such list, which `regionSources` turns into an empty one.
   */
  regionsOf(data: Partial<CnvOverlapData>): readonly CnvOverlapRegion[] | undefined;
}

/** The two thousand genes of a whole chromosome would take seconds to draw. */
const FIRST_GENES = 300;

const SOURCES: RegionSource[] = [
  {
    heading: 'gnomAD Structural Variants',
    dataSet: 'gnomad-cnvs',
    title: 'gnomAD SVs',
    idLabel: 'gnomAD ID',
    column: 'frequency',
    regionsOf: (data) => data.gnomadSvEntries,
  },
  {
    heading: 'ClinVar Structural Variants',
    dataSet: 'clinvar-cnvs',
    title: 'ClinVar SVs',
    idLabel: 'Variation ID',
    column: 'significance',
    regionsOf: (data) => data.clinvarSvEntries,
  },
  {
    heading: 'ClinGen Recurrent CNVs',
    dataSet: 'clingen-recurrent',
    title: 'ClinGen Recurrent CNVs',
    idLabel: 'Region Name',
    regionsOf: (data) => data.clingenRecurrentCurations,
  },
  {
    heading: 'ClinGen Dosage Sensitivity Regions',
    dataSet: 'clingen-regions',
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
  /**
   * Writable, so that the whole list can replace the first 300 on request; when `cnvData` brings
   * other genes, it is cut back to the first ones.
   */
  protected readonly shownGenes = linkedSignal(() => this.overlappedGenes().slice(0, FIRST_GENES));

  protected readonly missingGenes = computed(() => missingData(this.cnvData() ?? {}, 'genes'));
  /**
   * An entry may be undefined. `absentNotes` then adds nothing for it, nor for an empty note,
   * because `|| []` flattens away and leaves no double space in the joined text.
   */
  protected readonly absent = computed(() => {
    const data = this.cnvData() ?? {};
    return {
      dosage: absentData(data, 'dosage'),
      predictors: absentData(data, 'dosage-predictors'),
      diseases: absentData(data, 'gene-disease'),
    };
  });
  /** What the table has no columns for. */
  protected readonly absentNotes = computed(() =>
    Object.values(this.absent())
      .flatMap((dataSet) => dataSet?.note || [])
      .join(' '),
  );

  protected readonly regionSources = computed(() => {
    const data = this.cnvData() ?? {};
    // A lacking list and an empty one both end as [], so `missing` has to be asked before saying
    // that nothing overlaps.
    return SOURCES.map((source) => {
      const missing = missingData(data, source.dataSet);
      return { ...source, regions: source.regionsOf(data) ?? [], missing };
    });
  });

  /**
   * Gives both rows even for a gene without a summary; their evidence and disease are then
   * undefined.
   */
  protected dosageOf({ geneSummaryLongCarrier: gene }: OverlappedGene) {
    return [
      { label: 'HI', evidence: gene?.clingenHi, disease: gene?.clingenHiDisease },
      { label: 'TS', evidence: gene?.clingenTs, disease: gene?.clingenTsDisease },
    ];
  }

  /** Some genes have no HGNC number. */
  protected identityOf(gene: OverlappedGene): number | string {
    // A gene with neither number nor summary gets the empty string, which cannot tell it from
    // another such gene.
    return gene.hgncId ?? symbolOf(gene);
  }

  protected toggleExpand(identity: number | string): void {
    // The empty identity is ignored, as it would open every gene that shares it. Otherwise the
    // open gene closes, and another one takes its place.
    if (identity) this.expandedGene.update((expanded) => (expanded === identity ? undefined : identity));
  }
}
