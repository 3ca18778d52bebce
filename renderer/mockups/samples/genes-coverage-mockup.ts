/*
 * Lists sample genes with their coverage and lets each be unfolded to its exons. The threshold and
 * the filter are separate signals, and the shown genes are computed from both, so a change of
 * either filters the full list again. Which genes are unfolded is kept apart from that.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowUpRight, lucideChevronRight, lucideDownload, lucideSearch } from '@ng-icons/lucide';
import { CdsFilter } from '../../genome/coverage/cds-filter';
import { CoverageBar } from '../../genome/coverage/coverage-bar';
import type { CoverageExon } from '../../genome/coverage/coverage-file';
import { type CoverageFilter, filterGenes, USUAL_THRESHOLD } from '../../genome/coverage/coverage-rows';
import { COVERAGE_GENES, THRESHOLDS } from './coverage-genes';

/** How much of five genes was read often enough, and of their exons once a gene is unfolded. */
@Component({
  selector: 'app-genes-coverage-mockup',
  imports: [CdsFilter, CoverageBar, NgIcon, NgTemplateOutlet],
  viewProviders: [provideIcons({ lucideArrowUpRight, lucideChevronRight, lucideDownload, lucideSearch })],
  host: { class: '@container block' },
  templateUrl: './genes-coverage-mockup.component.html',
})
export class GenesCoverageMockup {
  protected readonly thresholds = THRESHOLDS;
  protected readonly threshold = signal(USUAL_THRESHOLD);
  /**
   * Changes arrive in part and are merged into this object, so a field that is not mentioned keeps
   * its value.
   */
  protected readonly filter = signal<CoverageFilter>({ panel: null, text: '', operator: '>=', cdsPercent: null });
  /**
   * Holds gene symbols and is not touched by filtering, so a gene that is filtered out and comes
   * back is still unfolded.
   */
  private readonly expandedGenes = signal<ReadonlySet<string>>(new Set());
  protected readonly filteredGenes = computed(() => filterGenes(COVERAGE_GENES, this.filter(), this.threshold()));

  protected onThresholdChange(text: string): void {
    // The choice arrives as text and the filter needs a number; text that does not start with one
    // would give NaN.
    this.threshold.set(Number.parseInt(text, 10));
  }

  protected changeFilter(changes: Partial<CoverageFilter>): void {
    this.filter.update((filter) => ({ ...filter, ...changes }));
  }

  protected toggleGene(symbol: string): void {
    // Works on a copy, since a set changed in place would be the same object to the signal and
    // nothing would be drawn again.
    const expanded = new Set(this.expandedGenes());
    // Deleting returns false if the symbol was not there, which is when it has to be added.
    if (!expanded.delete(symbol)) expanded.add(symbol);
    this.expandedGenes.set(expanded);
  }

  protected isExpanded(symbol: string): boolean {
    return this.expandedGenes().has(symbol);
  }

  protected positionOf({ chromosome, start, end }: CoverageExon): string {
    // Gives a form such as chr17:43125270-43125483, without separators in the numbers.
    return `${chromosome}:${start}-${end}`;
  }

  protected exportData(): void {
    console.log('Exporting data:', this.filteredGenes());
  }
}
