/*
 * Shows the end of an upload: the parent's projected sentence, a headed list of comments and a
 * link onwards, within the general result view. A restart asked for in that view is passed on
 * through restarted, and what it resets is up to the parent.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowRight, lucideClock, lucideInfo } from '@ng-icons/lucide';
import { SubmissionResult } from '../../../submission/page/submission-result';
import { ToTop } from '../../parts/to-top';

/** Tells, in its content, what was added where. */
@Component({
  selector: 'app-upload-complete',
  imports: [NgIcon, SubmissionResult, ToTop],
  viewProviders: [provideIcons({ lucideArrowRight, lucideClock, lucideInfo })],
  template: `
    <app-submission-result heading="Upload Complete!" (restarted)="restarted.emit()">
      <p class="wrap-anywhere"><ng-content /></p>
      <section class="rounded-field bg-base-200 px-4 py-3">
        <h2 class="mb-2 text-section">{{ commentsHeading() }}</h2>
        <ul class="flex flex-col gap-2">
          @for (comment of comments(); track comment.text) {
            <li class="flex gap-2">
              <ng-icon size="16" class="mt-0.5 text-muted!" [name]="comment.isPending ? 'lucideClock' : 'lucideInfo'" />
              {{ comment.text }}
            </li>
          }
        </ul>
      </section>
      <a actions appToTop class="btn btn-primary">View Sample Dashboard<ng-icon name="lucideArrowRight" size="14" /></a>
    </app-submission-result>
  `,
})
export class UploadComplete {
  readonly commentsHeading = input.required<string>();
  /**
   * The text is also the key by which the list is tracked, so no two comments should have the same
   * one. A pending comment gets a clock, and one without isPending the info sign.
   */
  readonly comments = input.required<readonly { text: string; isPending?: boolean }[]>();
  readonly restarted = output();
}
