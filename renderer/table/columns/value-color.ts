import type { CellValue } from '#shared/table-database';
import { decimalOf } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';

/** The colour that the column's rule gives a value, or the empty text. */
export function getValueColorClass(value: CellValue | undefined, { colorRule }: TableColumn): string {
  if (!colorRule) return '';

  // Unlike in a cell's text, null reads "null" here, and a missing value equals nothing.
  const exact =
    value === undefined ? undefined : colorRule.valueColors?.find((entry) => `${entry.value}` === String(value));
  const entry = exact ?? colorRule.valueColors?.find((candidate) => candidate.value === '*');
  if (entry) return entry.color;

  const number = decimalOf(value);
  if (colorRule.type !== 'THRESHOLD' || number === undefined) return '';
  const thresholds = colorRule.colorThresholds?.toSorted((a, b) => b.value - a.value);
  return thresholds?.find((threshold) => threshold.value <= number)?.colorClass ?? '';
}

const THEME_COLORS = new Map([
  ['green', 'success'],
  ['red', 'error'],
  ['orange', 'likely-pathogenic'],
  ['yellow', 'uncertain'],
  ['blue', 'info'],
  ['gray', 'muted'],
  ['grey', 'muted'],
]);

/**
 * A rule's colour as CSS. Common names take the theme's shade, which is legible in light and dark.
 * As the fallback of a variable, a text that names no colour inherits instead of leaving an earlier colour behind.
 */
export function cssColor(color: string): string {
  if (!color) return '';
  return `var(--color-${THEME_COLORS.get(color) ?? color.replace(/[^\w-]/g, '_')}, ${color})`;
}
