import { afterRenderEffect, Component, DOCUMENT, ElementRef, inject } from '@angular/core';
import { RefuseStrayFiles } from '../../frame/directives/refuse-stray-files';
import { SubmitBatch } from '../batch/submit-batch';
import { CaseDraft } from '../case/case-draft';
import { SubmitCase } from '../case/submit-case';
import { SubmitTrio } from '../trio/submit-trio';
import { Submission } from './submission';
import { SubmissionChoices } from './submission-choices';
import { SubmissionSelection } from './submission-selection';

/** One submission, from the choice of its kind to its result. */
@Component({
  selector: 'app-submission-steps',
  imports: [SubmissionSelection, SubmitBatch, SubmitCase, SubmitTrio],
  providers: [Submission, CaseDraft],
  hostDirectives: [RefuseStrayFiles],
  host: { tabindex: '-1', class: 'outline-none' },
  template: `
    @if (submission.viewState() === 'selection') {
      <app-submission-selection />
    } @else {
      @switch (mode()) {
        @case ('single') {
          <app-submit-case />
        }
        @case ('trio') {
          <app-submit-trio />
        }
        @case ('batch') {
          <app-submit-batch />
        }
      }
    }
  `,
})
export class SubmissionSteps {
  protected readonly submission = inject(Submission);
  protected readonly mode = inject(SubmissionChoices).mode;

  constructor() {
    const page = inject(DOCUMENT);
    const steps = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The button that led to the next step is gone with its focus. The keyboard goes on from the top of that step.
    afterRenderEffect(() => {
      this.submission.viewState();
      if (page.activeElement === page.body) steps.focus({ preventScroll: true });
    });
  }
}
