// Where the parts of a gauge and of a chart lie, in percent of their area.
import type { LinearGaugeConfig, ReportChartConfig } from '#shared/qc-report';

const SEGMENT_COLORS = new Map([
  ['success', 'fill-series-emerald'],
  ['warning', 'fill-series-amber'],
  ['danger', 'fill-series-rose'],
  ['primary', 'fill-series-blue'],
]);

/**
 * The colours become references to CSS variables, which suit the lines of a chart; the gauge's
 * segments take class names from the map above instead.
 */
const PALETTE = ['blue', 'emerald', 'amber', 'red', 'violet', 'cyan'].map((hue) => `var(--color-series-${hue})`);

/** A value beyond the scale stands at its end. */
export function gaugePosition(at: number, { min, max }: Pick<LinearGaugeConfig, 'min' | 'max'>): number {
  // An empty or reversed scale gives 0 instead of dividing by zero or a negative span. On a scale
  // from 20 to 60, a value of 30 gives 10 / 40, so 25, while 75 is first cut to 60 and gives 100.
  return max <= min ? 0 : ((Math.min(Math.max(at, min), max) - min) / (max - min)) * 100;
}

export function gaugeDrawing({ value, min, max, unit, segments, markers }: LinearGaugeConfig) {
  const position = (at: number) => gaugePosition(at, { min, max });
  const ticks: LinearGaugeConfig['markers'] = markers?.length ? markers : [{ value: min }, { value: max }];
  // Both ends of a segment are clamped, so one that sticks out is cut at the scale's edge, and one
  // that lies wholly outside gets width 0 and is dropped.
  return {
    pointer: position(value),
    text: value.toLocaleString('en-US', { maximumFractionDigits: 1 }) + (unit ?? ''),
    segments: segments
      .map(({ start, end, color }) => ({
        x: position(start),
        width: position(end) - position(start),
        fill: SEGMENT_COLORS.get(color) ?? 'fill-track-grey',
      }))
      .filter(({ width }) => width > 0),
    ticks: ticks.map((tick) => ({ x: position(tick.value), label: tick.label || String(tick.value) })),
  };
}

export function chartDrawing({ labels, datasets }: ReportChartConfig) {
  const largest = datasets.flatMap(({ data }) => data).reduce((most, one) => Math.max(most, one), 0);
  // A tenth of headroom, rounded up: a largest value of 7 gives 7.7 and so 8. Without a positive
  // value the top is 10, which keeps the divisions below from dividing by zero.
  const top = largest > 0 ? Math.ceil(largest * 1.1) : 10;
  // A lone label stands in the middle, because index / (length - 1) would be 0 / 0.
  const categories = labels.map((label, index) => ({
    label,
    x: labels.length === 1 ? 50 : (index / (labels.length - 1)) * 100,
  }));
  const series = datasets.map(({ label, data, color }, place) => {
    // A dataset shorter than the labels ends early, values beyond the last label are ignored, and
    // a gap among the values counts as 0. SVG counts y downwards, hence 100 minus the height.
    const points = categories.slice(0, data.length).map((category, index) => {
      const value = data[index] ?? 0;
      return { ...category, value, height: (value / top) * 100, y: 100 - (value / top) * 100 };
    });
    const line = points.map(({ x, y }) => `${x},${y}`).join(' ');
    return { label, color: color || PALETTE[place % PALETTE.length], points, line };
  });
  return { axis: [top, top / 2, 0], categories, series };
}
