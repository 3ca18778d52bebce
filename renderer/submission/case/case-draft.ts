import { computed, inject, Injectable, signal } from '@angular/core';
import { disabled, form, required } from '@angular/forms/signals';
import type { SampleSexType } from '#shared/enumerations';
import type { PhenotypeTerm } from '#shared/phenotype-terms';
import { newestOfEachName, type UploadFileRow, uploadFileRow, withFiles } from '#shared/sample-files';
import type { CreateAnalysisRequest } from '../../frame/api/sample-records';
import { DriveFiles, type DriveFileRow, withNewRows, withOneNewRow } from '../../samples/upload/drive-files';
import { sampleNameRule } from '../name-rules';
import { Submission } from '../page/submission';
import { followFirstFile, type SuggestedName } from '../suggested-name';

interface CaseFacts extends SuggestedName {
  sex: SampleSexType;
  /** Days like "1999-12-31", or empty. */
  dateOfBirth: string;
  dateOfBirthNotApplicable: boolean;
  dateOfCollection: string;
  externalId: string;
  description: string;
}

/** The form of a single case. It outlives the form's view, so that the choice of the data can be changed. */
@Injectable()
export class CaseDraft {
  private readonly submission = inject(Submission);

  private readonly facts = signal<CaseFacts>({
    sampleId: '',
    suggestedId: '',
    sex: 'unknown',
    dateOfBirth: '',
    dateOfBirthNotApplicable: false,
    dateOfCollection: '',
    externalId: '',
    description: '',
  });
  readonly form = form(this.facts, ({ sampleId, dateOfBirth, dateOfBirthNotApplicable }) => {
    required(sampleId);
    sampleNameRule(sampleId);
    disabled(dateOfBirth, { when: ({ valueOf }) => valueOf(dateOfBirthNotApplicable) });
  });
  readonly geonameId = signal<number | null>(null);
  readonly labels = signal<readonly string[]>([]);
  readonly phenotypeTerms = signal<readonly PhenotypeTerm[]>([]);
  readonly termIds = computed(() => this.phenotypeTerms().map(({ id }) => id));
  readonly files = signal<readonly UploadFileRow[]>([]);
  readonly drive = new DriveFiles();
  readonly dataRows = computed(() => [...this.files(), ...this.drive.rows()]);
  readonly documents = signal<readonly UploadFileRow[]>([]);

  readonly isValid = computed(() => this.form().valid() && this.submission.run().valid());

  setDateOfBirthNotApplicable(dateOfBirthNotApplicable: boolean): void {
    this.facts.update((facts) => ({ ...facts, dateOfBirthNotApplicable, dateOfBirth: '' }));
  }

  addFiles(files: readonly File[]): void {
    const dataType = this.submission.dataType();
    if (dataType === 'vcf') this.drive.clear();
    this.files.update((rows) => withFiles(rows, files, dataType));
    this.suggestName();
  }

  async importFromDrive(rememberAccount: boolean): Promise<void> {
    const isVcf = this.submission.dataType() === 'vcf';
    const before = this.drive.rows();
    await this.drive.pick(rememberAccount, isVcf ? withOneNewRow : withNewRows);
    if (isVcf && this.drive.rows() !== before) this.files.set([]);
    this.suggestName();
  }

  removeFile(row: UploadFileRow | DriveFileRow): void {
    if ('driveFileId' in row) this.drive.remove(row);
    else this.files.update((rows) => rows.filter((one) => one !== row));
    this.suggestName();
  }

  addDocuments(files: readonly File[]): void {
    const added = files.map((file) => uploadFileRow(file, 'doc'));
    this.documents.update((rows) => newestOfEachName([...rows, ...added]));
  }

  removeDocument(row: UploadFileRow): void {
    this.documents.update((rows) => rows.filter((one) => one !== row));
  }

  request(): CreateAnalysisRequest {
    const { sampleId, sex, dateOfBirth, dateOfBirthNotApplicable, dateOfCollection, description } = this.facts();
    const geonameId = this.geonameId();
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

  private suggestName(): void {
    this.facts.update((facts) => followFirstFile(facts, this.dataRows()[0]?.name, this.submission.dataType()));
  }
}
