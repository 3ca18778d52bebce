/*
 * Turns a chart's configuration into positions in percent through chartDrawing, computed again
 * only when the config input changes, and leaves the drawing to the template.
 */
import { Component, computed, input } from '@angular/core';
import type { ReportChartConfig } from '#shared/qc-report';
import { chartDrawing } from './qc-drawings';

@Component({
  selector: 'app-report-chart',
  host: { class: 'panel block p-4 text-2xs text-muted [print-color-adjust:exact]' },
  templateUrl: './report-chart.component.html',
})
export class ReportChartComponent {
  readonly config = input.required<ReportChartConfig>();

  protected readonly drawing = computed(() => chartDrawing(this.config()));
}
