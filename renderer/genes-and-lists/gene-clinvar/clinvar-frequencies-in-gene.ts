/*
 * Prepares a histogram of ClinVar variants by frequency range, with a count per significance
 * group, a logarithmic axis and a threshold line. The scale and the total derive from `bins`, and
 * bars and tick lines get their heights from the same function, so they agree. Its own state is
 * limited to the hovered bar and the tooltip's place; a clicked bar goes out to the host as a
 * range and a type.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input, output, signal } from '@angular/core';
import { CustomDecimalPipe } from '../../frame/format/number-pipes';
import {
  type ClinvarFrequencyBin,
  frequencyBins,
  getLogHeight,
  thresholdPositionPercent,
  yAxisMax,
} from './frequency-bins';

/**
 * `member` is the name of the count in a bin. `as const` keeps the literal names, so that
 * `bin[member]` type-checks and a selection's `type` is one of three strings.
 */
const BARS = [
  { type: 'Benign', member: 'benign', legend: 'Benign / Likely Benign', fill: 'bg-benign', ink: 'text-benign' },
  { type: 'VUS', member: 'vus', legend: 'Uncertain (VUS)', fill: 'bg-amber', ink: 'text-warning' },
  {
    type: 'Pathogenic',
    member: 'pathogenic',
    legend: 'Pathogenic / Likely Pathogenic',
    fill: 'bg-pathogenic',
    ink: 'text-pathogenic',
  },
] as const;

type Bar = (typeof BARS)[number];

export interface ClinvarBarSelection {
  rangeStart: number;
  rangeEnd: number;
  type: Bar['type'];
}

/**
 * The position in a list is the index of the bin, so the order must follow that of
 * `frequencyBins`.
 */
const SAMPLE_COUNTS = {
  benign: [0, 5, 15, 40, 150, 400, 900, 1800, 3500, 6000, 2000],
  vus: [2, 25, 120, 340, 600, 300, 100, 40, 10, 5, 0],
  pathogenic: [50, 200, 450, 800, 250, 40, 10, 2, 0, 0, 0],
};

function sampleBins(): ClinvarFrequencyBin[] {
  const bins = frequencyBins([]);
  for (const [index, bin] of bins.entries()) {
    for (const { member } of BARS) bin[member] = SAMPLE_COUNTS[member][index] ?? 0;
  }
  return bins;
}

/** A label's height, in percent of the plot's. */
const LABEL_HEIGHT = 5;

/**
 * Meant for powers of ten and 0, which divide without a fraction: 10000 gives "10k".
 */
function tickLabel(value: number): string {
  if (value >= 1_000_000) return `${value / 1_000_000}M`;
  return value >= 1000 ? `${value / 1000}k` : `${value}`;
}

@Component({
  selector: 'app-clinvar-frequencies-in-gene',
  imports: [CustomDecimalPipe, DecimalPipe],
  host: { class: 'flex flex-col gap-3' },
  templateUrl: './clinvar-frequencies-in-gene.component.html',
})
export class ClinvarFrequenciesInGene {
  readonly geneSymbol = input<string>();
  /**
   * 0 is a threshold like any other and is drawn; undefined means none.
   */
  readonly thresholdFreq = input<number>();
  /** Made-up counts unless it is bound, for trying the chart out. */
  readonly bins = input<readonly ClinvarFrequencyBin[]>(sampleBins());
  readonly barSelected = output<ClinvarBarSelection>();

  protected readonly bars = BARS;
  protected readonly hoveredData = signal<{ bar: Bar; bin: ClinvarFrequencyBin } | undefined>(undefined);
  protected readonly tooltipPos = signal({ x: 0, y: 0 });

  private readonly yAxisMax = computed(() => yAxisMax(this.bins()));
  /** Each line stands where a bar of its value ends. */
  protected readonly yTicks = computed(() => {
    // An array length must be whole, and a logarithm may fall just beside it. A maximum of 10000
    // gives 4, hence the ticks 10000, 1000, 100, 10, 1 and then 0, which has no logarithm and is
    // added by hand.
    const exponent = Math.round(Math.log10(this.yAxisMax()));
    const values = [...Array.from({ length: exponent + 1 }, (_, step) => 10 ** (exponent - step)), 0];
    return values.map((value, index) => {
      const next = values[index + 1];
      // Drops a label that would run into the one below, but keeps its line. The last value has
      // nothing below it and stays labelled.
      const coversNext = next !== undefined && this.heightOf(value) - this.heightOf(next) < LABEL_HEIGHT;
      return { height: this.heightOf(value), label: coversNext ? '' : tickLabel(value) };
    });
  });
  protected readonly thresholdPositionPercent = computed(() =>
    thresholdPositionPercent(this.bins(), this.thresholdFreq()),
  );
  protected readonly totalVariants = computed(() =>
    this.bins().reduce((sum, { benign, vus, pathogenic }) => sum + benign + vus + pathogenic, 0),
  );

  protected heightOf(count: number): number {
    return getLogHeight(count, this.yAxisMax());
  }

  protected onBarClick({ rangeStart, rangeEnd }: ClinvarFrequencyBin, { type }: Bar): void {
    this.barSelected.emit({ rangeStart, rangeEnd, type });
  }

  protected updateTooltipPos({ clientX, clientY }: MouseEvent, plot: HTMLElement): void {
    const { left, top, width, height } = plot.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    // Moves the tooltip to the other side of the pointer where it would cross the right or bottom
    // edge. In a plot 600 wide, x = 400 needs 575 and gives 415, while x = 500 would need 675 and
    // gives 330.
    this.tooltipPos.set({ x: x + 15 + 160 > width ? x - 170 : x + 15, y: y + 15 + 60 > height ? y - 60 : y + 15 });
  }
}
