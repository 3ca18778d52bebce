/*
 * Shows a histogram of allele balance among heterozygous carriers, with a red line at the average.
 * One computed result supplies the bars, the top of the scale, the average as text and the place
 * of the line. The line is passed as content into the plot, so its percentage counts along the
 * same width as the bars.
 */
import { Component, computed, input, type OnInit } from '@angular/core';
import { ALLELE_BALANCE_BINS, alleleBalance, binCounts, type CountSeries } from './carrier-counts';
import { CarrierPlot, type PlotBox } from './carrier-plot';

/**
 * Labels only every fourth tick and the last, which gives 0.00, 0.20, 0.40, 0.60, 0.80 and 0.95.
 * The others are blank but keep their tick mark.
 */
const TICKS = Array.from({ length: ALLELE_BALANCE_BINS }, (_, tick) =>
  tick % 4 === 0 || tick === ALLELE_BALANCE_BINS - 1 ? (0.05 * tick).toFixed(2) : '',
);

/** Which share of their reads show the allele in heterozygous carriers. */
@Component({
  selector: 'app-allele-balance-chart',
  imports: [CarrierPlot],
  host: { class: 'panel flex h-125 flex-col p-3' },
  template: `
    <h4 class="font-medium">Allele Balance Distribution</h4>
    <p class="flex items-center gap-1.5 text-xs text-muted">
      <span class="h-0.5 w-4 shrink-0 bg-track-red"></span>Red line indicates average allele balance
    </p>
    <p>Average allele balance: {{ balance().averageAlleleBalance }}</p>
    <app-carrier-plot
      class="mt-4 grow"
      xTitle="Allele balance"
      yTitle="Heterozygous variant carriers"
      [xLabels]="ticks"
      [yMax]="balance().yMax"
      [boxes]="boxes()"
    >
      <div
        class="pointer-events-none absolute inset-y-0 w-0.5 -translate-x-1/2 bg-track-red"
        [style.left.%]="balance().averageLinePosition"
      ></div>
    </app-carrier-plot>
  `,
})
export class AlleleBalanceChartComponent implements OnInit {
  readonly data = input.required<CountSeries>();

  protected readonly ticks = TICKS;
  protected readonly balance = computed(() => alleleBalance(this.data()));
  /**
   * Bars are 5% apart, so one at index 20 would start at 100.5%, outside the plot, and is left
   * out. Its carriers still count in the average and the scale.
   */
  protected readonly boxes = computed(() =>
    this.balance()
      .chartBars.filter(({ index }) => index < ALLELE_BALANCE_BINS)
      .map((bar): PlotBox => ({
        left: bar.leftPercentage,
        bottom: 0,
        width: bar.widthPercentage,
        height: bar.heightPercentage,
        color: 'bg-bar',
        text: `${bar.rangeStart}-${bar.rangeEnd}: ${bar.value} carriers`,
      })),
  );

  /**
   * A required input can't be read in the constructor yet, hence the hook. It runs once, so data
   * set later is not checked, and a wrong length only warns: the chart is drawn all the same.
   */
  ngOnInit(): void {
    const { length } = binCounts(this.data());
    if (length !== ALLELE_BALANCE_BINS)
      console.warn('AlleleBalanceHistogram: Expected exactly 20 data points, got', length);
  }
}
