// The arithmetic of a plot's axis. A range is [least, greatest].

type Range = readonly [least: number, greatest: number];

/** Around the values, with this share of their span added at both ends. Null without values. */
export function paddedRange(values: readonly number[], padding: number): Range | null {
  if (values.length === 0) return null;
  const [least, greatest] = [Math.min(...values), Math.max(...values)];
  const margin = least === greatest ? (0.1 + padding) * (Math.abs(least) || 1) : padding * (greatest - least);
  return [least - margin, greatest + margin];
}

/** The span times the factor. What lies at the fraction stays in its place. */
export function zoomRange([least, greatest]: Range, fraction: number, factor: number): Range {
  const growth = (greatest - least) * (factor - 1);
  return [least - fraction * growth, greatest + (1 - fraction) * growth];
}

/** Round values, about as far apart as that many intervals would be. */
export function ticks(min: number, max: number, intervals: number): { val: number; label: string }[] {
  if (!(min < max)) return [];
  const rawStep = (max - min) / intervals;
  const power = 10 ** Math.floor(Math.log10(rawStep));
  const times = rawStep / power;
  const step = power * (times < 1.5 ? 1 : times < 3.5 ? 2 : times < 7.5 ? 5 : 10);
  const decimals = step < 1 ? Math.min(100, -Math.floor(Math.log10(step))) : 0;
  // A tick on the very edge stays, whichever way the division rounds.
  const [first, last] = [Math.ceil(min / step - 1e-9), Math.floor(max / step + 1e-9)];
  return Array.from({ length: last - first + 1 }, (_, index) => {
    const val = (first + index) * step;
    return { val, label: val.toFixed(decimals) };
  });
}
