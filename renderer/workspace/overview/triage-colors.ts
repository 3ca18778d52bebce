/*
 * Maps tiers, variant types and removal to Tailwind classes. The names are written out in full
 * because Tailwind finds classes by scanning the source and would miss names joined at run time.
 */
import type { TierNumber } from './variant-facts';

const TIER_FILLS = { 1: 'bg-tier-1', 2: 'bg-tier-2', 3: 'bg-tier-3', 4: 'bg-tier-4' };

export function getTierBgClass(tier: TierNumber | undefined): string {
  return tier ? `${TIER_FILLS[tier]} text-white` : '';
}

const TYPE_COLORS: Partial<Record<string, string>> = {
  SNV: 'text-success',
  SNP: 'text-success',
  INDEL: 'text-accent',
  CNV: 'text-warning',
  SV: 'text-error',
};

/**
 * Types outside the table, such as `ROH` or `UNK`, are muted.
 */
export function getTypeClass(variantClass: string): string {
  return TYPE_COLORS[variantClass] ?? 'text-muted';
}

const CARD_STYLES = {
  1: 'border-l-4 border-l-tier-1 shadow-xs hover:shadow-md',
  2: 'border-l-4 border-l-tier-2 shadow-xs hover:shadow-md',
  3: 'border-l-4 border-l-tier-3 shadow-xs hover:shadow-md',
  4: 'bg-base-200 opacity-60 focus-within:opacity-100 hover:opacity-100',
};

/**
 * Removal is tested before the tier and so overrides it.
 */
export function getCardStyleClass(tier: TierNumber | undefined, isRemoved: boolean): string {
  if (isRemoved) return 'bg-base-200';
  return tier ? CARD_STYLES[tier] : 'shadow-xs hover:border-muted';
}
