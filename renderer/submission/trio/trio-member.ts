import { computed, inject, linkedSignal, signal, type WritableSignal } from '@angular/core';
import type { SampleSexType } from '#shared/enumerations';
import type { SampleSuggestion } from '#shared/sample';
import type { CreateAnalysisRequest } from '../../frame/api/sample-records';
import { isSampleName } from '../name-rules';
import { Submission } from '../page/submission';
import { GenomicSource } from '../source/genomic-source';
import { namedAfterFirstFile } from '../suggested-name';

const ROLES = {
  child: { label: 'Child (Proband)', sex: 'unknown', labels: [] },
  mother: { label: 'Mother', sex: 'female', labels: ['mother'] },
  father: { label: 'Father', sex: 'male', labels: ['father'] },
} as const;

export type TrioRole = keyof typeof ROLES;

/** A sample that this form has made, and whose files have not all arrived. */
export interface UnfinishedSample {
  readonly id: number;
  readonly publicId: string;
  readonly request: CreateAnalysisRequest;
}

/** A new sample or one that exists. What was entered for either is kept while the other is chosen. */
export class TrioMember {
  private readonly submission = inject(Submission);

  readonly role: TrioRole;
  readonly label: string;
  readonly sex: WritableSignal<SampleSexType>;
  readonly labels: WritableSignal<readonly string[]>;

  readonly selectionType = signal<'new' | 'existing'>('new');
  readonly existingSample = signal<SampleSuggestion | null>(null);
  readonly source = new GenomicSource();
  readonly unfinished = signal<UnfinishedSample | undefined>(undefined);
  /** What is wrong with the files that were sent for it. Gone when another sample takes its place. */
  readonly fault = linkedSignal({ source: this.existingSample, computation: () => '' });
  /** The user has picked it up, as the message about its files says. */
  readonly isPickedUp = computed(() => {
    const id = this.unfinished()?.id;
    return this.selectionType() === 'existing' && id !== undefined && this.existingSample()?.id === id;
  });
  readonly name = namedAfterFirstFile({ sampleId: '', suggestedId: '' }, this.source.files, this.submission.dataType);

  readonly sampleName = computed(() =>
    this.selectionType() === 'existing' ? (this.existingSample()?.name ?? '') : this.name().sampleId,
  );
  /** All is there, and the name is not one of a sample. */
  readonly isMisnamed = computed(
    () =>
      this.selectionType() === 'new' &&
      this.source.files().length > 0 &&
      this.name().sampleId !== '' &&
      !isSampleName(this.name().sampleId),
  );
  readonly isValid = computed(() =>
    this.selectionType() === 'existing'
      ? this.existingSample() !== null
      : isSampleName(this.name().sampleId) && this.source.files().length > 0,
  );

  constructor(role: TrioRole) {
    const { label, sex, labels } = ROLES[role];
    this.role = role;
    this.label = label;
    this.sex = signal(sex);
    this.labels = signal(labels);
    const entries = [this.name, this.sex, this.labels, this.selectionType, this.existingSample, this.source.files];
    this.submission.askBeforeLeaving(() => entries.map((entry) => entry()));
  }
}
