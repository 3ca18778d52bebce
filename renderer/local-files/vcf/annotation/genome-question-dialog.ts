/*
 * Offers the two builds as buttons, each of which closes the dialog at once with 'hg19' or 'hg38'.
 * Cancel closes it without a value, so whoever opens it must take undefined as "not answered". The
 * choice is only handed back; nothing is stored here.
 */
import { Component } from '@angular/core';
import type { GenomeBuild } from '#shared/local-import';
import { injectDialogRef } from '../../../frame/dialogs/dialog-ref';

/** Closes with the build that the user knows the file to be on. */
@Component({
  selector: 'app-genome-question-dialog',
  host: { class: 'block max-w-md p-5' },
  template: `
    <h2 class="dialog-title">Which genome is this file on?</h2>
    <p class="mt-2">
      Its header does not say, and its variants do not show it. Genes and ClinVar variants are looked up by their places
      in hg38: on another genome they would be wrong.
    </p>
    <div class="dialog-actions">
      <button type="button" class="btn btn-sm" (click)="dialog.close()">Cancel</button>
      <button type="button" class="btn btn-sm" (click)="dialog.close('hg19')">hg19 / GRCh37</button>
      <button type="button" class="btn btn-sm" (click)="dialog.close('hg38')">hg38 / GRCh38</button>
    </div>
  `,
})
export class GenomeQuestionDialog {
  readonly dialog = injectDialogRef<undefined, GenomeBuild>();
}
