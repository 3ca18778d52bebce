import { clamp } from '../../../frame/format/clamp';
import { type CnvAxis, type Interval, spanOf, touching } from './cnv-view';

export interface Log2Segment extends Interval {
  log2: number;
}

/** The graph's upper edge, and its lower one with a minus. */
export const LOG2_LIMIT = 2.5;

export function log2ToY(log2: number, graphHeight: number): number {
  return graphHeight - ((log2 + LOG2_LIMIT) / (2 * LOG2_LIMIT)) * graphHeight;
}

/**
 * A value holds until the next segment starts. Where that is farther than the segment is long, nothing was measured, and a
 * loss of both copies can be the reason: such stretches make a path of their own.
 */
export function stepPaths(segments: readonly Log2Segment[], axis: CnvAxis, graphHeight: number) {
  const shown = touching(segments, axis.view);
  const xOf = (position: number) => axis.genomicToPixel(position).toFixed(1);
  // Along the edge, not beyond it: inside a homozygous loss the sample would seem to have no line at all.
  const yOf = ({ log2 }: Log2Segment) => clamp(log2ToY(log2, graphHeight), 1, graphHeight - 1).toFixed(1);
  let [path, gaps] = ['', ''];
  for (const [index, segment] of shown.entries()) {
    const before = shown[index - 1];
    const [x, y] = [xOf(segment.start), yOf(segment)];
    if (!before) {
      path = `M${x} ${y}`;
    } else if (segment.start - before.end > spanOf(before)) {
      path += `H${xOf(before.end)}M${x} ${yOf(before)}V${y}`;
      gaps += `M${xOf(before.end)} ${yOf(before)}H${x}`;
    } else {
      path += `H${x}V${y}`;
    }
  }
  const last = shown.at(-1);
  return { path: last ? `${path}H${xOf(last.end)}` : '', gaps };
}

/** Without a bucket there is no mean: 0 would read as two normal copies. */
export function brushStats(segments: readonly Log2Segment[], brush: Interval) {
  const buckets = touching(segments, brush);
  const sum = buckets.reduce((total, { log2 }) => total + log2, 0);
  return { bucketCount: buckets.length, meanLog2: buckets.length > 0 ? sum / buckets.length : null };
}

export function meanText(mean: number | null, isNoRatio = false): string {
  if (mean === null) return '—';
  return mean === 0 ? '0' : `${mean > 0 && !isNoRatio ? '+' : ''}${mean.toFixed(2)}`;
}
