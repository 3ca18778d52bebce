/*
 * Holds the state behind a whole-genome plot of three tracks: depth and the two parents. One
 * signal, the visible span, drives it: panning, zooming and the wheel replace that span, and
 * points, visible ranges, ticks and chromosome bands are computed from it and the measured width.
 * Horizontal positions count from the left edge of the track area, while pointer positions count
 * from the container, which also includes the label column.
 */
import { Component, computed, type ElementRef, signal, viewChild } from '@angular/core';
import { elementSize } from '../../../frame/browser/element-size';
import { PanZoom } from '../../region-browser/pan-zoom';
import { generateRandomRanges, mockData } from './generated-signals';
import {
  axisTicks,
  chromosomesIn,
  GENOME_LENGTH,
  type GenomeSpan,
  inView,
  panned,
  rangeText,
  regionLabel,
  zoomed,
} from './genome-axis';

const LABEL_COLUMN = 50;
const HEIGHT = 510;

/**
 * Scale times pixels per unit comes to 100 pixels in both kinds of track: 100 units at 1 pixel
 * here, 1.0 at 100 pixels for the parents.
 */
const DEPTH = { base: 50, spread: 15, pixelsPerUnit: 1, rangeCount: 20, scale: ['100', '50', '0.0'], dashes: null };
const PARENT = { base: 0.5, spread: 0.15, pixelsPerUnit: 100, rangeCount: 15, scale: ['1.0', '0.5', '0.0'], dashes: 4 };
const TRACKS = [
  { ...DEPTH, title: 'Depth', caption: 'DEPTH', top: 50, dots: 'fill-series-blue', bars: 'fill-series-red' },
  { ...PARENT, title: 'Maternal', caption: 'MATERNAL', top: 190, dots: 'fill-series-pink', bars: 'fill-series-pink' },
  { ...PARENT, title: 'Paternal', caption: 'PATERNAL', top: 330, dots: 'fill-series-blue', bars: 'fill-series-blue' },
];

/** An experimental view of the whole genome, over generated data. */
@Component({
  selector: 'app-genome-wide-scatter-plot',
  imports: [PanZoom],
  host: { class: 'panel block', '(wheel)': 'onWheel($event)' },
  templateUrl: './genome-wide-scatter-plot.component.html',
})
export class GenomeWideScatterPlotComponent {
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly size = elementSize(this.container, { width: 800, height: HEIGHT });
  private readonly view = signal<GenomeSpan>({ start: 0, end: GENOME_LENGTH });

  protected readonly labelColumn = LABEL_COLUMN;
  protected readonly height = HEIGHT;
  /**
   * The ranges are drawn once per track, outside the computed, so that bars keep their genome
   * positions while the view moves. The points are generated anew, with new random values,
   * whenever the view changes.
   */
  protected readonly tracks = TRACKS.map((track) => {
    const ranges = generateRandomRanges(track.rangeCount);
    return {
      ...track,
      points: computed(() => mockData(this.view(), track.base, track.spread)),
      ranges: computed(() => inView(ranges, this.view())),
    };
  });
  /**
   * A snapshot from the moment of the click, in pixels of the container. Its range is already
   * text.
   */
  protected readonly activePopup = signal<{ x: number; y: number; title: string; range: string } | null>(null);

  protected readonly trackWidth = computed(() => Math.max(0, this.size().width - LABEL_COLUMN));
  protected readonly viewWidth = computed(() => this.view().end - this.view().start);
  /**
   * The fallback of 1 avoids a division by zero while the track area has no width.
   */
  protected readonly basesPerPixel = computed(() => this.viewWidth() / (this.trackWidth() || 1));
  protected readonly regionLabel = computed(() => regionLabel(this.view()));
  protected readonly ticks = computed(() => axisTicks(this.view(), this.trackWidth()));
  protected readonly chromosomes = computed(() =>
    chromosomesIn(this.view()).map(({ start, end, ...chromosome }) => {
      // Cut to the track area, so that the name stays in sight.
      const [left, right] = [Math.max(this.x(start), 0), Math.min(this.x(end), this.trackWidth() + 1)];
      // Judged by the uncut width, so a wide chromosome keeps its name even when only a sliver is
      // in view.
      return { ...chromosome, left, right, isNamed: this.x(end) - this.x(start) > 25 };
    }),
  );

  /**
   * Not limited to the track area: what lies left of the view gets a negative result.
   */
  protected x(position: number): number {
    return (position - this.view().start) / this.basesPerPixel();
  }

  /**
   * With the whole genome in view, a range of a few million bases is only a pixel or two wide, so
   * bars get at least 3 to stay visible and clickable.
   */
  protected barWidth({ start, end }: GenomeSpan): number {
    return Math.max(3, (end - start) / this.basesPerPixel());
  }

  protected pan(fraction: number): void {
    this.view.update((view) => panned(view, fraction));
  }

  protected zoom(factor: number, anchor = 0.5): void {
    this.view.update((view) => zoomed(view, factor, anchor));
  }

  /**
   * Without Ctrl the wheel is left to scroll the page. With it, the browser's own page zoom has to
   * be prevented.
   */
  protected onWheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    // The factors are reciprocal, so a step in undoes a step out unless a width limit intervened.
    // The anchor leaves out the label column: 425 pixels into a container of 800 is 375 / 750, the
    // middle.
    this.zoom(event.deltaY > 0 ? 0.8 : 1.25, (this.pointOf(event).x - LABEL_COLUMN) / (this.trackWidth() || 1));
  }

  protected onRangeClick(event: MouseEvent, range: GenomeSpan, title: string): void {
    event.stopPropagation();
    this.activePopup.set({ ...this.pointOf(event), title, range: rangeText(range) });
  }

  private pointOf({ clientX, clientY }: MouseEvent): { x: number; y: number } {
    const { left, top } = this.container().nativeElement.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  }
}
