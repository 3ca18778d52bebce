/*
 * Shows generated samples as points in two scatter plots, with a list and the figures of the
 * selected ones. Samples, selected names and hovered name are signals shared by both plots;
 * points, details and the list of names are computed from them. A click changes the selection
 * through afterClick, while a drag with Shift held runs through startBrush, moveBrush and endBrush
 * and replaces it. Each plot has its own two metrics and a domain, which setMetric works out anew.
 */
import { DecimalPipe, TitleCasePipe } from '@angular/common';
import { Component, computed, signal, viewChildren, type WritableSignal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideX } from '@ng-icons/lucide';
import { METRIC_DETAILS } from '../../genome/signal-viewers/sex-coverage/metric-details';
import { rangeOf } from '../../genome/signal-viewers/sex-coverage/plot-range';
import { type PlotBox, type PlotDomain, ScatterPlot } from '../../genome/signal-viewers/sex-coverage/scatter-plot';
import { AXES, type Metric } from '../../genome/signal-viewers/sex-coverage/sex-coverage-stats';
import { generateSamples, inDrawingOrder, meanOf, afterClick } from './sex-graph-samples';

/**
 * The legend follows the order of these keys. Unmapped is the fallback of sexColor.
 */
const COLORS = {
  Male: 'var(--color-series-blue)',
  Female: 'var(--color-series-pink)',
  Other: 'var(--color-series-violet)',
  Unmapped: 'var(--color-line-strong)',
};
/**
 * Keys must be lower case, because sexColor lowers the text before looking it up.
 */
const SEX_NAMES: Partial<Record<string, keyof typeof COLORS>> = {
  male: 'Male',
  m: 'Male',
  xy: 'Male',
  female: 'Female',
  f: 'Female',
  xx: 'Female',
  other: 'Other',
  o: 'Other',
};

const DETAILS_OF_ONE = ['xheterozygosity', 'xratio', 'yratio', 'xmap', 'ymap', 'totalmap', 'srymap'] as const;
const DETAILS_OF_SEVERAL = ['xheterozygosity', 'srymap', 'xratio', 'yratio', 'xmap', 'ymap', 'totalmap'] as const;
/** Counts, whose mean needs no decimals. */
const COUNTS: readonly Metric[] = ['xmap', 'ymap', 'totalmap'];

/** A smaller rectangle is a click that slipped. */
const LEAST_RECTANGLE = 2;

interface Plot {
  x: WritableSignal<Metric>;
  y: WritableSignal<Metric>;
  /** It stays when a sample is removed. */
  domain: WritableSignal<PlotDomain | undefined>;
}

interface Corner {
  x: number;
  y: number;
}

/** Sixty random samples by the coverage of their sex chromosomes, in two plots, a list and a panel of details. */
@Component({
  selector: 'app-sex-graph-mockup',
  imports: [DecimalPipe, NgIcon, ScatterPlot, TitleCasePipe],
  viewProviders: [provideIcons({ lucidePlus, lucideX })],
  host: { class: '@container block' },
  templateUrl: './sex-graph-mockup.component.html',
})
export class SexGraphMockupComponent {
  protected readonly axes = AXES;
  protected readonly verticalFirst = ['y', 'x'] as const;
  protected readonly legend = Object.entries(COLORS).map(([label, color]) => ({ label, color }));
  protected readonly box: PlotBox = {
    width: 800,
    height: 500,
    left: 70,
    right: 20,
    top: 20,
    bottom: 40,
    mark: 5,
    figureLeft: 8,
    figureBelow: 18,
  };
  protected readonly zoomFactors = { in: 0.9, out: 1.1 };
  protected readonly zoomLimits = [1e-6, 100] as const;

  protected readonly samples = signal(generateSamples());
  protected readonly selectedNames = signal<ReadonlySet<string>>(new Set());
  protected readonly hoveredName = signal<string | undefined>(undefined);
  /**
   * Has to come after samples: plotOf reads them at once for the domains, and fields are
   * initialised from top to bottom.
   */
  protected readonly plots = [this.plotOf('xratio', 'yratio'), this.plotOf('xmap', 'xheterozygosity')];
  /** What is being dragged over a plot, from corner to corner. */
  protected readonly brush = signal<{ plot: Plot; from: Corner; to: Corner } | undefined>(undefined);
  private readonly drawings = viewChildren(ScatterPlot);

  /**
   * Puts the corners in order, so a drag may go in either direction: from (300, 200) to (250, 260)
   * gives x 250, y 200, width 50 and height 60. Without a brush the size is zero.
   */
  protected readonly rectangle = computed(() => {
    const { from, to } = this.brush() ?? { from: { x: 0, y: 0 }, to: { x: 0, y: 0 } };
    return {
      x: Math.min(from.x, to.x),
      y: Math.min(from.y, to.y),
      width: Math.abs(to.x - from.x),
      height: Math.abs(to.y - from.y),
    };
  });
  /**
   * Being selected wins over being hovered in radius and outline. Points fade to 0.3 only while
   * something is selected, and then neither the selected nor the hovered ones do.
   */
  protected readonly points = computed(() =>
    inDrawingOrder(this.samples(), this.selectedNames(), this.hoveredName()).map((sample) => {
      const isSelected = this.selectedNames().has(sample.name);
      const isHovered = sample.name === this.hoveredName();
      return {
        sample,
        radius: isSelected ? 6 : isHovered ? 5 : 4,
        outline: isSelected ? 'stroke-base-content' : isHovered ? 'stroke-line-strong' : 'stroke-base-100',
        outlineWidth: isSelected ? 2 : isHovered ? 1.5 : 1,
        opacity: this.selectedNames().size > 0 && !isSelected && !isHovered ? 0.3 : 1,
      };
    }),
  );
  protected readonly selected = computed(() => this.samples().filter(({ name }) => this.selectedNames().has(name)));
  /**
   * The digits for counts are spread after the shared details so that they override them, and only
   * for a mean of several. With nothing selected the value is NaN, since meanOf divides 0 by 0.
   */
  protected readonly details = computed(() => {
    const isOne = this.selected().length === 1;
    return (isOne ? DETAILS_OF_ONE : DETAILS_OF_SEVERAL).map((metric) => ({
      ...METRIC_DETAILS[metric],
      ...(!isOne && COUNTS.includes(metric) ? { digits: '1.0-0' } : {}),
      value: meanOf(this.selected(), metric),
    }));
  });
  protected readonly selectedNamesList = computed(() => [...this.selectedNames()].join(', '));

  /**
   * 'XY' is lowered to 'xy', found as Male and drawn blue. A missing or unknown sex gets the
   * colour of Unmapped.
   */
  protected sexColor(sex = ''): string {
    return COLORS[SEX_NAMES[sex.toLowerCase()] ?? 'Unmapped'];
  }

  protected resetViews(): void {
    for (const drawing of this.drawings()) drawing.resetZoom();
  }

  protected setMetric(plot: Plot, axis: 'x' | 'y', index: number): void {
    plot[axis].set(AXES[index] ?? AXES[0]);
    // Must follow the change of metric, because it reads both metrics back from the plot.
    plot.domain.set(this.domainOf(plot.x(), plot.y()));
  }

  protected toggle(name: string, { ctrlKey, metaKey }: MouseEvent): void {
    this.selectedNames.update((selected) => afterClick(selected, name, ctrlKey || metaKey));
  }

  protected remove(name: string): void {
    this.samples.update((samples) => samples.filter((sample) => sample.name !== name));
    // A removed name left in here would still count as a selection: it would stay in the list of
    // names and keep the other points faded.
    this.selectedNames.update((selected) => new Set([...selected].filter((other) => other !== name)));
    this.hoveredName.set(undefined);
  }

  protected startBrush(event: PointerEvent, plot: Plot, drawing: ScatterPlot): void {
    // Set on each press, before the early return, so that a press without Shift allows panning
    // again after a brush.
    drawing.canPan.set(!event.shiftKey);
    if (event.button !== 0 || !event.shiftKey) return;
    const corner = drawing.pointAt(event);
    this.brush.set({ plot, from: corner, to: corner });
  }

  protected moveBrush(event: PointerEvent, drawing: ScatterPlot): void {
    // A context menu swallows the release.
    const isPressed = event.buttons > 0;
    this.brush.update((brush) => (brush && isPressed ? { ...brush, to: drawing.pointAt(event) } : undefined));
  }

  protected endBrush(drawing: ScatterPlot): void {
    // Rectangle and plot have to be read before the brush is cleared, for the rectangle shrinks to
    // zero with it.
    const { x, y, width, height } = this.rectangle();
    const plot = this.brush()?.plot;
    this.brush.set(undefined);
    // A slipped click leaves the selection as it was, whereas a larger rectangle around no sample
    // empties it.
    if (!plot || width <= LEAST_RECTANGLE || height <= LEAST_RECTANGLE) return;
    const isIn = (start: number, length: number, place: number) => place >= start && place <= start + length;
    // Samples are compared at their mapped places, in the coordinates of the rectangle, and its
    // edges count as inside.
    const caught = this.samples().filter(
      (sample) => isIn(x, width, drawing.mapX(sample[plot.x()])) && isIn(y, height, drawing.mapY(sample[plot.y()])),
    );
    this.selectedNames.set(new Set(caught.map(({ name }) => name)));
  }

  private plotOf(x: Metric, y: Metric): Plot {
    return { x: signal(x), y: signal(y), domain: signal(this.domainOf(x, y)) };
  }

  private domainOf(x: Metric, y: Metric): PlotDomain | undefined {
    const range = (metric: Metric) =>
      rangeOf(
        this.samples().map((sample) => sample[metric]),
        0.05,
      );
    return this.samples().length > 0 ? { x: range(x), y: range(y) } : undefined;
  }
}
