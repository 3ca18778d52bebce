/*
 * Draws each positive value as a circle on a stem that rises from a common baseline. The values
 * are filtered once, and the same filtered list feeds both the marks and the axis. Stems, heads
 * and grid lines take their heights from that one axis, so they agree with each other. Clicking a
 * head hands the point to the parent.
 */
import { Component, computed, input, output } from '@angular/core';
import { lollypopAxis } from './lollypop-axis';
import type { SignalPoint } from './signal-points';

/**
 * Position and value are those of the data point, not drawing coordinates. The event no longer
 * bubbles when this is emitted.
 */
export interface LollypopClick {
  pos: number;
  value: number;
  event: MouseEvent;
}

/** Counts as heads on stems: `<svg:g appBigwigLollypopTrack [data]="points" … />`. */
@Component({
  selector: 'g[appBigwigLollypopTrack]',
  template: `
    @let left = labelOffsetX();
    @let right = left + drawingWidth();
    @let bottomY = axis().bottomY;
    <svg:text y="-9" class="fill-base-content text-2xs font-semibold" [attr.x]="left + 4">{{ title() }}</svg:text>
    <svg:path class="stroke-line-strong" [attr.d]="['M', left, bottomY, 'H', right].join(' ')" />
    @for (tick of axis().ticks; track tick.label) {
      <svg:path
        class="stroke-line-strong"
        stroke-width="0.5"
        stroke-dasharray="3 3"
        [attr.d]="['M', left, tick.y, 'H', right].join(' ')"
      />
      <svg:text class="track-label" [attr.x]="left" [attr.y]="tick.y - 2">{{ tick.label }}</svg:text>
    }
    @for (point of counted(); track point) {
      @let x = (point.pos - viewStart() + 0.5) * scaleX();
      @let y = axis().yOf(point.value);
      <svg:line class="stroke-line-strong" [attr.x1]="x" [attr.x2]="x" [attr.y1]="bottomY" [attr.y2]="y" />
      <svg:circle
        data-item
        class="cursor-pointer fill-track-teal hover:brightness-75"
        [attr.cx]="x"
        [attr.cy]="y"
        [attr.r]="circleRadius()"
        (click)="$event.stopPropagation(); lollypopClick.emit({ pos: point.pos, value: point.value, event: $event })"
      >
        <svg:title>{{ point.value }}</svg:title>
      </svg:circle>
    }
  `,
})
export class BigwigLollypopTrack {
  readonly data = input<readonly SignalPoint[]>([]);
  readonly title = input('');
  /**
   * The position whose base begins at x 0. Marks stand in the middle of their base: with a view
   * start of 100 and 10 pixels per base, position 102 is drawn at x 25.
   */
  readonly viewStart = input.required<number>();
  readonly scaleX = input.required<number>();
  readonly drawingWidth = input.required<number>();
  readonly trackHeight = input(80);
  readonly circleRadius = input(4);
  readonly useLogScale = input(true);
  /**
   * Left edge of the title, baseline, grid lines and tick labels. The marks do not use it: their x
   * comes from `viewStart` and `scaleX` alone.
   */
  readonly labelOffsetX = input(0);
  readonly lollypopClick = output<LollypopClick>();

  /**
   * Zero and negative values get neither a mark nor a say in the axis. They have no logarithm
   * either, which matters as the log scale is the default.
   */
  protected readonly counted = computed(() => this.data().filter(({ value }) => value > 0));
  /**
   * Computed anew when the data, the height or the kind of scale changes, but not on a pan alone.
   * Without positive values it is given an empty list.
   */
  protected readonly axis = computed(() =>
    lollypopAxis(
      this.counted().map(({ value }) => value),
      this.trackHeight(),
      this.useLogScale(),
    ),
  );
}
