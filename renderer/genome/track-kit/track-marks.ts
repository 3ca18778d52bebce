// Where the marks of variants stand in their tracks, and how they look. Colours are CSS values.
import { clamp } from '../../frame/format/clamp';
import { trackColor } from './color-ranges';

export type VariantShape = 'insertion' | 'deletion' | 'circle';

const UNCERTAIN_Y = 60;
const SIGNIFICANCE_YS: Record<string, number> = {
  Pathogenic: 20,
  Likely_pathogenic: 40,
  Likely_benign: 80,
  Benign: 100,
};

const CLINVAR_HUES: Record<string, string> = { HIGH: 'red', MODERATE: 'orange', LOW: 'green', MODIFIER: 'blue' };
const FREQUENCY_HUES: Record<string, string> = { HIGH: 'red', MODERATE: 'yellow', LOW: 'green', MODIFIER: 'green' };

export function significanceY(level: string): number {
  return SIGNIFICANCE_YS[level.replace(' ', '_')] ?? UNCERTAIN_Y;
}

export function impactFillColor(impact = ''): string {
  return trackColor(CLINVAR_HUES[impact] ?? 'grey');
}

export function impactStrokeColor(impact?: string): string {
  return `color-mix(in srgb, ${impactFillColor(impact)} 75%, var(--color-black))`;
}

export function freqImpactColor(impact = ''): string {
  return trackColor(FREQUENCY_HUES[impact] ?? 'grey');
}

export function clinvarCircleRadius(count: number, min = 5, max = 15): number {
  return min + ((clamp(count, 1, 5) - 1) * (max - min)) / 4;
}

/** 1 lies at the top and 0.00001 at `height`; rarer variants lie below it. */
export function logFreqToY(frequency: number, height: number): number {
  return height - ((Math.log10(frequency) + 5) / 5) * height;
}

export function variantShape(ref = '', alt = ''): VariantShape {
  if (ref.length === alt.length) return 'circle';
  return ref.length < alt.length ? 'insertion' : 'deletion';
}

/** A triangle that points up for an insertion, and down otherwise. */
export function variantPath(x: number, y: number, shape: VariantShape): string {
  const toTip = shape === 'insertion' ? -4 : 4;
  return `M ${x - 4} ${y - toTip} L ${x} ${y + toTip} L ${x + 4} ${y - toTip} Z`;
}
