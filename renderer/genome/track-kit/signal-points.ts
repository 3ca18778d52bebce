import type { Feature } from '@gmod/bbi';

/** One value of a signal track. */
export interface SignalPoint {
  /** Its first base, counted from 1. */
  pos: number;
  value: number;
  /** One past its last base. Absent for a single base. */
  end?: number;
  /** The extremes of the values that it summarises. */
  min?: number;
  max?: number;
}

export function signalPointsOf(features: readonly Feature[]): SignalPoint[] {
  return features.flatMap(({ start, end, score, minScore, maxScore }) =>
    score === undefined || Number.isNaN(score)
      ? []
      : {
          pos: start + 1,
          value: score,
          ...(end > start + 1 && { end: end + 1 }),
          ...(minScore !== undefined && { min: minScore }),
          ...(maxScore !== undefined && { max: maxScore }),
        },
  );
}

/** At most `maxBins` points: the plain mean and the extremes of those that begin in each equal part of the window. */
export function binSignalValues(points: SignalPoint[], maxBins: number, start: number, end: number): SignalPoint[] {
  if (points.length <= maxBins) return points;
  const width = (end - start) / maxBins;
  const bins = Array.from({ length: maxBins }, () => ({ sum: 0, count: 0, min: Infinity, max: -Infinity }));
  for (const { pos, value, min = value, max = value } of points) {
    const bin = bins[Math.min(maxBins - 1, Math.floor((pos - 1 - start) / width))];
    if (!bin) continue;
    bin.sum += value;
    bin.count++;
    bin.min = Math.min(bin.min, min);
    bin.max = Math.max(bin.max, max);
  }
  const edge = (index: number) => Math.round(start + 1 + index * width);
  return bins.flatMap(({ sum, count, min, max }, index) =>
    count > 0 ? { pos: edge(index), end: edge(index + 1), value: sum / count, min, max } : [],
  );
}
