export type SheetCell = string | number | boolean | null;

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
  return typeof value === 'string' || typeof value === 'boolean' ? value : JSON.stringify(value);
}

const MAX_WORKBOOK_TEXT = 32_767;

/** The writer accepts a longer text, but spreadsheet programs then take the file for damaged. */
export function assertFitsWorkbook(sheet: readonly SheetCell[][]): void {
  for (const line of sheet) {
    const index = line.findIndex((cell) => typeof cell === 'string' && cell.length > MAX_WORKBOOK_TEXT);
    if (index < 0) continue;
    throw new Error(
      `A value of "${sheet[0]?.[index]}" is too long for an XLSX cell. Export as CSV, or hide that column.`,
    );
  }
}

export function toCsv(sheet: readonly SheetCell[][]): string {
  return sheet.map((line) => `${line.map(toCsvField).join(',')}\r\n`).join('');
}

function toCsvField(cell: SheetCell): string {
  const text = String(cell ?? '');
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
