import type { ColumnSemantic, WorkspaceVariantType } from '#shared/enumerations';
import { variantText } from '#shared/variant-text';
import { type RowValues, valueText } from '../../query/columns/cell-value';
import { getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import { buildRangeId, hasStretch, isRangeBasedVariantType, rangeOf } from '../../table/rows/variant-type';

/** What the variant page ("1-12345-A-G") or the CNV page ("del:7:100-200") is asked for. The alleles tell if there is none. */
export function detailsIdOf(columns: readonly TableColumn[], row: RowValues, type: WorkspaceVariantType): string {
  const text = textByRole(columns, row);
  if (isRangeBasedVariantType(type) && hasStretch({ ...rangeOf(columns, row), alt: text('ALTERNATE_ALLELE') })) {
    return buildRangeId(columns, row);
  }
  return variantText({
    chr: text('CHROMOSOME'),
    pos: text('POSITION') || text('START'),
    ref: text('REFERENCE_ALLELE'),
    alt: text('ALTERNATE_ALLELE'),
  });
}

/** From the identifying columns alone. Of 50 bases and more, only the other columns tell whether it is structural. */
export function smallVariantIdOf(
  columns: readonly TableColumn[],
  identifiers: RowValues,
  tableType: WorkspaceVariantType,
): string | undefined {
  if (isRangeBasedVariantType(tableType)) return undefined;
  const id = detailsIdOf(columns, identifiers, tableType);
  return /^[^-]+-\d+(-[ACGT]{1,49}){2}$/i.test(id) ? id : undefined;
}

export function locusOf(columns: readonly TableColumn[], row: RowValues): string {
  const text = textByRole(columns, row);
  return `${text('CHROMOSOME')}:${text('POSITION') || text('START')}`;
}

function textByRole(columns: readonly TableColumn[], row: RowValues) {
  return (role: ColumnSemantic) => valueText(getValueByRole(columns, row, role));
}
