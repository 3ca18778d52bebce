/*
 * Draws one metric against another for the measured samples it is given. The chosen metrics decide
 * both the axis ranges and the dots, while the selected and hovered ids live in the
 * `ComparedSamples` object that the parent passes in. Pointer events on the dots write to that
 * object, and the dots are then computed again from it, so whatever else reads the same object
 * follows the same hover and selection.
 */
import { Component, computed, input, viewChild } from '@angular/core';
import type { ComparedSample, ComparedSamples } from '../compared-samples';
import { rangeOf } from './plot-range';
import { type PlotBox, ScatterPlot } from './scatter-plot';
import type { Metric, SexCoverageStats } from './sex-coverage-stats';

export interface MeasuredSample extends ComparedSample {
  data: SexCoverageStats;
}

/**
 * One dot for each sample that has both metrics. Other samples or metrics undo its zoom. By keyboard the list beside it
 * does what the dots do.
 */
@Component({
  selector: 'app-sex-cov-plot',
  imports: [ScatterPlot],
  host: { class: 'relative block' },
  template: `
    <!-- The drawing ends a hover: a dot that was just moved to the front may never hear that the pointer left. -->
    <app-scatter-plot
      #plot
      [label]="yMetric() + ' against ' + xMetric()"
      [box]="box"
      [base]="base()"
      [zoomFactors]="zoomFactors"
      (mouseover)="samples().hoveredId.set(null)"
      (mouseleave)="samples().hoveredId.set(null)"
    >
      @for (point of points(); track point.publicId) {
        <svg:circle
          class="cursor-pointer"
          [class]="point.isSelected ? 'stroke-base-content' : point.isActive ? 'stroke-line-strong' : 'stroke-base-100'"
          [style.fill]="point.color"
          [attr.stroke-width]="point.isSelected ? 2 : 1"
          [attr.opacity]="samples().selectedId() && !point.isActive ? 0.3 : 1"
          [attr.r]="point.isActive ? 7 : 5"
          [attr.cx]="plot.mapX(point.x)"
          [attr.cy]="plot.mapY(point.y)"
          (mouseover)="$event.stopPropagation(); samples().hoveredId.set(point.publicId)"
          (click)="samples().toggle(point.publicId)"
        >
          <svg:title>{{ point.name }}</svg:title>
        </svg:circle>
      }
    </app-scatter-plot>
  `,
})
export class SexCovPlot {
  readonly samples = input.required<ComparedSamples>();
  readonly measured = input.required<readonly MeasuredSample[]>();
  readonly xMetric = input.required<Metric>();
  readonly yMetric = input.required<Metric>();

  protected readonly box: PlotBox = {
    width: 800,
    height: 380,
    left: 64,
    right: 20,
    top: 24,
    bottom: 40,
    mark: 0,
    figureLeft: 6,
    figureBelow: 16,
  };
  protected readonly zoomFactors = { in: 0.87, out: 1.15 };
  private readonly plot = viewChild.required(ScatterPlot);

  /**
   * Each axis spans the values present for its own metric. A sample that lacks the other metric
   * still widens the range, though it gets no dot. Hover and selection play no part here, so they
   * leave the ranges alone.
   */
  protected readonly base = computed(() => {
    const range = (metric: Metric) => rangeOf(this.measured().flatMap(({ data }) => data[metric] ?? []));
    return { x: range(this.xMetric()), y: range(this.yMetric()) };
  });
  /**
   * SVG paints later elements over earlier ones, so active dots are sorted last. The sort is
   * stable and the rest keep their order. It works in place, but on the array that `flatMap` has
   * just made, not on the input.
   */
  protected readonly points = computed(() =>
    this.measured()
      .flatMap((sample) => {
        const [x, y] = [sample.data[this.xMetric()], sample.data[this.yMetric()]];
        const isSelected = sample.publicId === this.samples().selectedId();
        const isActive = isSelected || sample.publicId === this.samples().hoveredId();
        // Compared with undefined, not tested for truth: a metric of 0 is a real value and keeps
        // its dot.
        return x === undefined || y === undefined ? [] : { ...sample, x, y, isSelected, isActive };
      })
      .sort((a, b) => Number(a.isActive) - Number(b.isActive)),
  );

  /**
   * The required view child can be read only once this component's view exists; an earlier call
   * throws.
   */
  resetZoom(): void {
    this.plot().resetZoom();
  }
}
