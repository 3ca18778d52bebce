import type { WorkspaceVariant } from '#shared/workspace';
import { TIER_NUMBERS, type TierNumber, vGene, vTier } from './variant-facts';

export type TriageFilter = 'ALL' | 'UNASSIGNED' | TierNumber;
export type TriageSort = 'TIER' | 'PRIORITY' | 'GENE';

export const FILTER_TABS: readonly { id: TriageFilter; label: string }[] = [
  { id: 'ALL', label: 'All Variants' },
  { id: 'UNASSIGNED', label: 'Unassigned' },
  ...TIER_NUMBERS.map((tier) => ({ id: tier, label: `Tier ${tier}` })),
];

export function filterVariants(
  variants: readonly WorkspaceVariant[],
  filter: TriageFilter,
  showDeleted: boolean,
): WorkspaceVariant[] {
  return variants.filter(
    (variant) =>
      (showDeleted || !variant.isRemoved) && (filter === 'ALL' || filter === (vTier(variant) ?? 'UNASSIGNED')),
  );
}

/** The record holds no measure of priority, so that order is the order of the genes. */
export function sortVariants(variants: readonly WorkspaceVariant[], sortBy: TriageSort): WorkspaceVariant[] {
  const rank = (variant: WorkspaceVariant) => (sortBy === 'TIER' ? (vTier(variant) ?? TIER_NUMBERS.length + 1) : 0);
  return variants.toSorted((a, b) => rank(a) - rank(b) || vGene(a).localeCompare(vGene(b)));
}

export function isFirstOfTier(sorted: readonly WorkspaceVariant[], index: number): boolean {
  const [previous, variant] = [sorted[index - 1], sorted[index]];
  return !previous || !variant || vTier(previous) !== vTier(variant);
}
