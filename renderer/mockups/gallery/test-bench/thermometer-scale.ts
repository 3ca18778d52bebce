/** Neighbouring zones share a bound, which belongs to the lower one. */
export const ZONES = [
  { label: 'Benign', min: -12, max: -7, fill: 'fill-benign', tooltip: 'bg-benign' },
  { label: 'Likely Benign', min: -7, max: -1, fill: 'fill-likely-benign', tooltip: 'bg-likely-benign' },
  { label: 'Uncertain Significance', min: -1, max: 5, fill: 'fill-uncertain', tooltip: 'bg-uncertain' },
  { label: 'Likely Pathogenic', min: 5, max: 9, fill: 'fill-likely-pathogenic', tooltip: 'bg-likely-pathogenic' },
  { label: 'Pathogenic', min: 9, max: 12, fill: 'fill-pathogenic', tooltip: 'bg-pathogenic' },
] as const;

const [LOWEST, HIGHEST] = [-12, 12];

export function classification(score: number): { label: string; tooltip: string } {
  if (score < LOWEST) return ZONES[0];
  if (score > HIGHEST) return { ...ZONES[4], label: 'Oncogenic' };
  return ZONES.find(({ min, max }) => min <= score && score <= max) ?? { label: 'Unknown', tooltip: 'bg-neutral' };
}

/** Where a score lies, in percent of the drawing's width. A score past an end stands at that end. */
export function position(score: number): number {
  const bounded = Math.min(Math.max(score, LOWEST), HIGHEST);
  return 5 + ((bounded - LOWEST) / (HIGHEST - LOWEST)) * 90;
}
