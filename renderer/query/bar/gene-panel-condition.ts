import type { GenePanelSelection } from '../../genes-and-lists/genes-panel-builder';
import type { Condition, QueryNode } from '../query-model';

/** By HGNC id where that covers every chosen gene; a gene without an id must not drop out of the panel. */
export function genePanelCondition(
  { geneSymbols, hgncIds }: GenePanelSelection,
  symbolColumn: string | undefined,
  hgncColumn: string | undefined,
): QueryNode | undefined {
  const [byId, bySymbol] = [oneOf(hgncColumn, hgncIds), oneOf(symbolColumn, geneSymbols)];
  if (byId && bySymbol && hgncIds.length < geneSymbols.length) return { op: 'OR', en: [byId, bySymbol] };
  return byId ?? bySymbol;
}

function oneOf(column: string | undefined, value: (string | number)[]): Condition | undefined {
  return column && value.length > 0 ? { column, operator: 'IN', value } : undefined;
}
