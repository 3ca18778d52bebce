/*
 * Sets the opened file beside the notebook, so that the user can compare the two samples before
 * variants of one enter the other. Each side shows a name and, below it, a path or else the
 * sample's id.
 */
import { Component, input } from '@angular/core';
import type { Workspace } from '#shared/workspace';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';

/** Closes with true when another sample's variants shall enter the notebook. */
@Component({
  selector: 'app-other-sample-dialog',
  host: { class: 'block max-w-md p-5 wrap-anywhere' },
  template: `
    <h2 class="dialog-title">Add from another sample?</h2>
    <dl class="mt-3 grid grid-cols-[auto_1fr] gap-x-4 gap-y-2">
      <dt class="text-muted">This file</dt>
      <dd>
        <p class="font-semibold">{{ fileName() }}</p>
        <p class="font-mono text-xs text-muted">{{ filePath() ?? sampleId() }}</p>
      </dd>
      <dt class="text-muted">This notebook</dt>
      <dd>
        <p class="font-semibold">{{ notebook()?.sampleName }}</p>
        <p class="font-mono text-xs text-muted">{{ notebookPath() ?? notebook()?.samplePublicId }}</p>
      </dd>
    </dl>
    <p class="mt-3">
      What you add enters this notebook and its report, marked with the file's name. For another patient, cancel and
      open the file from the start page.
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-sm" (click)="dialog.close()">Cancel</button>
      <button type="button" class="btn btn-primary btn-sm" (click)="dialog.close(true)">Add to this notebook</button>
    </div>
  `,
})
export class OtherSampleDialog {
  readonly dialog = injectDialogRef<undefined, true>();

  readonly fileName = input<string>();
  /** Pipelines give the files of every patient the same names. */
  readonly filePath = input<string>();
  /**
   * Required because it stands in when filePath is undefined. An empty path would still win, since
   * ?? passes over only null and undefined.
   */
  readonly sampleId = input.required<string>();
  /**
   * Must be bound but may be null: the name line is then empty, and so is the one below unless
   * notebookPath is given.
   */
  readonly notebook = input.required<Workspace | null>();
  readonly notebookPath = input<string>();
}
