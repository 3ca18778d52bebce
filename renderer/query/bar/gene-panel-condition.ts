import type { GenePanelSelection } from '#shared/genes';
import type { Condition, QueryNode } from '#shared/query-model';
import type { TableColumn } from '../columns/table-column';

/**
 * By number or by symbol, where the table has both. The number finds a gene under its former symbol; the symbol finds
 * one without a number, and the rows in which the annotator left the number out, as VEP may for RefSeq transcripts.
 */
export function genePanelCondition(
  { geneSymbols, hgncIds }: GenePanelSelection,
  symbolColumn: TableColumn | undefined,
  hgncColumn: TableColumn | undefined,
): QueryNode | undefined {
  const [byId, bySymbol] = [oneOf(hgncColumn, hgncIds), oneOf(symbolColumn, geneSymbols)];
  if (byId && bySymbol) return { op: 'OR', en: [byId, bySymbol] };
  return byId ?? bySymbol;
}

/** What to tell the user where the table cannot be filtered by all genes of the panel. */
export function genePanelWarning(
  { geneSymbols, hgncIds }: GenePanelSelection,
  symbolColumn: TableColumn | undefined,
): string | undefined {
  const lacking = geneSymbols.length - hgncIds.length;
  if (symbolColumn || lacking === 0) return undefined;
  return `The filter leaves out ${lacking} of the panel's genes: this table names genes by HGNC number only, and theirs is not known.`;
}

function oneOf(column: TableColumn | undefined, value: (string | number)[]): Condition | undefined {
  if (!column || value.length === 0) return undefined;
  return { column: column.key, operator: column.multiValued ? 'CONTAINS_ANY' : 'IN', value };
}
