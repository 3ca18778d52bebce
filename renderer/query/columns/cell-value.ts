import { isDecimal } from '#shared/decimal';
import type { CellValue } from '#shared/table-database';

/** Databases number their rows; rows made in the page may carry a text. */
export type RowId = number | string;

/** A row's values by column key. */
export type RowValues = Readonly<Record<string, CellValue | undefined>>;

export type TableRow = RowValues & { readonly _row_number: RowId };

/** A value as a cell shows it: nothing for no value, a list joined by commas. */
export function valueText(value: CellValue | undefined): string {
  return value == null ? '' : String(value);
}

/** The number that a value's text spells. `Number` alone would read a blank or an empty list as 0. */
export function decimalOf(value: CellValue | undefined): number | undefined {
  const text = valueText(value);
  return isDecimal(text.trim()) ? Number(text) : undefined;
}
