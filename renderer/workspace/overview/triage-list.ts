import { TIER_NUMBERS, type TierNumber } from './variant-facts';

export type TriageFilter = 'ALL' | 'UNASSIGNED' | TierNumber;
export type TriageSort = 'TIER' | 'PRIORITY' | 'GENE';

/** What filters and orders a variant on a triage board. */
export interface Triaged {
  gene: string;
  tier: TierNumber | undefined;
  isRemoved: boolean;
  /** Somebody was still writing about it when it was removed. */
  holdsText?: boolean;
}

export const FILTER_TABS: readonly { id: TriageFilter; label: string }[] = [
  { id: 'ALL', label: 'All Variants' },
  { id: 'UNASSIGNED', label: 'Unassigned' },
  ...TIER_NUMBERS.map((tier) => ({ id: tier, label: `Tier ${tier}` })),
];

export function filterVariants<Variant extends Triaged>(
  variants: readonly Variant[],
  filter: TriageFilter,
  showDeleted: boolean,
): Variant[] {
  return variants.filter(
    ({ tier, isRemoved, holdsText }) =>
      (showDeleted || !isRemoved || holdsText) && (filter === 'ALL' || filter === (tier ?? 'UNASSIGNED')),
  );
}

/** The greater priority stands first. Where all have the same, that order is the order of the genes. */
export function sortVariants<Variant extends Triaged>(
  variants: readonly Variant[],
  sortBy: TriageSort,
  priorityOf: (variant: Variant) => number,
): Variant[] {
  const rank = ({ tier }: Variant) => (sortBy === 'TIER' ? (tier ?? TIER_NUMBERS.length + 1) : 0);
  const priority = (variant: Variant) => (sortBy === 'GENE' ? 0 : priorityOf(variant));
  return variants.toSorted((a, b) => rank(a) - rank(b) || priority(b) - priority(a) || a.gene.localeCompare(b.gene));
}

export function isFirstOfTier(sorted: readonly Triaged[], index: number): boolean {
  const [previous, variant] = [sorted[index - 1], sorted[index]];
  return !previous || !variant || previous.tier !== variant.tier;
}
