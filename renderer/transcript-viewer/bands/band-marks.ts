// What the annotation bands draw of variants and scores.
import type { PathogenicityLevel } from '#shared/enumerations';
import type { PathogenicRegion } from '#shared/region-data';
import { clinvarMarks, type VariantMark } from '../../genome/region-browser/variant-marks';
import type { SignalPoint } from '../../genome/track-kit/signal-points';

export const FROM_MOST_SEVERE: readonly PathogenicityLevel[] = [
  'Pathogenic',
  'Likely_pathogenic',
  'Uncertain_significance',
  'Likely_benign',
  'Benign',
];

/** One for each position, at the height of its most severe record. */
export function marksByPosition(records: readonly PathogenicRegion[]): VariantMark[] {
  const positions = Map.groupBy(records, ({ start }) => start);
  return clinvarMarks(
    [...positions.values()].flatMap((group) => {
      const worst = FROM_MOST_SEVERE.find((level) => group.some((one) => one.significanceLevel === level));
      return group.map((record) => ({ ...record, significanceLevel: worst ?? record.significanceLevel }));
    }),
  );
}

/** In pixels, by the bases of each point that the drawing shows. `boxOf` is undefined for one that it doesn't. */
export function scoreBars(
  points: readonly SignalPoint[],
  window: { start: number; end: number },
  boxOf: (position: number) => { start: number; end: number } | undefined,
): SignalPoint[] {
  return points.flatMap((point) => {
    const boxes = [];
    const end = Math.min(point.end ?? point.pos + 1, window.end);
    for (let position = Math.max(point.pos, window.start); position < end; position++) {
      boxes.push(boxOf(position) ?? []);
    }
    const shown = boxes.flat();
    if (shown.length === 0) return [];
    return {
      ...point,
      pos: Math.min(...shown.map((box) => box.start)),
      end: Math.max(...shown.map((box) => box.end)),
    };
  });
}
