import { Component, computed, inject, input } from '@angular/core';
import { SelectSampleComponent } from '../../samples/select-sample';
import { isSampleName, REPEATED_NAME_MESSAGE } from '../name-rules';
import { LABEL_SUGGESTIONS, Submission } from '../page/submission';
import { SexChoice } from '../sex-choice';
import { GenomicFileSource } from '../source/genomic-file-source';
import { TagsInput } from '../tags/tags-input';
import type { TrioMember } from './trio-member';

@Component({
  selector: 'app-trio-member-card',
  imports: [GenomicFileSource, SelectSampleComponent, SexChoice, TagsInput],
  host: { class: 'panel flex min-w-0 flex-col' },
  templateUrl: './trio-member-card.component.html',
})
export class TrioMemberCard {
  protected readonly submission = inject(Submission);

  readonly member = input.required<TrioMember>();
  readonly rememberGoogleAccount = input.required<boolean>();
  readonly isNameRepeated = input(false);
  readonly disabled = input(false);

  protected readonly repeatedMessage = REPEATED_NAME_MESSAGE;
  protected readonly labelSuggestions = LABEL_SUGGESTIONS;
  protected readonly hasInvalidName = computed(() => {
    const { sampleId } = this.member().name();
    return sampleId !== '' && !isSampleName(sampleId);
  });

  protected setSampleId(sampleId: string): void {
    this.member().name.update((name) => ({ ...name, sampleId }));
  }
}
