/*
 * Gives each verdict its text colour class; the Record type demands an entry for every level.
 */
import type { PathogenicityLevel } from '#shared/enumerations';

export const VERDICT_COLORS: Record<PathogenicityLevel, string> = {
  Pathogenic: 'text-pathogenic',
  Likely_pathogenic: 'text-likely-pathogenic',
  Uncertain_significance: 'text-uncertain',
  Likely_benign: 'text-likely-benign',
  Benign: 'text-benign',
};
