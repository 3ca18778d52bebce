import type { ColumnSemantic } from '#shared/enumerations';
import { allOf, type Condition, type QueryNode } from '#shared/query-model';
import { findColumnByRole } from '../columns/row-roles';
import type { TableColumn } from '../columns/table-column';
import type { GenePanelSelection } from './gene-panel-picker';

/**
 * By number or by name, where the table has both. The number finds a gene whatever it is called; the name finds one
 * without a number, and the rows in which the annotator left the number out, as VEP may for RefSeq transcripts.
 */
export function genePanelCondition(
  { geneSymbols, hgncIds, otherNames = [] }: GenePanelSelection,
  columns: readonly TableColumn[],
): QueryNode | undefined {
  const oneOf = (role: ColumnSemantic, values: (string | number)[]) => among(findColumnByRole(columns, role), values);
  const byPlace = Map.groupBy(otherNames, ({ onlyOn }) => onlyOn);
  const namesOn = (chr?: string) => [...new Set(byPlace.get(chr)?.map(({ name }) => name))];
  const placed = [...byPlace.keys()].flatMap((chr) => {
    const [onChromosome, named] = chr ? [oneOf('CHROMOSOME', [chr]), oneOf('GENE_SYMBOL', namesOn(chr))] : [];
    return onChromosome && named ? allOf([onChromosome, named]) : [];
  });
  const ways = [oneOf('GENE_HGNC_ID', hgncIds), oneOf('GENE_SYMBOL', [...geneSymbols, ...namesOn()]), ...placed].filter(
    (way) => way !== undefined,
  );
  return ways.length > 1 ? { op: 'OR', en: ways } : ways[0];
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

function among(column: TableColumn | undefined, value: (string | number)[]): Condition | undefined {
  if (!column || value.length === 0) return undefined;
  return { column: column.key, operator: column.multiValued ? 'CONTAINS_ANY' : 'IN', value };
}
