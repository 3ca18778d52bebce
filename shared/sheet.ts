import { isDecimal } from '#shared/decimal';

export type SheetCell = string | number | boolean | null;

export function toCsv(sheet: readonly SheetCell[][]): string {
  return sheet.map((line) => `${line.map(toCsvField).join(',')}\r\n`).join('');
}

/** To a spreadsheet program such a text is a formula, which can send the sheet's other cells elsewhere. */
const FORMULA = /^([=@\t\r]|[+-].)/s;

function toCsvField(cell: SheetCell): string {
  const plain = String(cell ?? '');
  const text = FORMULA.test(plain) && !isDecimal(plain) ? `'${plain}` : plain;
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

const MAX_WORKBOOK_TEXT = 32_767;

/** Why a sheet, its headings first, cannot be a workbook: spreadsheet programs take one with a longer text for damaged. */
export function workbookRefusal(sheet: readonly SheetCell[][]): string | undefined {
  for (const line of sheet) {
    const index = line.findIndex((cell) => typeof cell === 'string' && cell.length > MAX_WORKBOOK_TEXT);
    if (index < 0) continue;
    return `A value of "${sheet[0]?.[index]}" is too long for an XLSX cell. Export as CSV, or hide that column.`;
  }
  return undefined;
}
