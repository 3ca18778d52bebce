import type { CarrierGroupName, SamplesByVariantResult, SamplesGroup } from '#shared/api/carriers';
import type { VariantPosition } from '#shared/variant-record';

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
      return concat(names.flatMap((name) => found[name] ?? []));
    };
    const [hom, het] = [joined('Hom'), joined('Het')];
    return { type, label, hom, het, size: hom.size + het.size };
  });
}

function concat(groups: SamplesGroup[]): Required<SamplesGroup> {
  const sum = (count: 'size' | 'userListSize') => groups.reduce((total, group) => total + (group[count] ?? 0), 0);
  return {
    samples: groups.flatMap(({ samples }) => samples ?? []),
    size: sum('size'),
    userListSize: sum('userListSize'),
    hasMore: groups.some(({ hasMore }) => hasMore),
  };
}

/** The first variant in a text, such as "1-17538-C-A" or "chr1:17538 c>a". */
export function parsePosition(text: string): VariantPosition | undefined {
  const [, name, pos, ref, alt] = /\b(\w+)[-:,/\s]+(\d+)[-:,/\s.]+([ACGT]+)[-:,/\s>]+([ACGT]+)/i.exec(text) ?? [];
  if (!name || !ref || !alt) return undefined;
  return { genome: 'hg38', ref, alt, pos: Number(pos), chr: name.replace(/^chr/, '') };
}
