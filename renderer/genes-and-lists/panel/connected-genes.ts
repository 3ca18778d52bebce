import type { PhenotypeTerm, TermGeneMapping } from '#shared/phenotype-terms';
import type { GenePanelSelection } from '../../query/bar/gene-panel-picker';

/** The genes that were loaded, by the id of their term. */
export type GenesByTerm = Readonly<Record<string, readonly TermGeneMapping[] | undefined>>;

export interface ConnectedGene {
  symbol: string;
  name: string;
  chromosome: string;
  hgncId?: number;
  sources: { term: PhenotypeTerm; confidence: TermGeneMapping['confidence'] }[];
}

/** One for each symbol, sorted, with every term that brings it. */
export function connectedGenes(terms: readonly PhenotypeTerm[], mappings: GenesByTerm): ConnectedGene[] {
  const genes = new Map<string, ConnectedGene>();
  for (const term of terms) {
    for (const { geneSymbol: symbol, geneName: name, chromosome, hgncId, confidence } of mappings[term.id] ?? []) {
      const gene = genes.get(symbol) ?? { symbol, name, chromosome, hgncId, sources: [] };
      gene.sources.push({ term, confidence });
      genes.set(symbol, gene);
    }
  }
  return [...genes.values()].sort((a, b) => a.symbol.localeCompare(b.symbol));
}

/** A gene keeps its number when its term was removed: a table may be filtered by numbers alone. */
export function numberedGenes(
  symbols: readonly string[],
  mappings: GenesByTerm,
): { symbol: string; hgncId?: number }[] {
  const numbered = Object.values(mappings).flatMap((genes) => genes?.filter(({ hgncId }) => hgncId) ?? []);
  const numbers = new Map(numbered.toReversed().map(({ geneSymbol, hgncId }) => [geneSymbol, hgncId]));
  return symbols.map((symbol) => ({ symbol, hgncId: numbers.get(symbol) }));
}

export function panelSelection(symbols: readonly string[], mappings: GenesByTerm): GenePanelSelection {
  return { geneSymbols: [...symbols], hgncIds: numberedGenes(symbols, mappings).flatMap(({ hgncId }) => hgncId ?? []) };
}
