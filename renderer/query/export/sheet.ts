import { isRecord } from '#shared/json';
import type { SheetCell } from '#shared/sheet';

/** Values by heading. A map keeps a heading such as "1001" in its place; an object moves it to the front. */
export type ExportRow = ReadonlyMap<string, unknown> | object;

/** The headings in the order in which they first occur, then one line for each row. */
export function toSheet(rows: readonly ExportRow[]): SheetCell[][] {
  const maps = rows.map((row): ReadonlyMap<string, unknown> =>
    row instanceof Map ? row : new Map(Object.entries(row)),
  );
  const headings = [...new Set(maps.flatMap((row) => [...row.keys()]))];
  return [headings, ...maps.map((row) => headings.map((heading) => toCell(row.get(heading))))];
}

function toCell(value: unknown): SheetCell {
  if (value == null) return null;
  if (Array.isArray(value)) return value.map(toCell).join(', ');
  // A workbook that holds NaN or Infinity as a number does not open.
  if (typeof value === 'number') return Number.isFinite(value) ? value : String(value);
  if (isRecord(value) && typeof value['name'] === 'string') return value['name'];
  return typeof value === 'string' || typeof value === 'boolean' ? value : JSON.stringify(value);
}
