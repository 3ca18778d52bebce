// Protein features on the columns of a transcript viewer.
import type { UniprotFeature } from '#shared/transcript-structure';
import { packInOrder } from '../../genome/region-browser/pack-features';
import type { AminoAcidSegment } from '../mutation-effect-engine';

export interface PlacedFeature {
  feature: UniprotFeature;
  /** Its columns, from the smallest to the largest in either orientation. */
  start: number;
  end: number;
  row: number;
}

/** In columns, between the features of a row. */
const GAP = 3;

const COLORS: readonly [keywords: RegExp, color: string][] = [
  [/domain/, 'violet'],
  [/binding|active site/, 'amber'],
  [/region/, 'cyan'],
  [/signal|propeptide/, 'pink'],
  [/disulfide|cross-link/, 'red'],
  [/repeat/, 'emerald'],
];

export function featureColor({ type = '' }: UniprotFeature): string {
  const [, hue] = COLORS.find(([keywords]) => keywords.test(type.toLowerCase())) ?? [];
  return hue ? `var(--color-series-${hue})` : 'var(--color-track-grey)';
}

/** A feature that begins behind the last residue has no place. One that only ends there is cut. */
export function placeFeatures(
  features: readonly UniprotFeature[],
  residues: readonly AminoAcidSegment[],
): PlacedFeature[] {
  const spans = features.flatMap((feature) => {
    const begin = feature.beginPosition ?? feature.position;
    const end = feature.endPosition ?? feature.position ?? begin;
    if (begin === undefined || end === undefined) return [];
    const [first, last] = [residues[begin - 1], residues[Math.min(end, residues.length) - 1]];
    if (!first || !last) return [];
    const columns = [...first.codonColumns, ...last.codonColumns];
    return { feature, start: Math.min(...columns), end: Math.max(...columns) };
  });
  const ordered = spans.sort((a, b) => a.start - b.start || b.end - a.end);
  return packInOrder(ordered, GAP).map(({ region, row }) => ({ ...region, row }));
}
