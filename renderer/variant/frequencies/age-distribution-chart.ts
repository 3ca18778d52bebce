/*
 * Turns up to four count series, exome and genome carriers with one or two copies, into a stacked
 * histogram by age. The inputs are parsed into `series`, which feeds both the legend and
 * `ageHistogram`, so colors and stacking order agree between them. The result goes to the plot
 * component, which only draws it.
 */
import { Component, computed, input } from '@angular/core';
import { ageHistogram } from './age-histogram';
import { binCounts, type CountSeries } from './carrier-counts';
import { CarrierPlot } from './carrier-plot';

/** How old the carriers are. */
@Component({
  selector: 'app-age-distribution-chart',
  imports: [CarrierPlot],
  host: { class: 'panel flex h-125 flex-col p-3' },
  template: `
    <h4 class="font-medium">Age Distribution</h4>
    <ul class="flex min-h-9 flex-wrap content-start gap-x-3 text-xs text-muted">
      @for (one of series(); track one.name) {
        <li class="flex items-center gap-1.5">
          <span class="size-2.5 rounded-xs" [class]="one.color"></span>{{ one.name }}
        </li>
      }
    </ul>
    <app-carrier-plot
      class="mt-4 grow"
      xTitle="Age"
      yTitle="Variant carriers"
      [xLabels]="histogram().ages"
      [yMax]="histogram().yMax"
      [boxes]="histogram().boxes"
    />
  `,
})
export class AgeDistributionChartComponent {
  /**
   * Each input may be left out: an empty list has no counts and its series is dropped below.
   */
  readonly exomeHetData = input<CountSeries>([]);
  readonly exomeHomData = input<CountSeries>([]);
  readonly genomeHetData = input<CountSeries>([]);
  readonly genomeHomData = input<CountSeries>([]);

  /**
   * The order here is the order of the stack, with the first series at the bottom. A series with
   * no bins leaves the legend too, but one whose bins are all 0 stays in it.
   */
  protected readonly series = computed(() =>
    [
      { name: 'Exome Het', color: 'bg-exome-het', counts: binCounts(this.exomeHetData()) },
      { name: 'Exome Hom', color: 'bg-exome-hom', counts: binCounts(this.exomeHomData()) },
      { name: 'Genome Het', color: 'bg-genome-het', counts: binCounts(this.genomeHetData()) },
      { name: 'Genome Hom', color: 'bg-genome-hom', counts: binCounts(this.genomeHomData()) },
    ].filter(({ counts }) => counts.length > 0),
  );
  /**
   * With no series left, this still gives the age labels and a scale up to 10, so the empty axes
   * are drawn.
   */
  protected readonly histogram = computed(() => ageHistogram(this.series()));
}
