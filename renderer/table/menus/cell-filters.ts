/*
 * Builds the filters that a cell's menu offers, each with a ready condition on the cell's column.
 * The column's type and the presence of a value decide which ones appear.
 */
import type { Operator } from '#shared/enumerations';
import type { Condition } from '#shared/query-model';
import type { CellValue } from '#shared/table-database';
import { valueText } from '../../query/columns/cell-value';
import { isNumericColumnType, type TableColumn } from '../../query/columns/table-column';
import { comparisonWith } from '../../query/operators';

export interface CellFilter {
  /**
   * Also serves as the menu's tracking key, so it must be unique within one cell's list.
   */
  symbol: string;
  label: string;
  condition: Condition;
}

/** The one-click filters of a cell. */
export function cellFilters(column: TableColumn, value: CellValue | undefined): CellFilter[] {
  // Every condition is built with the cell's value, even for EMPTY and NOT_EMPTY. For a null
  // value, EQUAL comes back as EMPTY.
  const filter = (symbol: string, label: string, operator: Operator): CellFilter => ({
    symbol,
    label,
    condition: comparisonWith(column.key, operator, value),
  });
  const quoted = `"${valueText(value)}"`;
  // Nothing is more or less than a missing value.
  const isMissing = value == null;

  const filters = [filter('=', `Equals ${quoted}`, 'EQUAL')];
  // A missing value in a multi-valued column gets neither of these.
  if (!column.multiValued) filters.push(filter('≠', `Not equals ${quoted}`, 'NOT_EQUAL'));
  else if (!isMissing) filters.push(filter('∋', `Contains any of ${quoted}`, 'CONTAINS_ANY'));
  if (isNumericColumnType(column.columnType) && !isMissing) {
    filters.push(
      filter('>', `Greater than ${quoted}`, 'GREATER_THAN'),
      filter('<', `Less than ${quoted}`, 'LESS_THAN'),
    );
  }
  return [
    ...filters,
    filter('∃', `Not empty in "${column.name}"`, 'NOT_EMPTY'),
    filter('∅', `Empty in ${column.name}`, 'EMPTY'),
  ];
}
