/*
 * Loads the QC reports of the current sample and shows them, or a loading or failure state in
 * their place. While a sample is chosen but its details are missing, the state of the details is
 * shown, because the public id for the QC request comes from them.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { defer, of, repeat, takeWhile } from 'rxjs';
import type { QcAnswer } from '#shared/qc-report';
import { ApiService } from '../../frame/api/api-service';
import { LoadState } from '../../frame/loading/load-state';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { QcReportComponent } from './qc-report';

const ASK_AGAIN_MS = 2000;

/** Follows a file that is still being read, so that the figures of its first records give way to the true ones. */
export function qcResource(sampleId: () => string) {
  // Injects, so the function has to be called where injection is possible, such as a field
  // initializer.
  const apiService = inject(ApiService);
  return rxResource({
    params: sampleId,
    // The defer makes a new call for each repeat, and the delay counts from the end of the last
    // answer, so requests do not overlap. The second argument of takeWhile lets the final answer
    // through before the polling stops. An error ends it as well, since repeat follows completion
    // alone. Without an id, an empty answer stands in and nothing is asked.
    stream: ({ params: id }) =>
      id
        ? defer(() => apiService.getQcReportsForSample(id)).pipe(
            repeat({ delay: ASK_AGAIN_MS }),
            takeWhile(({ provisional }) => provisional === true, true),
          )
        : of<QcAnswer>({}),
  });
}

@Component({
  selector: 'app-tab-qc',
  imports: [LoadState, QcReportComponent],
  host: { class: 'block' },
  template: `
    @if (!sample.details.hasValue() && sample.sampleId()) {
      <app-load-state loading="Loading QC reports..." failed="Error loading QC reports." [of]="sample.details" />
    } @else if (qc.hasValue()) {
      <app-qc-report [reports]="qc.value().reports ?? []" [warnings]="qc.value().warnings ?? []" />
    } @else {
      <app-load-state loading="Loading QC reports..." failed="Error loading QC reports." [of]="qc" />
    }
  `,
})
export class TabQc {
  protected readonly sample = inject(SamplePublicService);
  /**
   * The signal itself is passed, not its value, so another sample starts a new load and drops the
   * polling of the old one.
   */
  protected readonly qc = qcResource(this.sample.publicId);
}
