// The colour scales of the score tracks. Colours are CSS values.

/** From `min` up to, but without, `max`. */
export interface ColorRange {
  min: number;
  max: number;
  color: string;
}

export const trackColor = (hue: string) => `var(--color-track-${hue})`;

function scale(bounds: number[], hues: string[]): readonly ColorRange[] {
  return hues.map((hue, step) => ({
    min: bounds[step - 1] ?? -Infinity,
    max: bounds[step] ?? Infinity,
    color: trackColor(hue),
  }));
}

export const PHYLOP_COLOR_RANGES = scale([0, 5], ['green', 'lime', 'amber']);
export const CADD_COLOR_RANGES = scale([10, 20, 30], ['blue', 'yellow', 'orange', 'deep-red']);
export const ALPHAGENOME_COLOR_RANGES = scale([10, 20, 30], ['rise-1', 'rise-2', 'rise-3', 'rise-4']);

export function colorOfValue(value: number, ranges: readonly ColorRange[]): string {
  const step = ranges.find(({ min, max }) => min <= value && value < max) ?? ranges.at(-1);
  return step?.color ?? trackColor('grey');
}
