/*
 * Draws the common surroundings of a submission form and projects the form itself between header
 * and button. The way back acts on the draft directly and changes its step without a reset, so the
 * entries survive. Sending is left to the parent: the button emits submitted, and the parent says
 * through isValid whether it may be pressed.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowLeft } from '@ng-icons/lucide';
import type { SubmissionDraft } from './submission-draft';

/** Around each form: the way back, what is submitted, and the button that sends it. */
@Component({
  selector: 'app-submission-frame',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideArrowLeft })],
  host: { class: 'mx-auto flex w-full max-w-7xl flex-col gap-4 p-4 sm:p-6' },
  template: `
    <header class="flex flex-wrap items-center gap-2">
      <button type="button" class="btn mr-auto" (click)="draft().show('selection')">
        <ng-icon name="lucideArrowLeft" size="14" />Back to selection
      </button>
      <h1 class="tag text-primary">{{ badge() }}</h1>
    </header>
    <ng-content />
    @if (submitLabel()) {
      <div class="form-actions mt-0">
        <button type="button" class="btn btn-primary" [disabled]="!isValid()" (click)="submitted.emit()">
          {{ submitLabel() }}
        </button>
      </div>
    }
  `,
})
export class SubmissionFrame {
  readonly draft = input.required<SubmissionDraft>();
  readonly badge = input.required<string>();
  /**
   * While this is empty there is no button at all.
   */
  readonly submitLabel = input('');
  /**
   * A bare attribute counts as true. Left out, it is false and the button stays disabled.
   */
  readonly isValid = input(false, { transform: booleanAttribute });
  readonly submitted = output();
}
