import { clamp } from '../../frame/format/clamp';

/** Four decimals, or as many as three significant digits need. */
export function formatAf(value: number | null | undefined): string {
  if (value == null) return '-';
  if (value === 0) return '0';
  const decimals = value >= 0.001 ? 4 : clamp(2 - Math.floor(Math.log10(value)), 4, 100);
  return value.toFixed(decimals).replace(/\.?0+$/, '');
}

export function formatSignificant(value: number | null | undefined, digits = 3): string {
  return value?.toPrecision(digits) ?? '';
}
