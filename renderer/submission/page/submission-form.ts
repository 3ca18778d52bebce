/*
 * Wraps the fields of one kind of submission, projected as content, in a page with heading, owner
 * tag, way back and submit button. The parent supplies validity, labels and the `sending` action;
 * `Submission` supplies owner, data type and view state. A click goes through `submit`, which asks
 * the projected pickers first and then hands the action to `Submission.send`. While the action
 * runs, fields and buttons are disabled.
 */
import { Component, computed, contentChildren, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowLeft, lucideBuilding2, lucideLock } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import type { Action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Page } from '../../frame/widgets/page';
import { Picker } from '../../samples/pickers/picker';
import { Submission } from './submission';

/** The frame of a form: what is submitted and for whom, the way back, and the button that sends it. */
@Component({
  selector: 'app-submission-form',
  imports: [InlineError, KeepFocus, NgIcon, Page],
  viewProviders: [provideIcons({ lucideArrowLeft, lucideBuilding2, lucideLock })],
  template: `
    <app-page width="table" [heading]="heading()">
      <span
        actions
        class="tag max-w-60"
        [class]="submission.selectedOrgId() === undefined ? 'text-muted' : 'text-accent'"
        [title]="submission.ownershipLabel()"
      >
        <ng-icon size="12" [name]="submission.selectedOrgId() === undefined ? 'lucideLock' : 'lucideBuilding2'" />
        <span class="truncate">{{ submission.ownershipLabel() }}</span>
      </span>
      <button
        actions
        type="button"
        class="btn"
        [disabled]="isSubmitting()"
        (click)="submission.viewState.set('selection')"
      >
        <ng-icon name="lucideArrowLeft" size="14" />Back to selection
      </button>

      <!-- What is being sent can't change under way. -->
      <fieldset class="contents" [disabled]="isSubmitting()"><ng-content /></fieldset>

      @if (submitLabel()) {
        <div appKeepFocus class="form-actions mt-0">
          <app-inline-error [text]="sending()?.failure() ?? ''" />
          @if (!isValid()) {
            <p class="text-muted">{{ missing() || 'Some entries above cannot be used yet.' }}</p>
          }
          <button
            type="button"
            class="btn btn-primary"
            [disabled]="!isValid() || isSubmitting() || isPicking()"
            (click)="submit()"
          >
            @if (isSubmitting()) {
              <span class="loading loading-xs loading-spinner"></span>
            }
            {{ isSubmitting() ? 'Submitting…' : submitLabel() }}
          </button>
        </div>
      }
    </app-page>
  `,
})
export class SubmissionForm {
  /** Behind the kind of data in the heading. */
  readonly mode = input('');
  /** None while there is nothing to send. */
  readonly submitLabel = input('');
  /**
   * False by default, so a form that doesn't bind it can't be sent.
   */
  readonly isValid = input(false);
  /** What is to be done before it is valid. */
  readonly missing = input('');
  readonly sending = input<Action<[]>>();

  protected readonly submission = inject(Submission);
  /**
   * Without `descendants` a picker nested in other markup would be missed, and neither check below
   * would ask it.
   */
  private readonly pickers = contentChildren(Picker, { descendants: true });
  protected readonly isPicking = computed(() => this.pickers().some((picker) => picker.isFetching()));
  /**
   * With no action bound nothing can run, so the fields stay enabled.
   */
  protected readonly isSubmitting = computed(() => this.sending()?.isRunning() ?? false);
  /**
   * 'fastq' with a mode of 'Trio' gives 'FASTQ/BAM Submission — Trio'; an empty mode drops the
   * dash.
   */
  protected readonly heading = computed(() => {
    const data = this.submission.dataType() === 'fastq' ? 'FASTQ/BAM Submission' : 'VCF Submission';
    return this.mode() ? `${data} — ${this.mode()}` : data;
  });

  /**
   * Text that was typed but never picked is not part of the entries, so one refusing picker stops
   * the sending. `some` ends at the first that refuses; the pickers after it are not asked in this
   * click.
   */
  protected submit(): void {
    const sending = this.sending();
    if (sending && !this.pickers().some((picker) => picker.refusesUnusedText())) void this.submission.send(sending);
  }
}
