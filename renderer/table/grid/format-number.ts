/*
 * Turns a numeric cell into text by its column's format. A value that decimalOf cannot read falls
 * back to valueText; the others pass through the special cases from top to bottom, and what
 * remains is formatted by size. The formatters are built once, when the module loads, and shared
 * by all calls.
 */
import type { ColumnNumberFormat } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import { decimalOf, valueText } from '../../query/columns/cell-value';

// Making a formatter costs a hundred times more than using one.
const formatter = (options: Intl.NumberFormatOptions) =>
  new Intl.NumberFormat('en-US', { signDisplay: 'negative', ...options });
const digits = (minimumFractionDigits: number, maximumFractionDigits: number) =>
  formatter({ minimumFractionDigits, maximumFractionDigits });

/**
 * With signDisplay 'negative', -0.4 rounds to "0", not "-0".
 */
const WHOLE = digits(0, 0);
const PLAIN = digits(0, 3);
/**
 * Below 1, fixed decimals would lose small values: 0.00012345 becomes "0.000123".
 */
const THREE_SIGNIFICANT = formatter({ maximumSignificantDigits: 3 });
/**
 * The percent style multiplies by 100, so 0.1234 becomes "12.34%".
 */
const PERCENT = formatter({ style: 'percent', minimumFractionDigits: 2, useGrouping: false });
const DECIMALS = new Map<ColumnNumberFormat, Intl.NumberFormat>([
  ['DECIMAL', digits(2, 4)],
  ['DECIMAL_0_1', digits(4, 4)],
  ['DECIMAL_0_1_HIGH_PRECISION', digits(6, 8)],
]);

/** The text of a numeric cell. What is not a number is shown as it is. */
export function formatNumber(value: CellValue | undefined, { format }: { format: ColumnNumberFormat }): string {
  const number = decimalOf(value);
  if (number === undefined) return valueText(value);
  if (format === 'INTEGER') return WHOLE.format(number);
  if (format === 'SCIENTIFIC') return number.toExponential(2);
  if (format === 'PERCENTAGE') return number === 0 ? '0.0%' : PERCENT.format(number);

  const decimals = DECIMALS.get(format);
  if (number === 0) return decimals ? '0.0' : '0';
  // Zero has to be handled before this line, or it would come out as "0.00e+0".
  if (Math.abs(number) < 1e-98) return number.toExponential(2);
  return (Math.abs(number) < 1 ? THREE_SIGNIFICANT : (decimals ?? PLAIN)).format(number);
}
