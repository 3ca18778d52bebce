import { Component, inject, model, output } from '@angular/core';
import { KeepFocus } from '../../frame/directives/keep-focus';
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
  hostDirectives: [KeepFocus],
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
}
