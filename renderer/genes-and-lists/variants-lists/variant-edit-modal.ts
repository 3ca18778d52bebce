/*
 * Shows the variant of one entry as fixed facts and lets its PMIDs and comment be edited as text.
 * The entry fills a `Draft`, the form writes into the value of that draft, and saving hands the
 * whole draft to the host. The host answers through `busy` and `failure`. The dialog does not
 * close itself after a save, so the text outlives a failure.
 */
import { Component, computed, input, output } from '@angular/core';
import { form, FormField, FormRoot, readonly } from '@angular/forms/signals';
import type { VariantsListEntry } from '#shared/api/variants-lists';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { pmidNumbers, pmidTexts } from './pmids';
import { getPrimaryId } from './list-entries';

/**
 * The status has no field in the form, but it belongs to what is sent.
 */
type Remarks = Pick<VariantsListEntry, 'pmids' | 'comment' | 'status'>;

/**
 * The first type is what the form edits, with the PMIDs as one text. The second is what gets
 * stored.
 */
export type RemarksDraft = Draft<{ pmids: string; comment: string }, Remarks>;

/** Edits the remarks on an entry. The variant and its names are shown only: an update cannot carry them. */
@Component({
  selector: 'app-variant-edit-modal',
  imports: [DialogGeneralComponent, Field, FormField, FormRoot, InlineError],
  template: `
    <app-dialog-general (exit)="closeModal.emit()">
      <h2 class="dialog-title mb-3">Edit Variant</h2>
      <dl class="facts mb-4">
        @for (fact of facts(); track fact.label) {
          <div>
            <dt>{{ fact.label }}</dt>
            <dd>{{ fact.value || '-' }}</dd>
          </div>
        }
      </dl>
      <form [formRoot]="form">
        <app-field label="PMIDs (comma-separated)"><input class="input" [formField]="form.pmids" /></app-field>
        <app-field label="Comment">
          <textarea rows="3" class="textarea" [formField]="form.comment"></textarea>
        </app-field>
        <div class="form-actions">
          <app-inline-error [text]="failure()" />
          <button type="button" class="btn" (click)="closeModal.emit()">Cancel</button>
          <button class="btn btn-primary" [disabled]="busy()">Save Variant</button>
        </div>
      </form>
    </app-dialog-general>
  `,
})
export class VariantEditModal {
  readonly variant = input.required<VariantsListEntry>();
  /** While the host stores what `save` gave it, and why it could not. */
  readonly busy = input(false);
  readonly failure = input('');
  readonly save = output<RemarksDraft>();
  readonly closeModal = output();

  protected readonly facts = computed(() => {
    const entry = this.variant();
    return [
      { label: 'CPRA HG38 (chr:pos ref>alt)', value: getPrimaryId(entry) },
      { label: 'Gene Symbol', value: entry.geneSymbol },
      { label: 'Gene HGNC ID', value: entry.geneHgncId },
      { label: 'Transcript', value: entry.transcript },
      { label: 'HGVSc', value: entry.hgvsc },
      { label: 'HGVSp', value: entry.hgvsp },
    ];
  });

  /**
   * The first function makes the form's text from the entry, the second turns that text back into
   * remarks. Typed pieces that are no PMIDs drop out there, so "12, abc" is saved as [12]. The
   * status is passed through as the entry has it.
   */
  private readonly draft: RemarksDraft = new Draft(
    () => {
      // An entry without PMIDs or a comment starts with empty texts.
      const { pmids = [], comment = '' } = this.variant();
      return { pmids: pmids.join(', '), comment };
    },
    ({ pmids, comment }) => ({ pmids: pmidNumbers(pmidTexts(pmids)), comment, status: this.variant().status }),
  );
  /**
   * Locked while the host is storing. Submitting only emits the draft and is over at once, so the
   * wait shows in `busy` and not in the form's own state.
   */
  protected readonly form = form(this.draft.value, (draft) => readonly(draft, () => this.busy()), {
    submission: { action: async () => this.save.emit(this.draft) },
  });

  constructor() {
    askBeforeLeaving(() => this.draft.isUnsaved());
  }
}
