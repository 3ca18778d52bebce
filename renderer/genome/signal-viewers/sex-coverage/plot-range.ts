// The values that one axis of a scatter plot shows.

export interface PlotRange {
  min: number;
  max: number;
}

/** Around the values, with a margin. Empty when there is none. */
export function rangeOf(values: readonly number[]): PlotRange {
  if (values.length === 0) return { min: 0, max: 0 };
  const [min, max] = [Math.min(...values), Math.max(...values)];
  const margin = min === max ? 0.2 * (Math.abs(min) || 1) : 0.1 * (max - min);
  return { min: min - margin, max: max + margin };
}

/** 0 at the range's lower end, 1 at its upper. */
export function fractionOf({ min, max }: PlotRange, value: number): number {
  return max > min ? (value - min) / (max - min) : 0;
}

/** The value at the fraction `anchor` stays in its place. */
export function zoomedRange({ min, max }: PlotRange, factor: number, anchor: number): PlotRange {
  const growth = (max - min) * (factor - 1);
  return { min: min - anchor * growth, max: max + (1 - anchor) * growth };
}

export function shiftedRange({ min, max }: PlotRange, fraction: number): PlotRange {
  return { min: min + fraction * (max - min), max: max + fraction * (max - min) };
}

export function genTicks({ min, max }: PlotRange, aboutSoMany: number): { value: number; label: string }[] {
  if (!(min < max)) return [];
  const rawStep = (max - min) / aboutSoMany;
  const power = 10 ** Math.floor(Math.log10(rawStep));
  const times = rawStep / power;
  const step = power * (times < 1.5 ? 1 : times < 3.5 ? 2 : times < 7.5 ? 5 : 10);
  const decimals = step < 1 ? Math.min(100, -Math.floor(Math.log10(step))) : 0;
  // A tick on the very edge stays, whichever way the division rounds.
  const [first, last] = [Math.ceil(min / step - 1e-9), Math.floor(max / step + 1e-9)];
  return Array.from({ length: last - first + 1 }, (_, index) => {
    const value = (first + index) * step;
    return { value, label: value.toFixed(decimals) };
  });
}
