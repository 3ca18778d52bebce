import type { Pathogenicity, ReviewVariant } from './variant-review-records';

/** As text colours. A bar, a dot or a filled button takes its own by `bg-current`. */
export const PATHOGENICITY_COLORS: Record<Pathogenicity, string> = {
  P: 'text-pathogenic',
  LP: 'text-likely-pathogenic',
  US: 'text-uncertain',
  LB: 'text-benign',
  B: 'text-benign',
};

export const TIER_SWITCH = [
  { tier: 'Tier 1', color: 'text-pathogenic', fill: 'bg-pathogenic!' },
  { tier: 'Tier 2', color: 'text-likely-pathogenic', fill: 'bg-likely-pathogenic!' },
  { tier: 'Tier 3', color: 'text-uncertain', fill: 'bg-uncertain!' },
  { tier: 'Tier 4', color: 'text-secondary', fill: 'bg-secondary!' },
] as const;

export function frequencyColor(frequency: number): string {
  if (frequency >= 0.01) return 'font-bold text-benign';
  return frequency >= 0.001 ? 'text-benign' : '';
}

/** Homozygotes of a variant that hardly anyone carries are worth a second look. */
export function homozygotesColor(count: number, frequency: number): string {
  if (count > 0 && frequency < 0.001) return 'font-bold text-error';
  return frequency >= 0.01 ? 'text-benign' : 'text-muted';
}

const SHORT_ZYGOSITIES: Record<string, string> = { heterozygous: 'Het', homozygous: 'Hom', hemizygous: 'Hemi' };

export function shortZygosity(zygosity: string): string {
  return SHORT_ZYGOSITIES[zygosity.toLowerCase()] ?? zygosity;
}

/** What part of the reports says so, in percent. Benign reports are left out. */
export function clinvarShares({
  p_reports: p,
  lp_reports: lp,
  us_reports: us,
}: ReviewVariant['clinvar_stats']): { verdict: Pathogenicity; percent: number }[] {
  const total = p + lp + us || 1;
  return [
    { verdict: 'P', percent: (p / total) * 100 },
    { verdict: 'LP', percent: (lp / total) * 100 },
    { verdict: 'US', percent: (us / total) * 100 },
  ];
}
