/*
 * Gives the marks of numbers and the classes of variants the same text colours.
 */
import type { PathogenicityLevel } from '#shared/enumerations';
import { type NumericMark, numericMarks } from './numeric-marks';

export const MARK_COLORS: Record<NumericMark, string> = {
  benign: 'text-benign',
  pathogenic: 'text-pathogenic',
  uncertain: 'text-uncertain',
};

export function significanceColor(type: PathogenicityLevel | undefined): string | undefined {
  // Without value and thresholds only the type can yield a mark, so an undefined type gives no
  // colour.
  const [mark] = numericMarks({ type });
  return mark && MARK_COLORS[mark];
}
