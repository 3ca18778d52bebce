import type { PathogenicityLevel } from '#shared/enumerations';

/** With `precision` significant digits, trailing zeros included; without one, in plain form. */
export function numericText(value: number | null | undefined, precision?: number): string {
  if (value === undefined) return '';
  if (value === null) return 'N/A';
  return precision && precision > 0 ? value.toPrecision(precision) : String(value);
}

export type NumericMark = 'benign' | 'pathogenic' | 'uncertain';

export interface NumericReading {
  value?: number | null;
  /** Benign beyond this threshold. */
  benign?: number;
  /** Pathogenic up to this one. */
  pathogenic?: number;
  type?: PathogenicityLevel;
  /** -1 where higher is more pathogenic. */
  multiplier?: number;
}

export function numericMarks({ value, benign, pathogenic, type, multiplier = 1 }: NumericReading): NumericMark[] {
  const directed = (value ?? 0) * multiplier;
  const marks: NumericMark[] = [];
  if ((benign != null && directed > benign * multiplier) || type === 'Benign' || type === 'Likely_benign')
    marks.push('benign');
  if (
    (pathogenic != null && directed <= pathogenic * multiplier) ||
    type === 'Pathogenic' ||
    type === 'Likely_pathogenic'
  )
    marks.push('pathogenic');
  if (type === 'Uncertain_significance') marks.push('uncertain');
  return marks;
}
