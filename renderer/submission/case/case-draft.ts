/*
 * Holds what the user enters about one patient and turns it into the request for an analysis. The
 * plain facts share one signal that the form edits; labels, terms, origin and documents have
 * signals of their own, and the data files belong to `source`. `request` and `localFiles` read all
 * of these at the moment of the call. There is no root provider, so a component above the users of
 * the draft must provide it.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { disabled, form, required } from '@angular/forms/signals';
import type { SampleSexType } from '#shared/enumerations';
import type { PhenotypeTerm } from '#shared/phenotype-terms';
import type { CreateAnalysisRequest } from '../../frame/api/sample-records';
import { newestOfEachName, type UploadFileRow, uploadFileRow } from '../../samples/upload/file-rows';
import { sampleNameRule } from '../name-rules';
import { Submission } from '../page/submission';
import { GenomicSource } from '../source/genomic-source';
import { namedAfterFirstFile, type SuggestedName } from '../suggested-name';

interface CaseFacts extends SuggestedName {
  sex: SampleSexType;
  /** Days like "1999-12-31", or empty. */
  dateOfBirth: string;
  dateOfBirthNotApplicable: boolean;
  dateOfCollection: string;
  externalId: string;
  description: string;
}

const NOTHING_YET: CaseFacts = {
  sampleId: '',
  suggestedId: '',
  sex: 'unknown',
  dateOfBirth: '',
  dateOfBirthNotApplicable: false,
  dateOfCollection: '',
  externalId: '',
  description: '',
};

/** The form of a single case. It outlives the form's view, so that the choice of the data can be changed. */
@Injectable()
export class CaseDraft {
  private readonly submission = inject(Submission);

  readonly source = new GenomicSource();
  /**
   * Fields are initialised from top to bottom, so `submission` and `source` must stand above this
   * one, and `form` below it.
   */
  private readonly facts = namedAfterFirstFile(NOTHING_YET, this.source.files, this.submission.dataType);
  readonly form = form(this.facts, ({ sampleId, dateOfBirth, dateOfBirthNotApplicable }) => {
    required(sampleId, { message: 'Sample identifier is required.' });
    sampleNameRule(sampleId);
    // `valueOf` is read reactively, so the date field opens and closes as the flag changes.
    disabled(dateOfBirth, { when: ({ valueOf }) => valueOf(dateOfBirthNotApplicable) });
  });
  readonly geonameId = signal<number | null>(null);
  readonly labels = signal<readonly string[]>([]);
  readonly phenotypeTerms = signal<readonly PhenotypeTerm[]>([]);
  readonly termIds = computed(() => this.phenotypeTerms().map(({ id }) => id));
  readonly documents = signal<readonly UploadFileRow[]>([]);

  readonly isValid = computed(() => this.form().valid() && this.submission.run().valid());

  constructor() {
    const { facts, geonameId, labels, termIds, documents, source } = this;
    // The signals are read when the function is called, not here. A new signal for user input must
    // join this list, or the function will not report it.
    this.submission.askBeforeLeaving(() =>
      [facts, geonameId, labels, termIds, documents, source.files].map((entry) => entry()),
    );
  }

  setDateOfBirthNotApplicable(dateOfBirthNotApplicable: boolean): void {
    // Flag and date change in one update, so no reader sees the flag set beside an old date.
    // Taking the flag back does not restore the date.
    this.facts.update((facts) => ({ ...facts, dateOfBirthNotApplicable, dateOfBirth: '' }));
  }

  addDocuments(files: readonly File[]): void {
    const added = files.map((file) => uploadFileRow(file, 'doc'));
    // New rows go last, so the list handed to `newestOfEachName` runs from the oldest to the
    // newest.
    this.documents.update((rows) => newestOfEachName([...rows, ...added]));
  }

  removeDocument(row: UploadFileRow): void {
    this.documents.update((rows) => rows.filter((one) => one !== row));
  }

  /** What this browser sends, the data first. */
  localFiles(): UploadFileRow[] {
    // A data row without a `file` has no content in this browser to send, so it is left out.
    return [...this.source.files().filter((row) => 'file' in row), ...this.documents()];
  }

  request(): CreateAnalysisRequest {
    const { sampleId, sex, dateOfBirth, dateOfBirthNotApplicable, dateOfCollection, description } = this.facts();
    const geonameId = this.geonameId();
    // The shared facts are spread first, so a field named below wins over one of the same name
    // there. Dates and description that were left empty become undefined, while the origin is
    // compared with null, so an id of 0 would still be sent.
    return {
      ...this.submission.sharedFacts(),
      analysisName: sampleId,
      sampleSexType: sex,
      sampleSourceType: 'BLOOD',
      samplePhenotype: { hpos: this.termIds(), description: description || undefined },
      affected: true,
      dateOfBirth: dateOfBirth || undefined,
      dateOfBirthNotApplicable,
      dateOfCollection: dateOfCollection || undefined,
      labels: [...this.labels()],
      reportedGeographicOrigin: geonameId === null ? undefined : { geonameId },
    };
  }
}
