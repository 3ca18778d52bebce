/*
 * Derives what a review sheet shows from one triage entry. The hypothesis exists twice: as the
 * stored summary, and as the shown text, where a draft held by the injected TriageActions wins
 * over the stored one. TriageActions has no root provider, so an ancestor has to provide it. The
 * notes are reshaped into discussion events.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TheirText } from '../report/their-text';
import { UnstoredText } from '../../frame/widgets/unstored-text';
import { DiscussionThread } from '../../sample-page/activity/discussion-thread';
import { ReviewActions } from './review-actions';
import { ReviewFacts } from './review-facts';
import { SampleCalls } from './sample-calls';
import { TriageActions } from './triage-actions';
import { toDiscussionEvents, type TriageEntry } from './triage-entry';

/** An expanded variant: its facts, the working hypothesis and the clinical notes. */
@Component({
  selector: 'app-review-sheet',
  imports: [DiscussionThread, ReviewActions, ReviewFacts, SampleCalls, TheirText, UnstoredText],
  host: { class: '@container block' },
  templateUrl: './review-sheet.component.html',
})
export class ReviewSheet {
  readonly entry = input.required<TriageEntry>();
  /** A card has the tier buttons and the actions already. */
  readonly showActions = input(true);

  protected readonly actions = inject(TriageActions);
  protected readonly hypothesis = computed(() => this.entry().variant.hypothesis);
  protected readonly storedText = computed(() => this.hypothesis()?.summary ?? '');
  /**
   * The draft signal is read inside the computed, so typing updates the shown text while
   * storedText stays as it is.
   */
  protected readonly shownText = computed(() => this.actions.getHypothesisDraft(this.entry().id, this.storedText()));
  protected readonly notes = computed(() => toDiscussionEvents(this.entry().variant.comments));
}
