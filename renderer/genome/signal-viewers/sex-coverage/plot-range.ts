import { paddedRange, ticks, zoomRange } from '../plot-scale';

/** The values that one axis of a scatter plot shows. */
export interface PlotRange {
  min: number;
  max: number;
}

/** Around the values, with a margin. Empty when there is none. */
export function rangeOf(values: readonly number[], padding = 0.1): PlotRange {
  const [min, max] = paddedRange(values, padding) ?? [0, 0];
  return { min, max };
}

/** 0 at the range's lower end, 1 at its upper. */
export function fractionOf({ min, max }: PlotRange, value: number): number {
  return max > min ? (value - min) / (max - min) : 0;
}

/** The value at the fraction `anchor` stays in its place. */
export function zoomedRange(range: PlotRange, factor: number, anchor: number): PlotRange {
  const [min, max] = zoomRange([range.min, range.max], anchor, factor);
  return { min, max };
}

export function shiftedRange({ min, max }: PlotRange, fraction: number): PlotRange {
  return { min: min + fraction * (max - min), max: max + fraction * (max - min) };
}

export function genTicks({ min, max }: PlotRange, aboutSoMany: number): { value: number; label: string }[] {
  return ticks(min, max, aboutSoMany).map(({ val, label }) => ({ value: val, label }));
}
