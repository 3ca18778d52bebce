/*
 * Joins the groups of carriers in a search result into four overlapping sets, and reads a variant
 * out of typed text. For each set `carrierSets` builds group names such as popHetHq from origin,
 * genotype and quality, and `concat` merges the groups found under them, in that order.
 */
import type { CarrierGroupName, SamplesByVariantResult, SamplesGroup } from '#shared/api/carriers';
import { mainChromosome } from '#shared/genome-build';
import type { VariantPosition } from '#shared/variant-record';
import { findVariant } from '#shared/variant-text';

/** The sets of carriers that can be listed. */
const CARRIER_SETS = [
  { type: 'populationHQ', label: 'PP-HQ', origins: ['pop'], qualities: ['Hq'] },
  { type: 'populationHQandLQ', label: 'PP-HQ&LQ', origins: ['pop'], qualities: ['Hq', 'Lq'] },
  { type: 'allHQ', label: 'All-HQ', origins: ['pop', 'oth'], qualities: ['Hq'] },
  { type: 'allHQandLQ', label: 'All-HQ&LQ', origins: ['pop', 'oth'], qualities: ['Hq', 'Lq'] },
] as const;

export type CarrierSetType = (typeof CARRIER_SETS)[number]['type'];

export function carrierSets(found: SamplesByVariantResult) {
  return CARRIER_SETS.map(({ type, label, origins, qualities }) => {
    const joined = (genotype: 'Hom' | 'Het') => {
      const names = origins.flatMap((origin) =>
        qualities.map((quality): CarrierGroupName => `${origin}${genotype}${quality}`),
      );
      // A group that the result lacks adds nothing. With popHetHq of size 1 and popHomLq of size
      // 2, PP-HQ&LQ has hom 2, het 1 and size 3.
      return concat(names.flatMap((name) => found[name] ?? []));
    };
    const [hom, het] = [joined('Hom'), joined('Het')];
    return { type, label, hom, het, size: hom.size + het.size };
  });
}

function concat(groups: SamplesGroup[]): Required<SamplesGroup> {
  // A group without a count adds 0, even if it lists samples.
  const sum = (count: 'size' | 'userListSize') => groups.reduce((total, group) => total + (group[count] ?? 0), 0);
  return {
    samples: groups.flatMap(({ samples }) => samples ?? []),
    size: sum('size'),
    userListSize: sum('userListSize'),
    hasMore: groups.some(({ hasMore }) => hasMore),
  };
}

/** The first variant in a text. */
export function parsePosition(text: string): VariantPosition | undefined {
  const variant = findVariant(text);
  const chr = variant && mainChromosome(variant.chr);
  // The genome is set here and not read from the text.
  return chr ? { ...variant, chr, genome: 'hg38' } : undefined;
}
