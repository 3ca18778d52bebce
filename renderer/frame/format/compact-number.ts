/**
 * Shortens numbers for display, large ones by a suffix and fractions by their digits. The sizes
 * run from large to small because the first that fits is taken.
 */
const SUFFIXES = [
  [1e9, 'G'],
  [1e6, 'M'],
  [1e3, 'k'],
] as const;

/** 1234 as "1.2k". */
export function formatWithSuffix(value: number): string {
  const step = SUFFIXES.find(([size]) => value >= size);
  // The step is chosen before rounding, so 999950 gives "1000.0k".
  return step ? (value / step[0]).toFixed(1) + step[1] : String(value);
}

/** Significant digits below 1, decimal places from 1 on; never an exponent for a small number. */
export function formatCompactDecimal(value: number, digits = 3): string {
  if (Number.isInteger(value)) return String(value);
  const places = digits > 0 ? digits : 3;
  if (Math.abs(value) >= 1) return String(Number(value.toFixed(places)));

  const [mantissa = '', exponent] = value.toPrecision(places).split('e-');
  if (!exponent) return mantissa;
  const significant = mantissa.replace(/\D/g, '').replace(/0+$/, '');
  // 1.5e-7 at 3 digits splits into "1.50" and 7: six zeros and then "15" give 0.00000015.
  return `${value < 0 ? '-' : ''}0.${'0'.repeat(Number(exponent) - 1)}${significant}`;
}
