/*
 * Shows transcripts and their exons as a table that can be filtered, sorted, expanded and
 * exported. The rows come from a chain of computed signals: the genes give the depths on offer,
 * then the list is filtered, sorted and flattened, and each step runs again only when something it
 * reads has changed. What the user picks is kept in the signals of CoverageChoices, so the
 * handlers only write there and the chain follows. A click on a place leaves through an output,
 * since opening it is up to the parent.
 */
import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Component, computed, effect, inject, input, output, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideDownload } from '@ng-icons/lucide';
import { elementSize } from '../../frame/browser/element-size';
import { Mark } from '../../frame/genetics/mark';
import { ScreenState } from '../../frame/widgets/screen-state';
import { GENE_PANEL_PICKER } from '../../query/bar/gene-panel-picker';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { CdsFilter } from './cds-filter';
import { CoverageBar } from './coverage-bar';
import { CoverageChoices } from './coverage-choices';
import type { CoverageGene } from './coverage-file';
import {
  type CoverageFilter,
  type CoverageRow,
  coverageRows,
  type CoverageSort,
  exportedRow,
  filterGenes,
  genesNotInFile,
  locusOf,
  offeredThreshold,
  sortGenes,
  thresholdsOf,
} from './coverage-rows';

/**
 * The literal types let a key serve directly as a sort column.
 */
const COLUMNS = [
  { key: 'symbol', label: 'Gene / Transcript' },
  { key: 'transcriptCoverage', label: 'Transcript Coverage' },
  { key: 'cdsCoverage', label: 'CDS Coverage' },
] as const;

/** How much of each transcript, coding sequence and exon reaches a sequencing depth. */
@Component({
  selector: 'app-transcript-coverage-visualisation',
  imports: [
    CdsFilter,
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    CoverageBar,
    Mark,
    NgIcon,
    ScreenState,
  ],
  viewProviders: [provideIcons({ lucideChevronRight, lucideDownload })],
  host: { class: '@container block h-full min-h-0' },
  templateUrl: './transcript-coverage-visualisation.component.html',
})
export class TranscriptCoverageVisualisation {
  private readonly pickGenePanel = inject(GENE_PANEL_PICKER);
  private readonly xlsx = inject(SaveAsXlsxService);
  /**
   * Where a provider exists, the choices are shared with whoever else injects them. Otherwise they
   * last only as long as this component.
   */
  private readonly choices = inject(CoverageChoices, { optional: true }) ?? new CoverageChoices();

  readonly genes = input<readonly CoverageGene[]>([]);
  readonly igvNavigate = output<string>();

  protected readonly columns = COLUMNS;
  protected readonly locusOf = locusOf;
  protected readonly thresholds = computed(() => thresholdsOf(this.genes()));
  /**
   * The choice itself is not overwritten when the file lacks that depth. With 30 chosen and 10 and
   * 20 on offer, 20 is shown, and 30 returns with a file that has it.
   */
  protected readonly threshold = computed(() => offeredThreshold(this.thresholds(), this.choices.threshold()));
  protected readonly filter = this.choices.filter;
  private readonly sort = this.choices.sort;
  private readonly expandedGenes = this.choices.expandedGenes;

  protected readonly filteredGenes = computed(() => filterGenes(this.genes(), this.filter(), this.threshold()));
  protected readonly genesNotInFile = computed(() => genesNotInFile(this.genes(), this.filter()).join(', '));
  private readonly sortedGenes = computed(() => sortGenes(this.filteredGenes(), this.sort(), this.threshold()));
  protected readonly displayRows = computed(() => coverageRows(this.sortedGenes(), this.expandedGenes()));
  /**
   * coverageRows builds new row objects on every run, so a row is recognised by its id and not by
   * its object.
   */
  protected readonly rowId = (_: number, row: CoverageRow) => row.id;

  private readonly viewport = viewChild(CdkVirtualScrollViewport);

  constructor() {
    // The list follows only the window's size by itself, not that of a pane.
    const size = elementSize(() => this.viewport()?.elementRef, { width: 0, height: 0 });
    // Reading the size makes the effect run again at each change. A height of 0 is skipped, as
    // there is nothing to measure yet.
    effect(() => size().height && this.viewport()?.checkViewportSize());
  }

  protected onThresholdChange(text: string): void {
    // Parsing stops at the first character that is no digit. Text without a leading number gives
    // NaN, which no file offers, so offeredThreshold falls back to 20 or the lowest depth.
    this.choices.threshold.set(Number.parseInt(text, 10));
  }

  protected changeFilter(changes: Partial<CoverageFilter>): void {
    // A key that is given as undefined also overwrites the old value.
    this.filter.update((filter) => ({ ...filter, ...changes }));
  }

  protected async openGenePanelBuilder(): Promise<void> {
    const selection = await this.pickGenePanel({});
    // Both fields change together: if the new selection has no other names, those of the previous
    // panel must not remain. Without a selection the filter stays as it was.
    if (selection) this.changeFilter({ panel: new Set(selection.geneSymbols), otherNames: selection.otherNames });
  }

  protected setSort(column: CoverageSort['column']): void {
    // An ascending column turns descending, and every other case starts ascending. No click leads
    // back to the unsorted order.
    this.sort.set({ column, direction: this.sortIndicator(column) === '↑' ? 'desc' : 'asc' });
  }

  protected sortIndicator(column: CoverageSort['column']): '↕' | '↑' | '↓' {
    const sort = this.sort();
    if (sort?.column !== column) return '↕';
    return sort.direction === 'asc' ? '↑' : '↓';
  }

  protected isExpanded(id: string): boolean {
    return this.expandedGenes().has(id);
  }

  protected toggleGene(id: string): void {
    // The signal compares by reference, so changing the present set in place would not update the
    // rows.
    const expanded = new Set(this.expandedGenes());
    // delete tells whether the id was there, which decides between closing and opening.
    if (!expanded.delete(id)) expanded.add(id);
    this.expandedGenes.set(expanded);
  }

  protected onIgvClick(event: Event, row: CoverageRow): void {
    // Keeps the click from also reaching handlers on the elements around it.
    event.stopPropagation();
    const locus = locusOf(row);
    // A transcript without exons has no place to go to.
    if (locus) this.igvNavigate.emit(locus);
  }

  protected exportData(): Promise<void> {
    const threshold = this.threshold();
    // Takes the rows as displayed, so filter, order and expansion carry over and the exons of a
    // closed gene are left out. The depth is read once, so that cells, file name and title agree.
    const rows = this.displayRows().map((row) => exportedRow(row, threshold));
    return this.xlsx.saveVisibleAsXlsx(rows, `transcript-coverage-${threshold}x.xlsx`, `Coverage ${threshold}x`);
  }
}
