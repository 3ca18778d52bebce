import type { RegionRequest } from '#shared/local-import';
import { readRegion } from '#shared/variant-text';

export type CoordinateMode = 'one-based-inclusive' | 'zero-based-half-open';

/** 1-based with both ends included. Null for a text that is no region, such as a gene symbol. */
export function parseRegion(text: string): RegionRequest | null {
  const region = readRegionForm(text);
  if (region && !(hasWholeEnds(region) && region.start >= 1 && region.start <= region.end)) {
    throw new Error('Region coordinates must satisfy 1 <= start <= end.');
  }
  return region;
}

/** 0-based with the end excluded, whichever way it was typed. Null for a text that is no region. */
export function parseBedRegion(text: string, mode: CoordinateMode): RegionRequest | null {
  const region = readRegionForm(text);
  if (!region) return null;
  if (!hasWholeEnds(region)) throw new Error('Region coordinates must be integers.');

  const { start, end, label } = region;
  if (mode === 'one-based-inclusive') {
    if (start < 1 || start > end) throw new Error('1-based coordinates must satisfy 1 <= start <= end.');
    return { ...region, start: start - 1, label: `${label} (1-based inclusive)` };
  }
  if (start >= end) throw new Error('BED coordinates must satisfy 0 <= start < end.');
  return { ...region, label: `${label} (0-based half-open)` };
}

function readRegionForm(text: string): Required<RegionRequest> | null {
  const label = text.trim();
  const { chr, start = 0, end } = readRegion(label) ?? {};
  // "NKX2-5" is a gene.
  return chr && end !== undefined && /^\S+:\S+$/.test(label) ? { chromosome: chr, start, end, label } : null;
}

function hasWholeEnds({ start, end }: RegionRequest): boolean {
  return Number.isSafeInteger(start) && Number.isSafeInteger(end);
}
