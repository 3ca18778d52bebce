/*
 * Draws a score along the genome as SVG bars around a zero line, with dashed lines at the axis
 * limits and labels for them. The bars are placed relative to `origin`, a pixel offset that
 * changes in steps, and the translate of their group makes up the difference to the real view. A
 * pan within one step therefore changes one transform and leaves the computed bars alone. New
 * data, a new scale, a new axis or new colours compute them again.
 */
import { Component, computed, input } from '@angular/core';
import { clamp } from '../../frame/format/clamp';
import { PHYLOP_COLOR_RANGES } from './color-ranges';
import { AXIS_MARGIN, signalBar, valueAxis } from './signal-bars';
import type { SignalPoint } from './signal-points';

/** A pan moves all bars as one. Only after this many pixels are they placed anew. */
const PAN_STEP = 4096;
/** Browsers misplace shapes that are millions of pixels wide. */
const FAR = 100_000;

/** Bars of a score: `<svg:g appBigwigTrack [data]="points" … />`. `maxValue` must be above 0 and above `minValue`. */
@Component({
  selector: 'g[appBigwigTrack]',
  template: `
    @let left = labelOffsetX();
    @let right = left + drawingWidth();
    @let zeroY = axis().zeroY;
    @let bottomY = axis().bottomY;
    <svg:text y="-4" class="fill-base-content text-2xs font-semibold" [attr.x]="left + 4">{{ title() }}</svg:text>
    <svg:path class="stroke-line-strong" [attr.d]="['M', left, zeroY, 'H', right].join(' ')" />
    <svg:path
      class="stroke-line-strong"
      stroke-width="0.5"
      stroke-dasharray="3 3"
      [attr.d]="['M', left, topY, 'H', right, 'M', left, bottomY, 'H', right].join(' ')"
    />
    <svg:g [attr.transform]="'translate(' + (origin() - viewStart() * scaleX()) + ')'">
      @for (bar of bars(); track bar.point) {
        <svg:rect
          [attr.x]="bar.x"
          [attr.y]="bar.y"
          [attr.width]="bar.width"
          [attr.height]="bar.height"
          [attr.fill]="bar.color"
          [attr.fill-opacity]="bar.meanY === undefined ? null : 0.35"
        >
          <svg:title>{{ bar.hoverText }}</svg:title>
        </svg:rect>
        @if (bar.meanY !== undefined) {
          <svg:line
            stroke-width="1.5"
            pointer-events="none"
            [attr.x1]="bar.x"
            [attr.x2]="bar.x + bar.width"
            [attr.y1]="bar.meanY"
            [attr.y2]="bar.meanY"
            [attr.stroke]="bar.color"
          />
        }
      }
    </svg:g>
    <svg:g class="track-label">
      <svg:text [attr.x]="left" [attr.y]="topY + 9">+{{ maxValue() }}</svg:text>
      <svg:text [attr.x]="left" [attr.y]="zeroY - 2">0</svg:text>
      @if (minValue() !== 0) {
        <svg:text [attr.x]="left" [attr.y]="bottomY - 1">{{ minValue() }}</svg:text>
      }
    </svg:g>
  `,
})
export class BigwigTrack {
  readonly data = input<readonly SignalPoint[]>([]);
  readonly title = input('');
  /** The position at the drawing's left edge. */
  readonly viewStart = input.required<number>();
  /** Pixels per base. */
  readonly scaleX = input.required<number>();
  readonly drawingWidth = input.required<number>();
  /** Of a point without an end. One base unless it is given. */
  readonly barWidth = input<number>();
  readonly labelOffsetX = input(0);
  /**
   * The template labels the zero line by itself, so a minimum of 0 gets no second label.
   */
  readonly minValue = input(-3);
  readonly maxValue = input(3);
  readonly trackHeight = input(75);
  readonly colorRanges = input(PHYLOP_COLOR_RANGES);

  protected readonly topY = AXIS_MARGIN;
  protected readonly axis = computed(() => valueAxis(this.minValue(), this.maxValue(), this.trackHeight()));
  /**
   * With `viewStart` 1000 and `scaleX` 10 the view begins at pixel 10000, so the origin is 2 *
   * 4096 = 8192 and the group moves by -1808. While the result stays the same number, this signal
   * does not notify `bars`.
   */
  protected readonly origin = computed(() => Math.floor((this.viewStart() * this.scaleX()) / PAN_STEP) * PAN_STEP);

  protected readonly bars = computed(() => {
    const [scaleX, origin, axis, ranges] = [this.scaleX(), this.origin(), this.axis(), this.colorRanges()];
    // Both ends of a region are clamped, so one that reaches far beyond the view still gets edges
    // that a browser can place.
    const xOf = (position: number) => clamp(position * scaleX - origin, -FAR, FAR);
    // `barWidth` is in pixels, and so is the default: one base is `scaleX` pixels wide.
    const ofOneBase = this.barWidth() ?? scaleX;
    return this.data().map((point) => {
      const x = xOf(point.pos);
      // At `scaleX` 0.01 a region of 20 bases would be 0.2 pixels wide; the minimum of 1 keeps it
      // visible.
      const width = Math.max(1, point.end === undefined ? ofOneBase : xOf(point.end) - x);
      return { point, x, width, ...signalBar(point, axis, ranges) };
    });
  });
}
