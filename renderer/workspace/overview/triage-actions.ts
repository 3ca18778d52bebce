/*
 * Turns what users ask for on a variant into calls on the workspace store, the view store and the
 * locus opener. Requests enter through carryOut, while hypothesis and note texts have methods of
 * their own that work on drafts. Store writes pass through change, which skips them without an
 * open workspace and otherwise hands their promise to SaveNotices. Texts are wrapped in sendText
 * on the way, so that a write travels with the draft it came from.
 */
import { computed, inject, Injectable } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import type { RemoveHypothesisAction } from '#shared/api/workspaces';
import { isRecord } from '#shared/json';
import { isUnsent, sendText, type TextSignal, write } from '../../frame/loading/unsent-texts';
import { NotebookDrafts } from '../../notebook/record/notebook-drafts';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { LocusOpener } from '../../notebook/view/locus-opener';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import type { DiscussionEvent } from '../../sample-page/activity/discussion-event';
import { SaveNotices, type SaveTexts } from '../save-notices';
import { toDetailsRecord, type TriageEntry, type TriageRequest } from './triage-entry';
import { fromTierNumber, type TierNumber, vDetailsId } from './variant-facts';

/** What the rows, cards and review sheets of one overview tab do to the open workspace. */
@Injectable()
export class TriageActions {
  private readonly store = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly locusOpener = inject(LocusOpener);
  private readonly notices = inject(SaveNotices);
  private readonly toastr = inject(ToastrService);
  private readonly drafts = inject(NotebookDrafts);

  /** A tier or a flag changed here would change a report that is already signed. */
  readonly closedNotice = this.store.closedNotice;
  /**
   * Undefined means open; any other notice locks.
   */
  readonly isLocked = computed(() => this.closedNotice() !== undefined);

  /**
   * Callers have to ask this before they offer a change, as carryOut does not check it.
   */
  canEdit({ isRemoved }: TriageEntry): boolean {
    return !isRemoved && !this.isLocked();
  }

  /**
   * Comparing the plain strings first narrows the last branch to the object form, so `{ tier:
   * undefined }` arrives there and clears the tier. Nobody waits for the saves; their outcome is
   * told by the notices.
   */
  carryOut(entry: TriageEntry, request: TriageRequest): void {
    if (request === 'report') void this.toggleReport(entry);
    else if (request === 'details') this.openDetails(entry);
    else if (request === 'igv') this.openIgv(entry);
    else if (request === 'remove') void this.deleteVariant(entry.id);
    else if (request === 'restore') this.toastr.warning('Restore not yet supported.');
    else void this.assignTier(entry.id, request.tier);
  }

  /**
   * Keyed by kind as well as by variant, so the hypothesis and the note of one variant never share
   * a draft.
   */
  draftOf(kind: 'hypothesis' | 'note', variantId: string): TextSignal {
    return this.drafts.of(this.store.workspaceId() ?? '', kind, variantId);
  }

  /**
   * The drafts are read as signals, so a computed that calls this follows them.
   */
  holdsText(variantId: string): boolean {
    return isUnsent(this.draftOf('hypothesis', variantId)()) || isUnsent(this.draftOf('note', variantId)());
  }

  /**
   * Only a missing draft gives the fallback. A draft that the user has emptied stays empty instead
   * of bringing the stored text back.
   */
  getHypothesisDraft(variantId: string, fallback: string): string {
    return this.draftOf('hypothesis', variantId)()?.text ?? fallback;
  }

  setHypothesisDraft(variantId: string, text: string): void {
    write(this.draftOf('hypothesis', variantId), text, this.storedHypothesis(variantId));
  }

  /**
   * Without a draft the fallback is empty, so nothing is sent; blanks alone are not sent either.
   * Taking a hypothesis away is the job of clearHypothesis.
   */
  async saveHypothesis(variantId: string): Promise<void> {
    const summary = this.getHypothesisDraft(variantId, '').trim();
    if (!summary) return;
    await this.changeHypothesis(
      variantId,
      summary,
      (action) =>
        this.store.setVariantHypothesis({ ...action, hypothesis: { summary, actor: this.store.currentUser() } }),
      { done: 'Hypothesis saved.', failed: 'Hypothesis not stored' },
    );
  }

  /**
   * The empty wanted text stands for no hypothesis, matching what storedHypothesis gives for a
   * variant without one.
   */
  async clearHypothesis(variantId: string): Promise<void> {
    await this.changeHypothesis(variantId, '', (action) => this.store.removeVariantHypothesis(action), {
      done: 'Hypothesis cleared.',
      kind: 'info',
      failed: 'Hypothesis not cleared',
    });
  }

  /**
   * The text comes from the event, not from the note draft, which is only handed to sendText
   * beside the request.
   */
  addComment(variantId: string, { id, content: commentText = '' }: DiscussionEvent): Promise<boolean> {
    const send = () =>
      sendText({
        draft: this.draftOf('note', variantId),
        send: () => this.store.addVariantComment({ variantId, commentText }, id),
      });
    return this.change(send, { done: 'Note added.', failed: 'Note not stored' });
  }

  private assignTier(variantId: string, tier: TierNumber | undefined): Promise<boolean> {
    return this.change(() => this.store.changeVariantTier({ variantId, newTier: fromTierNumber(tier), reason: '' }), {
      done: tier ? `Assigned to Tier ${tier}` : 'Tier cleared.',
      kind: 'info',
      failed: 'Tier not changed',
    });
  }

  /**
   * The direction follows inReport as it was in the entry when the user asked, not the present
   * state of the store.
   */
  private toggleReport({ id, inReport }: TriageEntry): Promise<boolean> {
    return this.change(() => (inReport ? this.store.removeVariantFromReport(id) : this.store.addVariantToReport(id)), {
      failed: 'Report not changed',
    });
  }

  private deleteVariant(variantId: string): Promise<boolean> {
    return this.change(() => this.store.removeVariant(variantId), {
      done: 'Variant removed from panel.',
      kind: 'info',
      failed: 'Variant not removed',
    });
  }

  /**
   * The id is built from the variant's place, such as `del:7:100-200`, so it matches the page that
   * a table row opens for the same event.
   */
  private openDetails(entry: TriageEntry): void {
    const { variantType, genome, genomeAssumed } = entry.snapshot;
    const id = vDetailsId(entry.variant);
    this.viewStore.openDetailsWithRecord(id, toDetailsRecord(entry), variantType, genome, genomeAssumed);
  }

  private openIgv({ gene, snapshot }: TriageEntry): void {
    const { chromosome, start } = snapshot;
    this.toastr.info(`Opening ${gene} locus on local genomic IGV Browser...`);
    if (chromosome && start) this.locusOpener.open(`${chromosome}:${start}`, snapshot);
  }

  /**
   * Empty both for a variant that is not held and for one without a hypothesis.
   */
  private storedHypothesis(variantId: string): string {
    return this.store.heldVariants().find(({ id }) => id === variantId)?.hypothesis?.summary ?? '';
  }

  /**
   * Shared by saving and clearing, which differ in the write and in `wanted`, the text that should
   * be stored afterwards.
   */
  private changeHypothesis(
    variantId: string,
    wanted: string,
    write: (action: RemoveHypothesisAction) => Promise<unknown>,
    texts: SaveTexts,
  ): Promise<boolean> {
    const send = () =>
      sendText({
        draft: this.draftOf('hypothesis', variantId),
        // An empty or absent `seen` goes out as no hypothesis at all, not as one with an empty
        // summary.
        send: ({ seen }) => write({ variantId, seen: { hypothesis: seen ? { summary: seen } : undefined } }),
        // The hypothesis is checked to be a record before its summary is read; otherwise the
        // result is false.
        storedIn: ({ hypothesis }) => isRecord(hypothesis) && hypothesis['summary'],
        stored: this.storedHypothesis(variantId),
        wanted,
      });
    return this.change(send, texts);
  }

  /**
   * Takes a function rather than a promise, so that nothing starts without an open workspace. In
   * that case it resolves to false and shows no notice.
   */
  private async change(write: () => Promise<unknown>, texts: SaveTexts): Promise<boolean> {
    return this.store.workspace() !== null && this.notices.announce(write(), texts);
  }
}
