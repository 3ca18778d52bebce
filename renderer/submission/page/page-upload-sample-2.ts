/*
 * Picks one of three views from the session: loading until the user check is done, a request to
 * sign in without a user, and the submission steps otherwise. `SubmissionChoices` is provided
 * here, above the keyed steps, so its values outlive each rebuild of them.
 */
import { Component, inject } from '@angular/core';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { SubmissionChoices } from './submission-choices';
import { SubmissionSteps } from './submission-steps';

@Component({
  selector: 'app-page-upload-sample-2',
  imports: [ScreenState, SignInToSeeComponent, SubmissionSteps],
  providers: [SubmissionChoices],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (!session.userCheckDone()) {
      <app-screen-state state="loading" heading="Loading..." />
    } @else if (!session.user()) {
      <app-sign-in-to-see pageName="Upload Sample" />
    } @else {
      <!-- Each case and each user begins with new steps, so that nothing of the last patient can be left in them. -->
      @for (key of [caseNumber() + ' ' + session.user()?.id]; track key) {
        <app-submission-steps />
      }
    }
  `,
})
export class PageUploadSample2 {
  protected readonly session = inject(AppSignalStateService);
  /**
   * For user 7, going from case 1 to 2 changes the key from '1 7' to '2 7'.
   */
  protected readonly caseNumber = inject(SubmissionChoices).caseNumber;
}
