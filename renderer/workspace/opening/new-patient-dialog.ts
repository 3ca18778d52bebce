/*
 * Asks whether changed files belong to another patient and closes with the answer. The files and
 * the last patient, if there is one, come in as the dialog's data, from which the question is
 * worded once, when the dialog is created.
 */
import { Component } from '@angular/core';
import type { ChangedFiles } from '#shared/desktop-api';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { AppDatePipe } from '../../frame/format/app-date-pipe';

const MOST_NAMED = 3;

/** Closes with true for a new patient. Dismissed, it opens nothing. */
@Component({
  selector: 'app-new-patient-dialog',
  imports: [AppDatePipe],
  host: { class: 'block max-w-md p-5 wrap-anywhere' },
  template: `
    <h2 class="dialog-title">Whose file is this?</h2>
    <p class="mt-3">{{ question }}</p>
    <p class="mt-2 text-muted">
      @if (dialog.data.last; as last) {
        The last patient is "{{ last.name }}", worked on until {{ last.date | appDate }}.
      }
      A new patient gets a notebook of their own.
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-primary btn-sm" (click)="dialog.close(true)">New patient</button>
      <button type="button" class="btn btn-sm" (click)="dialog.close(false)">Same patient</button>
    </div>
  `,
})
export class NewPatientDialog {
  readonly dialog = injectDialogRef<ChangedFiles, boolean>();
  /**
   * Has to stay below dialog, because fields are initialised in order and this one reads its data.
   */
  protected readonly question = questionOf(this.dialog.data);
}

function questionOf({ names, haveCalls }: ChangedFiles): string {
  // Five names give 2 here and are listed as three quoted names and "2 more". With three or fewer,
  // nothing is added.
  const more = names.length - MOST_NAMED;
  const named = [...names.slice(0, MOST_NAMED).map((name) => `"${name}"`), ...(more > 0 ? [`${more} more`] : [])];
  const files = new Intl.ListFormat('en').format(named);
  const change = haveCalls ? `The calls in ${files} have` : `${files} ${named.length > 1 ? 'have' : 'has'}`;
  return `${change} changed. Is it another patient's?`;
}
