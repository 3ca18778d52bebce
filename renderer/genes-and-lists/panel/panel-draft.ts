import { computed, signal } from '@angular/core';
import type { PhenotypeTerm, TermGeneMapping } from '#shared/phenotype-terms';
import { causeText } from '../../frame/api/failure-text';
import { PanelGenes } from './panel-genes';

/** Genes are shown a tenth of the terms at a time. To draw the table anew for each of thousands would take minutes. */
const PARTS = 10;

type FetchGenes = (term: PhenotypeTerm) => Promise<TermGeneMapping[]>;

/** Fetches the genes of each term that is added, and selects them. */
export class PanelDraft extends PanelGenes {
  private readonly fetchGenes: FetchGenes;
  private readonly pendingTermFetches = new Map<string, Promise<boolean>>();
  /** What has come and is not shown yet. It never waits alone: more is on its way. */
  private readonly arrived: { id: string; genes: TermGeneMapping[] }[] = [];
  private readonly failures = signal<Record<string, string | undefined>>({});

  readonly failedTerms = computed(() =>
    this.selectedTerms().flatMap((term) => {
      const reason = this.failures()[term.id];
      return reason ? [{ term, reason }] : [];
    }),
  );
  readonly loadingTerms = computed(() =>
    this.selectedTerms().filter(({ id }) => !this.geneMappingsCache()[id] && !this.failures()[id]),
  );
  readonly emptyTerms = computed(() =>
    this.selectedTerms().filter(({ id }) => this.geneMappingsCache()[id]?.length === 0),
  );

  constructor(fetchGenes: FetchGenes) {
    super();
    this.fetchGenes = fetchGenes;
  }

  setTerms(terms: readonly PhenotypeTerm[]): void {
    const before = new Set(this.selectedTerms().map(({ id }) => id));
    this.selectedTerms.set(terms);
    for (const term of terms) if (!before.has(term.id)) this.load(term);
  }

  /** For a term whose genes are at hand, as those of a saved list are. */
  addLoadedTerm(term: PhenotypeTerm, genes: TermGeneMapping[]): void {
    this.take([{ id: term.id, genes }]);
    if (!this.selectedTerms().some(({ id }) => id === term.id)) this.setTerms([...this.selectedTerms(), term]);
  }

  load(term: PhenotypeTerm): void {
    if (this.geneMappingsCache()[term.id] || this.pendingTermFetches.has(term.id)) return;
    if (this.failures()[term.id]) this.setFailure(term, undefined);
    this.pendingTermFetches.set(term.id, this.fetch(term));
  }

  /** Waits for the genes that are on their way, and tells whether all of them came. */
  async settled(): Promise<boolean> {
    this.take(this.arrived.splice(0));
    const loading = this.loadingTerms().flatMap(({ id }) => this.pendingTermFetches.get(id) ?? []);
    return loading.length === 0 || ((await Promise.all(loading)).every(Boolean) && this.settled());
  }

  private async fetch(term: PhenotypeTerm): Promise<boolean> {
    try {
      this.arrived.push({ id: term.id, genes: await this.fetchGenes(term) });
      return true;
    } catch (cause) {
      this.setFailure(term, causeText(cause));
      return false;
    } finally {
      this.pendingTermFetches.delete(term.id);
      const isPart = this.arrived.length * PARTS >= this.selectedTerms().length;
      if (isPart || this.pendingTermFetches.size === 0) this.take(this.arrived.splice(0));
    }
  }

  private take(arrived: { id: string; genes: TermGeneMapping[] }[]): void {
    const byTerm = Object.fromEntries(arrived.map(({ id, genes }) => [id, genes]));
    const symbols = arrived.flatMap(({ genes }) => genes.map(({ geneSymbol }) => geneSymbol));
    this.geneMappingsCache.update((cache) => ({ ...cache, ...byTerm }));
    this.selectedGeneSymbols.update((selected) => new Set([...selected, ...symbols]));
  }

  private setFailure({ id }: PhenotypeTerm, reason: string | undefined): void {
    this.failures.update((failures) => ({ ...failures, [id]: reason }));
  }
}
