/*
 * Edits one member of a trio. The card holds no copy: it changes the signals of the `TrioMember`
 * it is given, so the form that owns the member sees each entry without an output event.
 */
import { Component, inject, input } from '@angular/core';
import { SelectSampleComponent } from '../../samples/select-sample';
import { LabelsField } from '../fields/labels-field';
import { SampleName } from '../fields/sample-name';
import { Submission } from '../page/submission';
import { SubmissionChoices } from '../page/submission-choices';
import { SexChoice } from '../sex-choice';
import { GenomicFileSource } from '../source/genomic-file-source';
import type { TrioMember } from './trio-member';

@Component({
  selector: 'app-trio-member-card',
  imports: [GenomicFileSource, LabelsField, SampleName, SelectSampleComponent, SexChoice],
  host: { class: 'panel flex min-w-0 flex-col' },
  templateUrl: './trio-member-card.component.html',
})
export class TrioMemberCard {
  protected readonly submission = inject(Submission);
  protected readonly rememberGoogleAccount = inject(SubmissionChoices).rememberGoogleAccount;

  readonly member = input.required<TrioMember>();
  readonly isNameRepeated = input(false);
  readonly disabled = input(false);

  protected setSampleId(sampleId: string): void {
    // Replaces only `sampleId`; the spread keeps `suggestedId`, which the same signal holds.
    this.member().name.update((name) => ({ ...name, sampleId }));
  }
}
