/*
 * Lists the regions of one source beside the CNV, with filters by type, size, frequency and
 * pathogenicity and one row open at a time. Each filter is a writable signal that starts from an
 * input; `selects` hands these signals to the template, and `filteredRegions` recomputes whenever
 * one of them, the regions or the CNV's range changes. Three flags decide which optional columns
 * appear, and two of them also bring the select that belongs to their column.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import type { CnvOverlapRegion, RangePair } from '#shared/cnv-record';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { getClingenEvidenceClass, getClinicalSignificanceClass, getSvTypeClass } from './overlap-colors';
import { formatSize } from './overlap-metrics';
import { numberText, percentText, positionText, titleCase } from './overlap-texts';
import { RangeOverlapVisualisation } from './range-overlap-visualisation';
import { isClingenRegion, regionDetails } from './region-details';
import { filterRegions, getSvType, isClinvarSv, isGnomadSv } from './region-filters';
import { RowOpener } from './row-opener';

/**
 * The values are what the filter signals hold, so 'ALL' and '0' have to stay in step with
 * `showAll` and with the defaults of the inputs. A size value is a factor in both directions: '10'
 * admits a tenth to ten times the size.
 */
const OPTIONS: Record<'type' | 'size' | 'frequency' | 'pathogenicity', [value: string, text: string][]> = {
  type: [
    ['ALL', 'All Types'],
    ['DEL', 'Deletion (DEL)'],
    ['DUP', 'Duplication (DUP)'],
  ],
  size: [
    ['0', 'Show All Sizes'],
    ['2', 'Similar (0.5x - 2x)'],
    ['4', 'Broad (0.25x - 4x)'],
    ['10', 'Loose (0.1x - 10x)'],
    ['50', 'Very Loose (0.02x - 50x)'],
  ],
  frequency: [
    ['ALL', 'Show All'],
    ['RARE', 'Rare (< 1%)'],
    ['VERY_RARE', 'Very Rare (< 0.1%)'],
    ['COMMON', 'Common (≥ 1%)'],
  ],
  pathogenicity: [
    ['ALL', 'Show All'],
    ['PATHOGENIC_ONLY', 'Pathogenic / Likely Pathogenic'],
    ['VUS_ONLY', 'VUS Only'],
    ['BENIGN_ONLY', 'Benign / Likely Benign'],
  ],
};

/** The records of one outside source that a CNV overlaps. */
@Component({
  selector: 'app-cnv-overlapped-regions-table',
  imports: [ExternalLinkComponent, RangeOverlapVisualisation, RowOpener],
  host: { class: '@container block' },
  templateUrl: './cnv-overlapped-regions-table.component.html',
  styleUrl: './cnv-overlapped-regions-table.css',
})
export class CnvOverlappedRegionsTable {
  readonly regions = input.required<readonly CnvOverlapRegion[]>();
  readonly tableTitle = input('Regions');
  readonly idLabel = input('ID');
  readonly cnvRange = input<RangePair>();
  readonly showFrequency = input(false);
  readonly showClinicalSignificance = input(false);
  readonly showDosageScores = input(false);
  readonly typeFilterInput = input('ALL');
  readonly sizeFilterInput = input(10);
  readonly frequencyFilterInput = input('ALL');
  readonly pathogenicityFilterInput = input('ALL');

  /**
   * The user's choice lasts until the input changes; then the filter starts again from the new
   * input.
   */
  private readonly typeFilter = linkedSignal(() => this.typeFilterInput());
  /**
   * Kept as text to match the option values, so the default 10 becomes '10'; `filteredRegions`
   * makes it a number again.
   */
  private readonly sizeFilter = linkedSignal(() => String(this.sizeFilterInput()));
  private readonly frequencyFilter = linkedSignal(() => this.frequencyFilterInput());
  private readonly pathogenicityFilter = linkedSignal(() => this.pathogenicityFilterInput());
  protected readonly expandedRegionId = signal<string | undefined>(undefined);

  /**
   * `value` is the signal itself, not what it holds, so that a select can both read and set it,
   * and a new choice does not rebuild this list. Without a `cnvRange` there is no size to compare
   * with, so that select is left out.
   */
  protected readonly selects = computed(() =>
    [
      { label: 'Type', options: OPTIONS.type, value: this.typeFilter, isShown: true },
      { label: 'Size Compatibility', options: OPTIONS.size, value: this.sizeFilter, isShown: this.cnvRange() },
      { label: 'Frequency', options: OPTIONS.frequency, value: this.frequencyFilter, isShown: this.showFrequency() },
      {
        label: 'Pathogenicity',
        options: OPTIONS.pathogenicity,
        value: this.pathogenicityFilter,
        isShown: this.showClinicalSignificance(),
      },
    ].filter(({ isShown }) => isShown),
  );
  /**
   * The filters of selects that are not shown are passed as well, at the values their inputs gave
   * them.
   */
  protected readonly filteredRegions = computed(() =>
    filterRegions(this.regions(), this.cnvRange(), {
      type: this.typeFilter(),
      size: Number(this.sizeFilter()),
      frequency: this.frequencyFilter(),
      pathogenicity: this.pathogenicityFilter(),
    }),
  );
  /**
   * Five headings are fixed and each flag adds one, so there are five to eight. A cell that spans
   * the whole table has to take its width from here.
   */
  protected readonly headings = computed(() => [
    this.idLabel(),
    'Size',
    'Overlap',
    'Type',
    ...(this.showFrequency() ? ['Frequency'] : []),
    ...(this.showClinicalSignificance() ? ['Clinical Significance'] : []),
    ...(this.showDosageScores() ? ['Dosage Sensitivity'] : []),
    'Position',
  ]);

  protected readonly is = { gnomadSv: isGnomadSv, clinvarSv: isClinvarSv, clingenRegion: isClingenRegion };
  protected readonly text = { formatSize, getSvType, numberText, percentText, positionText, titleCase };
  protected readonly colors = { getClingenEvidenceClass, getClinicalSignificanceClass, getSvTypeClass };
  protected readonly regionDetails = regionDetails;

  protected getRegionId({ id }: CnvOverlapRegion, index: number): string {
    // An empty id counts as none too. The index 2 then gives "region-2", which keeps such rows
    // apart when one of them is opened.
    return id || `region-${index}`;
  }

  protected getDisplayId({ id, name, chr, start, end }: CnvOverlapRegion): string {
    // A region with neither id nor name is shown by its place, such as "7:1000-2000".
    return id || name || `${chr}:${start}-${end}`;
  }

  /** At first the size filter hides every region of a CNV that is much larger, which would read as none. */
  protected showAll(): void {
    // Goes to the widest choices and not back to the inputs, whose default size of 10 could hide
    // the same regions again.
    this.sizeFilter.set('0');
    for (const filter of [this.typeFilter, this.frequencyFilter, this.pathogenicityFilter]) filter.set('ALL');
  }

  protected toggleExpand(id: string): void {
    // The same id again closes the row; another id replaces it, so two are never open together.
    this.expandedRegionId.update((expanded) => (expanded === id ? undefined : id));
  }
}
