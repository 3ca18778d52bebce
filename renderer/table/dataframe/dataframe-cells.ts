/*
 * Reads cells from loosely typed rows, writes them as text and turns them into quick filters.
 * Values pass through one conversion, so the text in a filter's label and the value in its
 * condition come from the same cell value.
 */
import type { Condition, StructuredQuery } from '#shared/query-model';
import type { CellScalar, CellValue } from '#shared/table-database';
import { variantText } from '#shared/variant-text';
import { valueText } from '../../query/columns/cell-value';
import { replaceColumnFilter } from '../../query/query-edits';
import type { LooseRow } from '../in-memory/row-matching';
import type { ColumnDescription } from '../in-memory/row-query';

export function isComputed(column: ColumnDescription): boolean {
  return column.type === 'computed';
}

/** Rows made in the page can hold nested records; those count as their JSON text. */
export function cellValue(row: LooseRow, name: string): CellValue {
  const value = row[name];
  return Array.isArray(value) ? value.map(scalar) : scalar(value);
}

function scalar(value: unknown): CellScalar {
  // Undefined counts as null, so a column that the row lacks reads like an empty cell. Zero, false
  // and the empty text are kept as values.
  if (value == null) return null;
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'
    ? value
    : JSON.stringify(value);
}

export function cellText(row: LooseRow, column: ColumnDescription): string {
  if (!isComputed(column)) return valueText(cellValue(row, column.name));
  // A computed column has no stored value to read. The localization is put together from the row's
  // chr, pos, ref and alt, and other computed columns stay blank.
  return column.name === 'localization' ? rowVariantText(row) : '';
}

export function rowVariantText(row: LooseRow): string {
  const text = (name: string) => valueText(cellValue(row, name));
  return variantText({ chr: text('chr'), pos: text('pos'), ref: text('ref'), alt: text('alt') });
}

export function quickFilters(row: LooseRow, { name }: ColumnDescription): { label: string; condition: Condition }[] {
  const value = cellValue(row, name);
  const filter = (label: string, operator: Condition['operator']) => ({
    label,
    condition: { column: name, operator, value },
  });
  const text = valueText(value);
  // A null cell offers no comparison, only the two tests for emptiness.
  return [
    ...(value === null ? [] : [filter(`Equals ${text}`, 'EQUAL'), filter(`Not equals ${text}`, 'NOT_EQUAL')]),
    filter('Is empty', 'EMPTY'),
    filter('Not empty', 'NOT_EMPTY'),
  ];
}

/** The conditions take the place of those that their columns had. */
export function withQuickFilter(query: StructuredQuery, conditions: readonly Condition[]): StructuredQuery {
  // Conditions are grouped first because each replacement clears what its column had. Applied one
  // by one, the second of two conditions on a column would push out the first.
  return [...Map.groupBy(conditions, ({ column }) => column)].reduce(
    (edited, [column, own]) => replaceColumnFilter(edited, column, own),
    query,
  );
}
