/*
 * Shows the statistics held by the store, with the chromosome bars and the histogram as its parts.
 * The class itself just turns a ratio into its text and its colour.
 */
import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChartColumn, lucideTriangleAlert } from '@ng-icons/lucide';
import { LoadState } from '../../../frame/loading/load-state';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { VcfStore } from '../vcf-store';
import { VcfChromosomeBars } from './vcf-chromosome-bars';
import { VcfHistogram } from './vcf-histogram';

@Component({
  selector: 'app-vcf-statistics-view',
  imports: [DecimalPipe, LoadState, NgIcon, ScreenState, VcfChromosomeBars, VcfHistogram],
  viewProviders: [provideIcons({ lucideChartColumn, lucideTriangleAlert })],
  host: { class: '@container flex flex-col min-h-0 flex-1 overflow-auto bg-canvas' },
  templateUrl: './vcf-statistics-view.component.html',
})
export class VcfStatisticsView {
  protected readonly store = inject(VcfStore);

  /**
   * Only a missing ratio becomes a dash; 0 is a value and reads 0.00.
   */
  protected ratioText(ratio: number | null): string {
    return ratio?.toFixed(2) ?? '—';
  }

  /**
   * The narrow band is tested first, as it lies inside the wide one. So 2.1 is a success, 1.9 and
   * 2.3 are amber, and 1.7 and 3 are errors; the bounds belong to their bands.
   */
  protected ratioColour(ratio: number): string {
    if (ratio >= 2 && ratio <= 2.2) return 'bg-success';
    return ratio >= 1.8 && ratio <= 2.5 ? 'bg-amber' : 'bg-error';
  }
}
