// The geometry of a bar track, in pixels within the track.
import { clamp } from '../../frame/format/clamp';
import { colorOfValue, type ColorRange } from './color-ranges';
import type { SignalPoint } from './signal-points';

/** Between a track's edges and the ends of its axis. */
export const AXIS_MARGIN = 5;

export interface ValueAxis {
  bottomY: number;
  zeroY: number;
  /** A value beyond the axis lies at its end. */
  yOf(value: number): number;
}

export interface SignalBar {
  y: number;
  height: number;
  color: string;
  hoverText: string;
  /** Only a summary has one: its bar reaches from its lowest to its highest value. */
  meanY?: number;
}

export function valueAxis(minValue: number, maxValue: number, trackHeight: number): ValueAxis {
  const pixelsPerUnit = (trackHeight - 2 * AXIS_MARGIN) / (maxValue - minValue);
  const yOf = (value: number) => AXIS_MARGIN + (maxValue - clamp(value, minValue, maxValue)) * pixelsPerUnit;
  return { bottomY: trackHeight - AXIS_MARGIN, zeroY: AXIS_MARGIN + maxValue * pixelsPerUnit, yOf };
}

export function signalBar({ value, min, max }: SignalPoint, axis: ValueAxis, ranges: readonly ColorRange[]): SignalBar {
  const color = colorOfValue(value, ranges);
  const valueY = axis.yOf(value);
  if (min === undefined || max === undefined) {
    const height = Math.abs(valueY - axis.zeroY);
    return { y: Math.min(valueY, axis.zeroY), height, color, hoverText: value.toFixed(3) };
  }
  const y = axis.yOf(max);
  const hoverText = `min: ${min.toFixed(2)} mean: ${value.toFixed(2)} max: ${max.toFixed(2)}`;
  return { y, height: Math.max(1, axis.yOf(min) - y), color, hoverText, meanY: valueY };
}
