/*
 * Sorts rows into the tiers of one fixed list, whose order is the order of the report's sections.
 * Label, description and colour travel with each group, so screen and exports take them from the
 * same place.
 */
import type { ReportVariantRow } from './report-rows';

// In a report a tier is a statement of significance, and takes the colour of that significance.
const TIERS = [
  { tier: 'TIER_1', label: '1', description: 'Variants of Strong Clinical Significance', color: 'text-pathogenic' },
  {
    tier: 'TIER_2',
    label: '2',
    description: 'Variants of Potential Clinical Significance',
    color: 'text-likely-pathogenic',
  },
  { tier: 'TIER_3', label: '3', description: 'Variants of Unknown Clinical Significance', color: 'text-uncertain' },
  { tier: 'TIER_4', label: '4', description: 'Benign or Likely Benign Variants', color: 'text-benign' },
  { tier: 'TIER_NA', label: 'N/A', description: 'Tier Not Assigned', color: 'text-muted' },
] as const;

export type TierGroup<Row = ReportVariantRow> = (typeof TIERS)[number] & { rows: Row[] };

/** The tiers that have rows, each ordered by gene. */
export function toTierGroups<Row extends { gene: string; tier?: string }>(rows: readonly Row[]): TierGroup<Row>[] {
  // A missing or unrecognised tier falls to TIER_NA, so no row is lost.
  const byTier = Map.groupBy(rows, (row) => TIERS.find(({ tier }) => tier === row.tier)?.tier ?? 'TIER_NA');
  return TIERS.flatMap((tier) => {
    const members = byTier.get(tier.tier);
    // `flatMap` drops the empty array, which leaves out a tier without rows.
    return members ? { ...tier, rows: members.toSorted((a, b) => a.gene.localeCompare(b.gene)) } : [];
  });
}

/**
 * Looks up by label, not by tier: '1' finds a colour, 'TIER_1' gets the muted one.
 */
export function tierColor(label: string): string {
  return TIERS.find((tier) => tier.label === label)?.color ?? 'text-muted';
}
