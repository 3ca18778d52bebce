/*
 * Shows the quality control reports of the route's sample, or the error or loading state that
 * stands in for them.
 */
import { Component, input } from '@angular/core';
import { causeText } from '../../frame/api/failure-text';
import { InlineError } from '../../frame/loading/inline-error';
import { ScreenState } from '../../frame/widgets/screen-state';
import { QcReportComponent } from '../qc/qc-report';
import { qcResource } from '../qc/tab-qc';

@Component({
  selector: 'app-quality-control',
  imports: [InlineError, QcReportComponent, ScreenState],
  template: `
    @if (qc.hasValue()) {
      <app-qc-report [reports]="qc.value().reports ?? []" />
    } @else if (qc.error()) {
      <app-inline-error [text]="'Error: ' + causeText(qc.error())" />
    } @else {
      <app-screen-state state="loading" heading="Loading..." />
    }
  `,
})
export class QualityControlComponent {
  /** Of the parent route. */
  readonly sampleId = input<string>();

  /**
   * Given as a function because the input has no value yet while fields are initialised; reading
   * it here directly would fix the id to ''.
   */
  protected readonly qc = qcResource(() => this.sampleId() ?? '');
  protected readonly causeText = causeText;
}
