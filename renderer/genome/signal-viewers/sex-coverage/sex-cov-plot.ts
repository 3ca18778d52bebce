import { Component, computed, input, linkedSignal } from '@angular/core';
import { clamp } from '#shared/clamp';
import { PanZoom } from '../../region-browser/pan-zoom';
import type { ComparedSample, ComparedSamples } from '../compared-samples';
import { fractionOf, genTicks, rangeOf, shiftedRange, zoomedRange } from './plot-range';
import type { Metric, SexCoverageStats } from './sex-coverage-stats';

export interface MeasuredSample extends ComparedSample {
  data: SexCoverageStats;
}

/** The drawing's own units, which are scaled to the room that it has. */
const [W, H] = [800, 380];
const AREA = { left: 64, top: 24, width: 716, height: 316 };
const LETTER_WIDTH = 9;

/** One dot for each sample that has both metrics. Other samples or metrics undo its zoom. */
@Component({
  selector: 'app-sex-cov-plot',
  imports: [PanZoom],
  host: { class: 'relative block' },
  template: `
    @let zero = zeroAt();
    <!-- The drawing ends a hover: a dot that was just moved to the front may never hear that the pointer left. -->
    <svg
      #drawing
      appPanZoom
      role="img"
      viewBox="0 0 800 380"
      class="absolute size-full overflow-visible fill-muted text-sm select-none"
      [attr.aria-label]="yMetric() + ' against ' + xMetric()"
      (wheel)="onWheel($event, drawing)"
      (panned)="pan($event, 0, drawing)"
      (pannedDown)="pan(0, $event, drawing)"
      (mouseover)="samples().hoveredId.set(null)"
      (mouseleave)="samples().hoveredId.set(null)"
    >
      <g [attr.transform]="'translate(' + area.left + ' ' + area.top + ')'">
        <rect class="fill-base-200" [attr.width]="area.width" [attr.height]="area.height" />
        <g class="stroke-line" stroke-dasharray="4">
          @for (tick of xTicks(); track $index) {
            <line [attr.x1]="mapX(tick.value)" [attr.x2]="mapX(tick.value)" [attr.y2]="area.height" />
          }
          @for (tick of yTicks(); track $index) {
            <line [attr.y1]="mapY(tick.value)" [attr.y2]="mapY(tick.value)" [attr.x2]="area.width" />
          }
        </g>
        <line class="stroke-line-strong" [attr.x1]="zero.x" [attr.x2]="zero.x" [attr.y2]="area.height" />
        <line class="stroke-line-strong" [attr.y1]="zero.y" [attr.y2]="zero.y" [attr.x2]="area.width" />
        @for (tick of xLabels(); track $index) {
          <text text-anchor="middle" [attr.x]="mapX(tick.value)" [attr.y]="zero.y + 16">{{ tick.label }}</text>
        }
        @for (tick of yTicks(); track $index) {
          <text text-anchor="end" [attr.x]="zero.x - 6" [attr.y]="mapY(tick.value) + 4">{{ tick.label }}</text>
        }
        <svg [attr.width]="area.width" [attr.height]="area.height">
          @for (point of points(); track point.publicId) {
            <circle
              class="cursor-pointer"
              [class]="
                point.isSelected ? 'stroke-base-content' : point.isActive ? 'stroke-line-strong' : 'stroke-base-100'
              "
              [style.fill]="point.color"
              [attr.stroke-width]="point.isSelected ? 2 : 1"
              [attr.opacity]="samples().selectedId() && !point.isActive ? 0.3 : 1"
              [attr.r]="point.isActive ? 7 : 5"
              [attr.cx]="mapX(point.x)"
              [attr.cy]="mapY(point.y)"
              (mouseover)="$event.stopPropagation(); samples().hoveredId.set(point.publicId)"
              (click)="samples().toggle(point.publicId)"
            >
              <title>{{ point.name }}</title>
            </circle>
          }
        </svg>
      </g>
    </svg>
  `,
})
export class SexCovPlot {
  readonly samples = input.required<ComparedSamples>();
  readonly measured = input.required<readonly MeasuredSample[]>();
  readonly xMetric = input.required<Metric>();
  readonly yMetric = input.required<Metric>();

  protected readonly area = AREA;

  private readonly baseDomain = computed(() => {
    const range = (metric: Metric) => rangeOf(this.measured().flatMap(({ data }) => data[metric] ?? []));
    return { x: range(this.xMetric()), y: range(this.yMetric()) };
  });
  private readonly domain = linkedSignal(this.baseDomain);

  protected readonly xTicks = computed(() => genTicks(this.domain().x, 8));
  /** Read counts have eight digits, and leave no room for a label at every tick. */
  protected readonly xLabels = computed(() => {
    const ticks = this.xTicks();
    const widest = Math.max(...ticks.map(({ label }) => label.length + 1)) * LETTER_WIDTH;
    const every = Math.ceil((widest * ticks.length) / AREA.width);
    return ticks.filter((_, index) => index % every === 0);
  });
  protected readonly yTicks = computed(() => genTicks(this.domain().y, 6));
  protected readonly zeroAt = computed(() => ({
    x: clamp(this.mapX(0), 0, AREA.width),
    y: clamp(this.mapY(0), 0, AREA.height),
  }));
  protected readonly points = computed(() =>
    this.measured()
      .flatMap((sample) => {
        const [x, y] = [sample.data[this.xMetric()], sample.data[this.yMetric()]];
        const isSelected = sample.publicId === this.samples().selectedId();
        const isActive = isSelected || sample.publicId === this.samples().hoveredId();
        return x === undefined || y === undefined ? [] : { ...sample, x, y, isSelected, isActive };
      })
      .sort((a, b) => Number(a.isActive) - Number(b.isActive)),
  );

  resetZoom(): void {
    this.domain.set(this.baseDomain());
  }

  protected mapX(value: number): number {
    return fractionOf(this.domain().x, value) * AREA.width;
  }

  protected mapY(value: number): number {
    return (1 - fractionOf(this.domain().y, value)) * AREA.height;
  }

  protected onWheel(event: WheelEvent, drawing: Element): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    const { left, top, scale } = placeOf(drawing);
    const across = clamp(((event.clientX - left) / scale - AREA.left) / AREA.width, 0, 1);
    const down = clamp(((event.clientY - top) / scale - AREA.top) / AREA.height, 0, 1);
    const factor = event.deltaY > 0 ? 1.15 : 0.87;
    this.domain.update(({ x, y }) => ({ x: zoomedRange(x, factor, across), y: zoomedRange(y, factor, 1 - down) }));
  }

  protected pan(dx: number, dy: number, drawing: Element): void {
    const { scale } = placeOf(drawing);
    this.domain.update(({ x, y }) => ({
      x: shiftedRange(x, -dx / scale / AREA.width),
      y: shiftedRange(y, dy / scale / AREA.height),
    }));
  }
}

/** The drawing keeps its proportions, in the middle of its element. */
function placeOf(drawing: Element): { left: number; top: number; scale: number } {
  const { left, top, width, height } = drawing.getBoundingClientRect();
  const scale = Math.min(width / W, height / H);
  return { left: left + (width - W * scale) / 2, top: top + (height - H * scale) / 2, scale };
}
