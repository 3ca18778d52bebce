/*
 * Keeps the variants of one triage in a signal and turns requests into edits of it. The entries
 * derive from that signal and the board is built on them, so an edit has to replace a variant and
 * not write into it. All edits pass through one private method that works by id, and the handlers
 * report most of them in a toast. Changes live in this component's signal.
 */
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCheck,
  lucideDownload,
  lucideInfo,
  lucideListFilter,
  lucideMoon,
  lucideSun,
  lucideTrash2,
} from '@ng-icons/lucide';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { SingleClicksDirective } from '../../../frame/directives/single-clicks';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { TierHeading } from '../../../workspace/overview/tier-heading';
import { triageBoard } from '../../../workspace/overview/triage-board';
import { TriageCard } from '../../../workspace/overview/triage-card';
import type { TriageRequest } from '../../../workspace/overview/triage-entry';
import { TriageRow } from '../../../workspace/overview/triage-row';
import { TriageTable } from '../../../workspace/overview/triage-table';
import { TriageToolbar } from '../../../workspace/overview/triage-toolbar';
import { BriefNotice, briefNotices } from '../../parts/brief-notice';
import { OwnPalette } from '../../parts/own-palette';
import { TriageSheet } from './triage-sheet';
import { builtInVariants, FILTER_SUBTITLES, toTriageFacts, type TriageVariant } from './triage-variants';

/** The triage of one case: its variants by tier, with hypotheses, notes and the draft report. */
@Component({
  selector: 'app-variants-list-voi-mockup',
  imports: [
    BriefNotice,
    NgIcon,
    OwnPalette,
    ScreenState,
    TierHeading,
    TriageCard,
    TriageRow,
    TriageSheet,
    TriageTable,
    TriageToolbar,
  ],
  viewProviders: [
    provideIcons({
      lucideCheck,
      lucideDownload,
      lucideInfo,
      lucideListFilter,
      lucideMoon,
      lucideSun,
      lucideTrash2,
    }),
  ],
  hostDirectives: [KeepFocus, SingleClicksDirective],
  host: { class: 'block' },
  templateUrl: './variants-list-voi-mockup.component.html',
})
export class VariantsListVoiMockupComponent {
  protected readonly subtitles = FILTER_SUBTITLES;
  protected readonly toast = briefNotices('itself');
  protected readonly isDarkMode = signal(false);
  protected readonly variants = signal<readonly TriageVariant[]>(builtInVariants());
  /**
   * Mapping also hands over the index and the array, so `toTriageFacts` must not take a second
   * parameter with another meaning.
   */
  private readonly entries = computed(() => this.variants().map(toTriageFacts));
  /**
   * The signal itself is passed, not its present value, so entries computed after an edit can
   * still be read.
   */
  protected readonly board = triageBoard(this.entries, ({ variant }) => variant.priorityScore);

  /**
   * A request is either one of the fixed words or an object that carries a tier. The variant is
   * the state before the change, which the messages rely on.
   */
  protected carryOut(variant: TriageVariant, request: TriageRequest): void {
    const { id, gene, includedInReport } = variant;
    if (request === 'details') {
      this.toast.show(`Requesting external records for ${gene}...`);
    } else if (request === 'igv') {
      this.toast.show(`Opening ${gene} locus on local genomic IGV Browser...`);
    } else if (request === 'report') {
      this.change(id, { includedInReport: !includedInReport });
      // The old flag is tested: a variant that was in the report has just been taken out.
      this.toast.show(`${gene} ${includedInReport ? 'removed from report.' : 'flagged for draft clinical report.'}`);
    } else if (request === 'remove') {
      // The variant is only flagged and stays in the list, so that a restore can find it by id and
      // clear the flag.
      this.change(id, { deleted: true });
      this.board.collapse(id);
      this.toast.show('Variant removed from panel. You can restore it using "Show deleted".');
    } else if (request === 'restore') {
      this.change(id, { deleted: false });
      this.toast.show('Variant restored to the active triage session.');
    } else {
      // Only the object form is left here. A missing tier becomes null, which overwrites the old
      // one and selects the second message.
      const { tier = null } = request;
      this.change(id, { tier });
      this.toast.show(tier ? `Assigned to Clinical Tier ${tier}` : 'Unassigned variant tier classification.');
    }
  }

  protected updateHypothesis(id: string, hypothesis: string): void {
    this.change(id, { hypothesis, hypothesisAuthor: 'Current Clinician (Modified)' });
  }

  protected addComment({ id, comments }: TriageVariant, typed: string): void {
    // Blank input ends here, so spaces alone add neither a note nor a toast.
    const text = typed.trim();
    if (!text) return;
    const note = {
      id: Math.random().toString(36).slice(2, 9),
      author: 'Current Clinician',
      text,
      timestamp: new Date(),
    };
    // The new list starts from the notes of the variant passed in, so it must be the current one,
    // or notes added since would be lost.
    this.change(id, { comments: [...comments, note] });
    this.toast.show('Note added to interpretation logs.');
  }

  /**
   * Copies the matching variant with the given fields on top and keeps the other objects as they
   * are. An unknown id changes no variant.
   */
  private change(id: string, fields: Partial<TriageVariant>): void {
    this.variants.update((variants) =>
      variants.map((variant) => (variant.id === id ? { ...variant, ...fields } : variant)),
    );
  }
}
