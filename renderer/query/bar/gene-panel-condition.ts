import type { Condition, QueryNode } from '#shared/query-model';
import type { TableColumn } from '../columns/table-column';
import type { GenePanelSelection } from './gene-panel-picker';

/** By HGNC id where that covers every chosen gene; a gene without an id must not drop out of the panel. */
export function genePanelCondition(
  { geneSymbols, hgncIds }: GenePanelSelection,
  symbolColumn: TableColumn | undefined,
  hgncColumn: TableColumn | undefined,
): QueryNode | undefined {
  const [byId, bySymbol] = [oneOf(hgncColumn, hgncIds), oneOf(symbolColumn, geneSymbols)];
  if (byId && bySymbol && hgncIds.length < geneSymbols.length) return { op: 'OR', en: [byId, bySymbol] };
  return byId ?? bySymbol;
}

function oneOf(column: TableColumn | undefined, value: (string | number)[]): Condition | undefined {
  if (!column || value.length === 0) return undefined;
  return { column: column.key, operator: column.multiValued ? 'CONTAINS_ANY' : 'IN', value };
}
