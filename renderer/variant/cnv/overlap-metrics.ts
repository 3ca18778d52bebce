import type { RangePair } from '#shared/cnv-record';

export type OverlapMetrics = ReturnType<typeof overlapMetrics>;

/** The first range runs from `a` to `b`, the second from `c` to `d`. Either may be given end first. */
export function overlapMetrics(first: RangePair, second: RangePair) {
  const [a, b] = [Math.min(first.start, first.end), Math.max(first.start, first.end)];
  const [c, d] = [Math.min(second.start, second.end), Math.max(second.start, second.end)];
  const [globalMin, globalMax] = [Math.min(a, c), Math.max(b, d)];
  const [overlapStart, overlapEnd] = [Math.max(a, c), Math.min(b, d)];
  const overlapLength = Math.max(0, overlapEnd - overlapStart);
  return {
    a,
    b,
    c,
    d,
    globalMin,
    globalMax,
    span: globalMax - globalMin || 1,
    overlapStart,
    overlapEnd,
    overlapLength,
  };
}

export function formatSize(length: number): string {
  if (length >= 1e6) return `${(length / 1e6).toFixed(1)} Mb`;
  return length >= 1e3 ? `${(length / 1e3).toFixed(1)} kb` : `${length} bp`;
}
