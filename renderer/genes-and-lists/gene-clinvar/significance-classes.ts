/** The five columns of the counts, in their order. */
export const SIGNIFICANCE_CLASSES = [
  { member: 'p', code: 'P', short: 'P', label: 'Pathogenic', colour: 'var(--color-pathogenic)' },
  { member: 'lp', code: 'LP', short: 'LP', label: 'Likely pathogenic', colour: 'var(--color-likely-pathogenic)' },
  { member: 'u', code: 'US', short: 'VUS', label: 'VUS', colour: 'var(--color-uncertain)' },
  { member: 'lb', code: 'LB', short: 'LB', label: 'Likely benign', colour: 'var(--color-likely-benign)' },
  { member: 'b', code: 'B', short: 'B', label: 'Benign', colour: 'var(--color-benign)' },
] as const;
