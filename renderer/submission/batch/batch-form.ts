/*
 * Lets the user put right the rows of a batch before they are sent. Files given for the whole
 * batch are spread over the samples by `takeFiles`, while files given to one row stay with that
 * row. Each edit sets a new array with new row objects instead of changing the old ones, so the
 * model reports it and the computed checks run again.
 */
import { Component, computed, inject, input, model, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideTrash2, lucideUpload } from '@ng-icons/lucide';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import type { Action } from '../../frame/loading/action';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { BedFilePicker } from '../../samples/pickers/bed-file-picker';
import { type UploadFileRow, withFiles } from '../../samples/upload/file-rows';
import { LabelsField } from '../fields/labels-field';
import { SampleName } from '../fields/sample-name';
import { isSampleName, repeatedNames } from '../name-rules';
import { ProjectFields } from '../page/project-fields';
import { Submission } from '../page/submission';
import { SubmissionForm } from '../page/submission-form';
import { DATA_FILE_ENDINGS } from '../transfer/accepted-endings';
import { hasBamAndFastq } from '../transfer/has-bam-and-fastq';
import type { BatchSampleRow } from './batch-samples';
import { RowFiles } from './row-files';
import { takeFiles } from './take-files';

/** The samples that the names of the chosen files tell, for the user to put right. */
@Component({
  selector: 'app-batch-form',
  imports: [
    BedFilePicker,
    FileChooser,
    FileDrop,
    LabelsField,
    NgIcon,
    Notice,
    ProjectFields,
    RowFiles,
    SampleName,
    Section,
    SubmissionForm,
  ],
  viewProviders: [provideIcons({ lucidePlus, lucideTrash2, lucideUpload })],
  templateUrl: './batch-form.component.html',
})
export class BatchForm {
  protected readonly submission = inject(Submission);

  readonly rows = model.required<readonly BatchSampleRow[]>();
  readonly submit = input.required<Action<[]>>();

  protected readonly endings = DATA_FILE_ENDINGS;
  protected readonly hasBamAndFastq = hasBamAndFastq;
  protected readonly note = signal('');

  /**
   * Inside the arrow function the bare name is the imported function, not this field, which is
   * reached through `this`.
   */
  protected readonly repeatedNames = computed(() => repeatedNames(this.rows().map(({ sampleId }) => sampleId)));
  /**
   * The length is checked by itself because `every` holds for an empty array, so a batch without
   * rows would pass.
   */
  protected readonly isBatchFormValid = computed(
    () =>
      this.submission.run().valid() &&
      this.rows().length > 0 &&
      this.rows().every(({ sampleId, files }) => isSampleName(sampleId) && files.length > 0),
  );

  protected processGlobalBatchFiles(files: readonly File[]): void {
    const { rows, note } = takeFiles(this.rows(), files, this.submission.dataType());
    this.rows.set(rows);
    // Set even when the note is empty, so the message about an earlier choice goes away.
    this.note.set(note);
  }

  protected processBatchRowFiles(row: BatchSampleRow, files: readonly File[]): void {
    // No matching by name takes place here: the files go to this sample whatever they are called.
    this.updateBatchRow(row, { files: withFiles(row.files, files, this.submission.dataType()) });
  }

  protected removeBatchFile(row: BatchSampleRow, file: UploadFileRow): void {
    // Compares objects, not names, so the caller must pass the very row that the list holds; a
    // copy would remove nothing.
    this.updateBatchRow(row, { files: row.files.filter((one) => one !== file) });
  }

  protected updateBatchRow({ id }: BatchSampleRow, changes: Partial<BatchSampleRow>): void {
    // Rows are found by `id`, as the user can change `sampleId` and two rows may bear the same one
    // for a while.
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...changes } : row)));
  }

  protected removeBatchSample({ id }: BatchSampleRow): void {
    this.rows.update((rows) => rows.filter((row) => row.id !== id));
  }
}
