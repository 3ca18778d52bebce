/*
 * Shows the outcome of a submission as a panel with a heading, an error text, projected details
 * and a footer of ways onward. It decides nothing itself: the parent passes the texts and
 * `hasIssues`, and acts on `restarted` and `viewed`. The status role lets screen readers announce
 * the heading without moving the focus.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck, lucideTriangleAlert } from '@ng-icons/lucide';
import { InlineError } from '../../frame/loading/inline-error';

/** How a submission ended, and where to go from there: by a button, or by the link that is marked `actions`. */
@Component({
  selector: 'app-submission-result',
  imports: [InlineError, NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck, lucideTriangleAlert })],
  host: { class: 'mx-auto flex w-full max-w-xl flex-col p-4 sm:p-10' },
  template: `
    <div class="panel flex flex-col gap-4 p-6">
      <header role="status" class="flex items-center gap-3">
        <ng-icon
          size="28"
          [class]="hasIssues() ? 'text-warning!' : 'text-success!'"
          [name]="hasIssues() ? 'lucideTriangleAlert' : 'lucideCircleCheck'"
        />
        <h1 class="text-title wrap-anywhere">{{ heading() }}</h1>
      </header>
      <app-inline-error [text]="errorMessage()" />
      <ng-content />
      <footer class="flex flex-wrap justify-end gap-2">
        <button type="button" class="btn" (click)="restarted.emit()">Upload Another Case</button>
        @if (viewLabel()) {
          <button type="button" class="btn btn-primary" (click)="viewed.emit()">{{ viewLabel() }}</button>
        }
        <ng-content select="[actions]" />
      </footer>
    </div>
  `,
})
export class SubmissionResult {
  readonly heading = input.required<string>();
  /**
   * Changes the icon and its colour only. Heading and error text don't depend on it, so the parent
   * has to keep them in agreement.
   */
  readonly hasIssues = input(false);
  readonly errorMessage = input('');
  /**
   * Empty leaves the button out, and then `viewed` is never emitted.
   */
  readonly viewLabel = input('');
  readonly viewed = output();
  readonly restarted = output();
}
