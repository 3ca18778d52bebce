import { afterRenderEffect, Component, DOCUMENT, ElementRef, inject, model, output } from '@angular/core';
import { RefuseStrayFiles } from '../../frame/directives/refuse-stray-files';
import { SubmitBatch } from '../batch/submit-batch';
import { CaseDraft } from '../case/case-draft';
import { SubmitCase } from '../case/submit-case';
import { SubmitTrio } from '../trio/submit-trio';
import { Submission, type SubmissionMode } from './submission';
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
      <app-submission-selection [(mode)]="mode" />
    } @else {
      @switch (mode()) {
        @case ('single') {
          <app-submit-case [(rememberGoogleAccount)]="rememberGoogleAccount" (restarted)="restarted.emit()" />
        }
        @case ('trio') {
          <app-submit-trio [(rememberGoogleAccount)]="rememberGoogleAccount" (restarted)="restarted.emit()" />
        }
        @case ('batch') {
          <app-submit-batch (restarted)="restarted.emit()" />
        }
      }
    }
  `,
})
export class SubmissionSteps {
  readonly mode = model.required<SubmissionMode>();
  readonly rememberGoogleAccount = model.required<boolean>();
  readonly restarted = output();

  protected readonly submission = inject(Submission);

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
