/*
 * Turns variant records into marks with a height, shape and colour, and builds the labelled lines
 * they are read against. An axis and its marks share one height function, significanceY,
 * logFreqToY or logScoreToY, so a change to one of these moves both together. Positions stay in
 * bases: nothing here knows the view, and pixels come in when the marks are drawn.
 */
import type { VariantImpact } from '#shared/enumerations';
import type { KnownRegion, PathogenicRegion, SeenVariant } from '#shared/region-data';
import {
  clinvarCircleRadius,
  freqImpactColor,
  impactFillColor,
  impactStrokeColor,
  logFreqToY,
  significanceY,
  type VariantShape,
  variantShape,
} from '../track-kit/track-marks';

/** A variant at its height in a track. */
export interface VariantMark {
  pos: number;
  /** Where it stands in a drawing that leaves out or adds bases. */
  x?: number;
  y: number;
  /** Where its stem begins. */
  footY?: number;
  shape: VariantShape;
  radius: number;
  fill: string;
  stroke?: string;
  /** Written into it. */
  count?: number;
}

export interface AxisLine {
  label: string;
  y: number;
  color?: string;
  /** It shares its line with the one before. */
  isLabelBelow?: boolean;
}

const HEIGHT = 100;
/**
 * Most severe first, since clinvarMarks takes the first of these that occurs in a group.
 */
const IMPACTS: readonly VariantImpact[] = ['HIGH', 'MODERATE', 'LOW', 'MODIFIER'];
/**
 * In SVG a later mark covers an earlier one, so this order decides which stays visible. A
 * significance not listed has the index -1 and is drawn first.
 */
const DRAWING_ORDER = ['Pathogenic', 'Likely_pathogenic', 'Benign', 'Likely_benign', 'Uncertain_significance'];

export const SIGNIFICANCE_AXIS: readonly AxisLine[] = Object.entries({
  Pathogenic: 'pathogenic',
  'Likely pathogenic': 'likely-pathogenic',
  Uncertain: 'faint',
  'Likely benign': 'likely-benign',
  Benign: 'benign',
}).map(([label, color]) => ({ label, y: significanceY(label), color: `var(--color-${color})` }));

/**
 * The label is also the value: Number('1e-3') is 0.001.
 */
export const FREQUENCY_AXIS: readonly AxisLine[] = ['1.0', '0.1', '0.01', '1e-3', '1e-4', '1e-5', '1e-6'].map(
  (label) => ({ label, y: logFreqToY(Number(label), HEIGHT) }),
);

/**
 * The index serves as the exponent: '1k' is at 3, so it stands for 10 ** 3 at the height 100 - 100
 * * 3 / 4 = 25.
 */
export const SAMPLES_AXIS: readonly AxisLine[] = [
  ...['1', '10', '100', '1k', '10k'].map((label, power) => ({ label, y: logScoreToY(10 ** power) })),
  { label: '0', y: logScoreToY(0), isLabelBelow: true },
];

/**
 * Four powers of ten fill the height, from 1 at 100 to 10,000 at 0. The logarithm of 0 is
 * -Infinity, which the maximum lifts to 0, so no carriers and one carrier share the bottom line.
 */
function logScoreToY(count: number): number {
  return HEIGHT - HEIGHT * Math.max(0, Math.log10(count) / 4);
}

/** One circle for the variants of a position that share their significance, coloured by the most severe of them. */
export function clinvarMarks(variants: readonly PathogenicRegion[]): VariantMark[] {
  const rank = ({ significanceLevel }: PathogenicRegion) => DRAWING_ORDER.indexOf(significanceLevel);
  const ordered = variants.toSorted((a, b) => rank(a) - rank(b) || a.start - b.start);
  // A Map keeps its keys in the order of their first appearance, so the groups stay sorted.
  const groups = Map.groupBy(ordered, ({ start, significanceLevel }) => `${start} ${significanceLevel}`);
  return [...groups.values()].flatMap((group) => {
    const [first] = group;
    if (!first) return [];
    const impact = IMPACTS.find((severity) => group.some((one) => one.impact === severity)) ?? first.impact;
    return {
      pos: first.start,
      y: significanceY(first.significanceLevel),
      footY: significanceY('Uncertain_significance'),
      shape: 'circle',
      radius: clinvarCircleRadius(group.length),
      fill: impactFillColor(impact),
      stroke: impactStrokeColor(impact),
      count: group.length > 1 ? group.length : undefined,
    };
  });
}

/**
 * A frequency of 0 has no place on a logarithmic axis and is left out.
 */
export function frequencyMarks(variants: readonly KnownRegion[]): VariantMark[] {
  return variants
    .filter(({ frequency }) => frequency > 0)
    .map(({ start, ref, alt, frequency, impact }) => ({
      pos: start,
      y: logFreqToY(frequency, HEIGHT),
      shape: variantShape(ref, alt),
      radius: 4,
      fill: freqImpactColor(impact),
    }));
}

/**
 * A count of 0 keeps its mark, which then sits on its own foot.
 */
export function sampleMarks(variants: readonly SeenVariant[]): VariantMark[] {
  return variants.map(({ start, ref, alt, allHQandLQ }) => ({
    pos: start,
    y: logScoreToY(allHQandLQ.size),
    footY: HEIGHT,
    shape: variantShape(ref, alt),
    radius: 4,
    fill: freqImpactColor('MODERATE'),
    stroke: 'var(--color-primary)',
  }));
}
