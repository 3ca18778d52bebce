export type SheetCell = string | number | boolean | null;

export function toCsv(sheet: readonly SheetCell[][]): string {
  return sheet.map((line) => `${line.map(toCsvField).join(',')}\r\n`).join('');
}

function toCsvField(cell: SheetCell): string {
  const text = String(cell ?? '');
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
