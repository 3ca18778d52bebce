import { Component, computed, ElementRef, input, linkedSignal, model, viewChild } from '@angular/core';
import { elementSize } from '../../../frame/browser/element-size';
import { clamp } from '../../../frame/format/clamp';
import { PanZoom } from '../../region-browser/pan-zoom';
import { fractionOf, genTicks, type PlotRange, shiftedRange, zoomedRange } from './plot-range';

/** The drawing's own units, which are scaled to the room that it has, and the margins of the plot in it. */
export interface PlotBox {
  width: number;
  height: number;
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** How long the marks on the axes are, and how far from its axis a figure stands. */
  mark: number;
  figureLeft: number;
  figureBelow: number;
}

export interface PlotDomain {
  x: PlotRange;
  y: PlotRange;
}

/** On the screen, in pixels. */
const READABLE = 11;
const FONT_SIZE = 13;
/** As parts of the font size. */
const [DIGIT_WIDTH, LETTER_WIDTH] = [0.62, 0.7];

/**
 * Grid, axes and labels, which zoom with Ctrl and the wheel and pan by dragging. The content is drawn in the plot,
 * at `mapX` and `mapY` of its values.
 */
@Component({
  selector: 'app-scatter-plot',
  imports: [PanZoom],
  host: { class: 'contents' },
  template: `
    @let zero = zeroAt();
    @let area = this.area();
    <svg
      #drawing
      appPanZoom
      role="img"
      class="absolute size-full overflow-visible fill-muted select-none"
      [style.font-size.px]="fontSize()"
      [attr.viewBox]="'0 0 ' + box().width + ' ' + box().height"
      [attr.aria-label]="label()"
      (wheel)="onWheel($event)"
      (panned)="pan($event, 0)"
      (pannedDown)="pan(0, $event)"
    >
      <g [attr.transform]="'translate(' + left() + ' ' + box().top + ')'">
        <rect class="fill-base-200" [attr.width]="area.width" [attr.height]="area.height" />
        <g class="stroke-line" stroke-dasharray="2 4">
          @for (tick of xTicks(); track $index) {
            <line [attr.x1]="mapX(tick.value)" [attr.x2]="mapX(tick.value)" [attr.y2]="area.height" />
          }
          @for (tick of yTicks(); track $index) {
            <line [attr.y1]="mapY(tick.value)" [attr.y2]="mapY(tick.value)" [attr.x2]="area.width" />
          }
        </g>
        <g class="stroke-line-strong" stroke-width="1.5">
          <line [attr.x1]="zero.x" [attr.x2]="zero.x" [attr.y2]="area.height" />
          <line [attr.y1]="zero.y" [attr.y2]="zero.y" [attr.x2]="area.width" />
          @for (tick of xTicks(); track $index) {
            <line
              [attr.x1]="mapX(tick.value)"
              [attr.x2]="mapX(tick.value)"
              [attr.y1]="zero.y"
              [attr.y2]="zero.y + box().mark"
            />
          }
          @for (tick of yTicks(); track $index) {
            <line
              [attr.y1]="mapY(tick.value)"
              [attr.y2]="mapY(tick.value)"
              [attr.x1]="zero.x - box().mark"
              [attr.x2]="zero.x"
            />
          }
        </g>
        @for (tick of xLabels(); track $index) {
          <text text-anchor="middle" [attr.x]="mapX(tick.value)" [attr.y]="zero.y + figureBelow()">
            {{ tick.label }}
          </text>
        }
        @for (tick of yTicks(); track $index) {
          <text text-anchor="end" [attr.x]="zero.x - box().figureLeft" [attr.y]="mapY(tick.value) + fontSize() / 3">
            {{ tick.label }}
          </text>
        }
        <svg [attr.width]="area.width" [attr.height]="area.height"><ng-content /></svg>
      </g>
    </svg>
  `,
})
export class ScatterPlot {
  readonly label = input.required<string>();
  readonly box = input.required<PlotBox>();
  /** What is shown at first. Another one undoes the zoom. */
  readonly base = input.required<PlotDomain>();
  /** Of one step of the wheel. */
  readonly zoomFactors = input.required<{ in: number; out: number }>();
  /** The least and the greatest that the wheel can show, as multiples of the first view. */
  readonly zoomLimits = input<readonly [closest: number, farthest: number]>([0, Infinity]);
  /** Off while dragging means something else. */
  readonly canPan = model(true);

  private readonly drawing = viewChild.required<ElementRef<Element>>('drawing');
  private readonly size = elementSize(() => this.drawing(), { width: 800, height: 500 });
  private readonly domain = linkedSignal(this.base);

  /** The drawing's units are small on a narrow screen, where figures of a readable size need more of them. */
  private readonly readableSize = computed(() => READABLE / this.scaleIn(this.size()));
  /** Made for the first view's figures: a margin that followed the zoom would move the plot under the pointer. */
  protected readonly left = computed(() =>
    Math.max(this.box().left, widestOf(yTicksOf(this.base())) * DIGIT_WIDTH * this.readableSize()),
  );
  protected readonly area = computed(() => {
    const { width, height, right, top, bottom } = this.box();
    return { width: width - this.left() - right, height: height - top - bottom };
  });
  protected readonly fontSize = computed(() => {
    const fitting = this.left() / (widestOf(this.yTicks()) * DIGIT_WIDTH);
    return Math.max(FONT_SIZE, Math.min(this.readableSize(), fitting));
  });
  protected readonly figureBelow = computed(() => this.box().figureBelow + this.fontSize() - FONT_SIZE);
  protected readonly xTicks = computed(() => genTicks(this.domain().x, 8));
  /** Read counts have eight digits, and leave no room for a label at every tick. */
  protected readonly xLabels = computed(() => {
    const ticks = this.xTicks();
    const widest = (widestOf(ticks) + 1) * LETTER_WIDTH * this.fontSize();
    const every = Math.ceil((widest * ticks.length) / this.area().width);
    return ticks.filter((_, index) => index % every === 0);
  });
  protected readonly yTicks = computed(() => yTicksOf(this.domain()));
  protected readonly zeroAt = computed(() => ({
    x: clamp(this.mapX(0), 0, this.area().width),
    y: clamp(this.mapY(0), 0, this.area().height),
  }));

  resetZoom(): void {
    this.domain.set(this.base());
  }

  mapX(value: number): number {
    return fractionOf(this.domain().x, value) * this.area().width;
  }

  mapY(value: number): number {
    return (1 - fractionOf(this.domain().y, value)) * this.area().height;
  }

  /** Where the pointer is, in the units of `mapX` and `mapY`. */
  pointAt({ clientX, clientY }: MouseEvent): { x: number; y: number } {
    const { left, top, scale } = this.place();
    return { x: (clientX - left) / scale - this.left(), y: (clientY - top) / scale - this.box().top };
  }

  protected onWheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    const { width, height } = this.area();
    const { x, y } = this.pointAt(event);
    const factor = event.deltaY > 0 ? this.zoomFactors().out : this.zoomFactors().in;
    const zoomed = {
      x: zoomedRange(this.domain().x, factor, clamp(x / width, 0, 1)),
      y: zoomedRange(this.domain().y, factor, 1 - clamp(y / height, 0, 1)),
    };
    const span = (zoomed.x.max - zoomed.x.min) / (this.base().x.max - this.base().x.min);
    const [closest, farthest] = this.zoomLimits();
    // Where numbers end, a view of no width could never be widened again.
    const isDrawable = [zoomed.x, zoomed.y].every(({ min, max }) => min < max && Number.isFinite(max - min));
    if (isDrawable && span >= closest && span <= farthest) this.domain.set(zoomed);
  }

  protected pan(dx: number, dy: number): void {
    if (!this.canPan()) return;
    const { scale } = this.place();
    const { width, height } = this.area();
    this.domain.update(({ x, y }) => ({
      x: shiftedRange(x, -dx / scale / width),
      y: shiftedRange(y, dy / scale / height),
    }));
  }

  /** The drawing keeps its proportions, in the middle of its element. */
  private place(): { left: number; top: number; scale: number } {
    const { left, top, width, height } = this.drawing().nativeElement.getBoundingClientRect();
    const box = this.box();
    const scale = this.scaleIn({ width, height });
    return { left: left + (width - box.width * scale) / 2, top: top + (height - box.height * scale) / 2, scale };
  }

  private scaleIn({ width, height }: { width: number; height: number }): number {
    return Math.min(width / this.box().width, height / this.box().height);
  }
}

function yTicksOf({ y }: PlotDomain): { value: number; label: string }[] {
  return genTicks(y, 6);
}

/** In characters. */
function widestOf(ticks: readonly { label: string }[]): number {
  return Math.max(1, ...ticks.map(({ label }) => label.length));
}
