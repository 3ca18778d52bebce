// How the value fields of all filter editors are read.
import { decimalOf } from './columns/cell-value';

/** One thousand to some, one to others. */
const GROUPED_THOUSANDS = /^\s*[+-]?[1-9]\d{0,2},\d{3}\s*$/;

export const NUMBER_FORMAT_ERROR = 'Invalid number format. Use format like 12.3 or 12,3';

/** Takes a decimal comma, and nothing after the number. */
export function parseNumber(text: string): number | undefined {
  return GROUPED_THOUSANDS.test(text) ? undefined : decimalOf(text.replace(',', '.'));
}

/**
 * The items of a list of numbers. "02" is none: it is the rest of "0,02". Nor is "000", which is that of a "1,000": this
 * stays one item and no number.
 */
export function parseNumberList(text: string): string[] {
  return parseCSVLine(text.replace(/(?<![\d."])(\d{1,3}(,\d{3})*,0\d\d(,\d{3})*|\d+,0\d+)(?![\d.])/g, '"$&"'));
}

/** The items between commas or line breaks, trimmed and without the empty ones. Double quotes keep an item whole. */
export function parseCSVLine(text: string): string[] {
  return [...text.matchAll(/\s*"((?:[^"]|"")*)"[^\S\n]*(?=[,\n]|$)|[^,\n]+/g)].flatMap(
    ([item, quoted]) => quoted?.replaceAll('""', '"') ?? (item.trim() || []),
  );
}

/** What `parseCSVLine` reads as these items. */
export function writeCSVLine(items: readonly string[]): string {
  return items.map((item) => (/[,\n"]|^\s|\s$|^$/.test(item) ? `"${item.replaceAll('"', '""')}"` : item)).join(', ');
}
