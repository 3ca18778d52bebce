/*
 * Edits a batch of samples, one row for each, whose rows belong to the parent through a two-way
 * model. Files chosen for the whole batch go through groupFiles, which finds or creates their rows
 * by name; files added to a row stay in that row. The draft supplies the project name and the data
 * type, on which the accepted endings depend.
 */
import { Component, computed, input, model, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideTrash2, lucideUpload } from '@ng-icons/lucide';
import { FileChooser } from '../../../frame/directives/file-chooser';
import { FileDrop } from '../../../frame/directives/file-drop';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';
import { RowFiles } from '../../../submission/batch/row-files';
import { READ_ENDINGS, VCF_ENDINGS, withFiles, withoutName } from '../parts/file-entries';
import { ProjectName } from '../parts/project-name';
import type { SubmissionDraft } from '../parts/submission-draft';
import { SubmissionFrame } from '../parts/submission-frame';
import { TargetRegion } from '../parts/target-region';
import { type BatchRow, groupFiles } from './batch-files';
import { isCaseName } from './case-name-rule';

/** Many samples, told apart by the names of their files. */
@Component({
  selector: 'app-mockup-batch-form',
  imports: [
    FileChooser,
    FileDrop,
    KeepFocus,
    NgIcon,
    Notice,
    ProjectName,
    RowFiles,
    Section,
    SubmissionFrame,
    TargetRegion,
  ],
  viewProviders: [provideIcons({ lucidePlus, lucideTrash2, lucideUpload })],
  templateUrl: './batch-form.component.html',
})
export class BatchForm {
  readonly draft = input.required<SubmissionDraft>();
  readonly rows = model.required<readonly BatchRow[]>();
  readonly submitted = output();

  protected readonly endings = computed(() => (this.draft().areReads() ? READ_ENDINGS : VCF_ENDINGS));
  /**
   * With no rows the second condition holds by itself, and the project name alone decides.
   */
  protected readonly isValid = computed(
    () =>
      this.draft().projectName().valid() &&
      this.rows().every(({ sampleId, files }) => isCaseName(sampleId) && files.length > 0),
  );

  /**
   * An empty name isn't marked as wrong. It can arise without any typing, as '_R1.fastq' leaves
   * nothing for a name.
   */
  protected hasWrongName({ sampleId }: BatchRow): boolean {
    return sampleId !== '' && !isCaseName(sampleId);
  }

  protected group(files: readonly File[]): void {
    this.rows.update((rows) => groupFiles(rows, files, this.draft().dataType()));
  }

  protected addFiles(row: BatchRow, files: readonly File[]): void {
    this.update(row, { files: withFiles(row.files, files, this.draft().dataType()) });
  }

  protected removeFile(row: BatchRow, name: string): void {
    this.update(row, { files: withoutName(row.files, name) });
  }

  /**
   * Rows are found by id, since the name may be the very thing that changes. The row keeps its
   * place while its name is edited; sorting happens only in groupFiles.
   */
  protected update({ id }: BatchRow, changes: Partial<BatchRow>): void {
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...changes } : row)));
  }

  protected removeRow({ id }: BatchRow): void {
    this.rows.update((rows) => rows.filter((row) => row.id !== id));
  }
}
