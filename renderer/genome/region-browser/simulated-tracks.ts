// Made up from the positions, to try the drawing with. They say nothing about the genome, and their labels say so.
import { type Span, type View, xOf } from './view-window';

export interface SimulatedPoint {
  pos: number;
  value: number;
}

export interface RegulatoryFeature extends Span {
  name: string;
  type: 'Promoter' | 'Enhancer' | 'Insulator';
}

const GC_BLOCK = 10;
const FEATURE_BLOCK = 2000;

function noise(seed: number): number {
  const wave = Math.sin(seed) * 10_000;
  return wave - Math.floor(wave);
}

const wholeNumbers = (from: number, until: number) => Array.from({ length: until - from }, (_, index) => from + index);

export function simulatedConservation({ start, end }: Span): SimulatedPoint[] {
  return wholeNumbers(start, end).map((pos) => ({ pos, value: 2 * noise(pos) - 1 }));
}

/** The value is constant within a block, so its first and last position draw the whole line. */
export function simulatedGcContent({ start, end }: Span): SimulatedPoint[] {
  return wholeNumbers(Math.floor(start / GC_BLOCK), Math.ceil(end / GC_BLOCK)).flatMap((block) => [
    { pos: Math.max(start, block * GC_BLOCK), value: noise(block) },
    { pos: Math.min(end, (block + 1) * GC_BLOCK) - 1, value: noise(block) },
  ]);
}

export function simulatedFeatures({ start, end }: Span): RegulatoryFeature[] {
  return wholeNumbers(Math.floor(start / FEATURE_BLOCK), Math.ceil(end / FEATURE_BLOCK))
    .filter((block) => noise(block) > 0.5)
    .map((block) => {
      const from = block * FEATURE_BLOCK + 500 * noise(block + 1);
      const type = (['Promoter', 'Enhancer'] as const)[block % 3] ?? 'Insulator';
      return { start: from, end: from + 200 + 500 * noise(block + 2), name: `Region ${block}`, type };
    });
}

/** The paths of the bars above and below the baseline. */
export function conservationBars(points: readonly SimulatedPoint[], view: View) {
  const bar = ({ pos, value }: SimulatedPoint) => `M${xOf(view, pos)} 25v${-20 * value}h${view.scale}V25z`;
  const { above = [], below = [] } = Object.groupBy(points, ({ value }) => (value > 0 ? 'above' : 'below'));
  return { above: above.map(bar).join(''), below: below.map(bar).join('') };
}

export function gcContentLine(points: readonly SimulatedPoint[], view: View): string {
  return points.map(({ pos, value }) => `${xOf(view, pos)},${50 - 40 * value}`).join(' ');
}
