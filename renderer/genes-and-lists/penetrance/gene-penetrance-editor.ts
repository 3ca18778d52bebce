/*
 * Lets a user see, add, change and delete their own penetrance evidence for one gene. The list is
 * loaded for each gene id and copied into `evidences`, from which `shown` takes what may be
 * displayed. The form is open as long as `edited` holds a record, and the draft takes its starting
 * values from that record. Saving and deleting both load the list again afterwards, and close the
 * form only if it still stands on the record concerned.
 */
import { Component, computed, inject, input, linkedSignal, model, type Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, max, min, validate } from '@angular/forms/signals';
import { firstValueFrom, tap } from 'rxjs';
import { LEVEL_RULE } from '#shared/api/penetrance';
import type { PenetranceEvidence } from '#shared/gene-page';
import { isRefusal } from '../../frame/api/failure-text';
import { PageGeneService } from '../../frame/api/page-gene-service';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { Field } from '../../frame/widgets/field';
import { keptInTab } from '../../notebook/editors/kept-in-tab';
import { PMID, pmidTexts } from '../variants-lists/pmids';

/**
 * The empty id marks evidence that is not stored yet; saving decides by it between creating and
 * updating.
 */
const NEW_EVIDENCE: PenetranceEvidence = { id: '', incompletePenetrance: false, pmids: [], comment: '', accountId: 0 };

/**
 * Puts a record into the shape the inputs need: a missing level becomes `null`, and the PMIDs 1
 * and 2 become the text "1, 2".
 */
function draftOf({ incompletePenetrance, level, pmids, comment }: PenetranceEvidence) {
  return { incompletePenetrance, level: level ?? null, pmids: pmids.join(', '), comment };
}

/**
 * The way back from `draftOf`. An emptied level becomes `undefined` and so drops out of the JSON,
 * while a level of 0 is kept, as `??` replaces only `null` and `undefined`.
 */
function findingsOf({ level, pmids, ...others }: ReturnType<typeof draftOf>) {
  return { ...others, level: level ?? undefined, pmids: pmidTexts(pmids).map(Number) };
}

const evidenceForm = keptInTab((gene: Signal<number>) => {
  /** The evidence that the form was opened on. */
  const edited = linkedSignal<number, PenetranceEvidence | undefined>({ source: gene, computation: () => undefined });
  const draft = new Draft(() => draftOf(edited() ?? NEW_EVIDENCE), findingsOf, edited);
  // With no form open there is nothing to lose, so leaving is not questioned then.
  askBeforeLeaving(() => edited() !== undefined && draft.isUnsaved());
  return { edited, draft };
});

@Component({
  selector: 'app-gene-penetrance-editor',
  imports: [Field, FormField, FormRoot, InlineError, LoadState],
  host: { class: 'flex flex-col gap-3' },
  templateUrl: './gene-penetrance-editor.component.html',
})
export class GenePenetranceEditor {
  private readonly evidenceService = inject(PageGeneService);

  readonly hgncId = input.required<number>();
  /** A first list, shown until the editor has loaded its own. */
  readonly evidences = model<PenetranceEvidence[]>();

  protected readonly stored = rxResource({
    params: () => this.hgncId(),
    stream: ({ params }) => this.evidenceService.getEvidences(params).pipe(tap((list) => this.evidences.set(list))),
  });
  /** Evidence is personal, and gene pages are public. */
  protected readonly needsSignIn = computed(() => isRefusal(this.stored.error()));
  /** One gene's list never stands under another. */
  protected readonly shown = linkedSignal({
    // Lists are compared by identity. If the gene goes from 1 to 2 while `evidences` still holds
    // the list of 1, the result is `undefined`; once another list is set, that one is shown. If
    // gene and list change together, the new list shows at once.
    source: () => ({ gene: this.hgncId(), list: this.evidences() }),
    computation: ({ gene, list }, last): PenetranceEvidence[] | undefined =>
      last && last.source.gene !== gene && last.source.list === list ? undefined : list,
  });

  private readonly entries = evidenceForm(this.hgncId);
  private readonly edited = this.entries.edited;
  protected readonly showInputBox = computed(() => this.edited() !== undefined);
  protected readonly form = form(
    this.entries.draft.value,
    ({ level, pmids }) => {
      min(level, 0, { message: LEVEL_RULE });
      max(level, 1, { message: LEVEL_RULE });
      validate(pmids, ({ value }) => {
        // Names the first piece that is not a PMID, so in "123, PMC9" the message speaks of
        // "PMC9".
        const wrong = pmidTexts(value()).find((piece) => !PMID.test(piece));
        return wrong
          ? { kind: 'pmid', message: `"${wrong}" is not a PMID. Enter numbers, separated by commas.` }
          : null;
      });
    },
    { submission: { action: () => this.createEvidence.run() } },
  );

  protected readonly createEvidence = action(async () => {
    // Remembered so that, after the awaits, the form is closed only if it is still the one that
    // was saved. If the user has opened another record meanwhile, that form stays.
    const opened = this.edited();
    const { id, accountId } = opened ?? NEW_EVIDENCE;
    await this.entries.draft.save(({ seen, ...findings }) => {
      const evidence = { ...findings, id, accountId };
      // Only an update sends `seen` along; new evidence has no earlier state to compare with.
      return firstValueFrom<unknown>(
        id
          ? this.evidenceService.updateEvidence(this.hgncId(), id, { ...evidence, seen })
          : this.evidenceService.createEvidence(this.hgncId(), evidence),
      );
    });
    this.loadEvidences();
    if (this.edited() === opened) this.resetForm();
  }, 'The evidence was not saved.');

  protected readonly deleteEvidence = action(async (id: string) => {
    await firstValueFrom(this.evidenceService.deleteEvidence(this.hgncId(), id));
    this.loadEvidences();
    // Deleting one record leaves a form that is open on another untouched.
    if (this.edited()?.id === id) this.resetForm();
  }, 'The evidence was not deleted.');

  protected readonly isBusy = computed(() => this.createEvidence.isRunning() || this.deleteEvidence.isRunning());

  protected editEvidence(evidence = NEW_EVIDENCE): void {
    // The copy makes each opening a new object, even for the same record or for `NEW_EVIDENCE`.
    // This lets a running save tell its own form from a later one, and makes the signal change,
    // which it would not do for an identical object.
    this.edited.set({ ...evidence });
    // Clears the touched and dirty marks, so that the newly opened form does not start with those
    // of the last one. The failure of an earlier save is removed for the same reason.
    this.form().reset();
    this.createEvidence.clearFailure();
  }

  private resetForm(): void {
    this.edited.set(undefined);
  }

  private loadEvidences(): void {
    reloadAfresh(this.stored);
  }
}
