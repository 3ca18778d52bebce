// Databases name their columns freely, so whatever must understand a row finds its columns by role.
import type { ColumnSemantic } from '#shared/enumerations';
import { columnCalled, mistakenTotal } from '#shared/column-names';
import type { CellValue } from '#shared/table-database';
import { type RowValues, valueText } from './cell-value';
import type { TableColumn } from './table-column';

/** The first in the configuration's order: moving the mother's genotype to the front must not make it the child's. */
export function findColumnByRole(columns: readonly TableColumn[], role: ColumnSemantic): TableColumn | undefined {
  return columnsInOrder(columns.filter((column) => column.configEntry?.role === role))[0];
}

/** The configuration's order, however the user has arranged them. */
export function columnsInOrder(columns: readonly TableColumn[]): TableColumn[] {
  return columns.toSorted((a, b) => (a.configIndex ?? 0) - (b.configIndex ?? 0));
}

/** As the backend reads a name. */
export function findColumnByKey(columns: readonly TableColumn[], typed: string): TableColumn | undefined {
  return columnCalled(namedColumns(columns), typed)?.column;
}

/** The columns that somebody may mean who types a name under which the caller counts among the file's people. */
export function columnsMeantBy(columns: readonly TableColumn[], typed: string): TableColumn[] {
  const { frequency, ofPeople = [] } = mistakenTotal(namedColumns(columns), typed) ?? {};
  return (frequency ? [frequency] : ofPeople).map(({ column }) => column);
}

const namedColumns = (columns: readonly TableColumn[]) =>
  columnsInOrder(columns).map((column) => ({ ...column.configEntry, name: column.key, label: column.name, column }));

/** Under the name by which it is known outside the file. */
export function getValueByRole(
  columns: readonly TableColumn[],
  row: RowValues,
  role: ColumnSemantic,
): CellValue | undefined {
  const column = findColumnByRole(columns, role);
  const value = column && row[column.key];
  return column?.configEntry?.mitochondrionNames?.[String(value)] ?? value;
}

/** "chr1:12345-A>G", else "chr2:1000-2000", else as much as the chromosome. */
export function buildVariantDisplay(columns: readonly TableColumn[], row: RowValues): string {
  const valueOf = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const place = [valueOf('CHROMOSOME'), valueOf('POSITION')].map(valueText);
  // A record that names no other allele, such as that of a repeat of normal length, still has its place.
  return variantIdentifier(valueOf) ?? (place.every(Boolean) ? place.join(':') : valueText(valueOf('CHROMOSOME')));
}

export function variantIdentifier(valueOf: (role: ColumnSemantic) => CellValue | undefined): string | undefined {
  const text = (role: ColumnSemantic) => valueText(valueOf(role));
  const has = (...roles: ColumnSemantic[]) => roles.every((role) => valueOf(role) != null);
  const chromosome = text('CHROMOSOME');
  if (!chromosome) return undefined;
  if (has('POSITION', 'REFERENCE_ALLELE', 'ALTERNATE_ALLELE')) {
    return `${chromosome}:${text('POSITION')}-${text('REFERENCE_ALLELE')}>${text('ALTERNATE_ALLELE')}`;
  }
  return has('START', 'END') ? `${chromosome}:${text('START')}-${text('END')}` : undefined;
}
