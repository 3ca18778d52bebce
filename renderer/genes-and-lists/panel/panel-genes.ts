import { computed, signal } from '@angular/core';
import type { PhenotypeTerm } from '#shared/phenotype-terms';
import { toggled } from '../../query/toggled';
import { connectedGenes, type GenesByTerm } from './connected-genes';

/** The terms of a panel, their genes, and which of those are selected. The selection does not depend on the terms. */
export class PanelGenes {
  readonly selectedTerms = signal<readonly PhenotypeTerm[]>([]);
  /** In the order in which they were selected. */
  readonly selectedGeneSymbols = signal<ReadonlySet<string>>(new Set());
  readonly geneMappingsCache = signal<GenesByTerm>({});

  readonly connectedGenes = computed(() => connectedGenes(this.selectedTerms(), this.geneMappingsCache()));

  clearTerms(): void {
    this.selectedTerms.set([]);
    this.clearSelectedGenes();
  }

  toggleGeneSelection(symbol: string): void {
    this.selectedGeneSymbols.update((symbols) => new Set(toggled([...symbols], symbol)));
  }

  selectAllConnectedGenes(): void {
    this.selectedGeneSymbols.set(new Set(this.connectedGenes().map(({ symbol }) => symbol)));
  }

  clearSelectedGenes(): void {
    this.selectedGeneSymbols.set(new Set());
  }
}
