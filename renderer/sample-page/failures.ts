/*
 * Shows the failures of a sample as paragraphs of one notice.
 */
import { Component, input } from '@angular/core';
import type { SampleDetails } from '#shared/sample';
import { Notice } from '../frame/widgets/notice';

/** Why a sample is "Failed", and what to do. */
@Component({
  selector: 'app-failures',
  imports: [Notice],
  host: { class: 'block empty:hidden' },
  template: `
    @if (of()?.failures; as failures) {
      <app-notice icon tone="danger">
        @for (failure of failures; track $index) {
          <p>{{ failure }}</p>
        }
      </app-notice>
    }
  `,
})
export class Failures {
  /**
   * `undefined`, like a sample without `failures`, renders nothing, and `empty:hidden` then takes
   * the host out of the layout.
   */
  readonly of = input.required<Pick<SampleDetails, 'failures'> | undefined>();
}
