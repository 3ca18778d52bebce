/*
 * Submits one patient and shows what came of it. The analysis is created first, because the
 * uploads, the Google Drive copy, the check of the files and the link to the sample all need its
 * public id. The local files follow, then the copy is started, and last the files are checked.
 * Problems after the creation do not undo the sample; they become the failure text of `submit`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { injectHelpTarget } from '../../frame/browser/help-target';
import { action } from '../../frame/loading/action';
import { Field } from '../../frame/widgets/field';
import { InlineError } from '../../frame/loading/inline-error';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { BedFilePicker } from '../../samples/pickers/bed-file-picker';
import { OriginLocationInput } from '../../samples/pickers/origin-location-input';
import { injectFaultOfFiles } from '../../samples/upload/fault-of-files';
import type { UploadFileRow } from '../../samples/upload/file-rows';
import { injectSendFiles } from '../../samples/upload/send-file';
import { LabelsField } from '../fields/labels-field';
import { NameField } from '../fields/name-field';
import { DEFAULT_PROJECT } from '../name-rules';
import { Submission } from '../page/submission';
import { ProjectFields } from '../page/project-fields';
import { SubmissionChoices } from '../page/submission-choices';
import { SubmissionForm } from '../page/submission-form';
import { SubmissionResult } from '../page/submission-result';
import { SexChoice } from '../sex-choice';
import { TermAutosuggest } from '../terms/term-autosuggest';
import { TransferProgress } from '../transfer/transfer-progress';
import { CaseDraft } from './case-draft';
import { CaseFiles } from './case-files';

const PROJECT_SUGGESTIONS = [DEFAULT_PROJECT, 'Project_Cardio_2024', 'Project_RareDisease_A'];
const FILES_FAILED = "Some files failed to upload. Retry them from the sample's files page.";

/** One patient: the form, the transfer of the files and what came of it. */
@Component({
  selector: 'app-submit-case',
  imports: [
    BedFilePicker,
    CaseFiles,
    Field,
    FormField,
    InlineError,
    LabelsField,
    NameField,
    NgTemplateOutlet,
    Notice,
    OriginLocationInput,
    Page,
    ProjectFields,
    RouterLink,
    Section,
    SexChoice,
    SubmissionForm,
    SubmissionResult,
    TermAutosuggest,
    TransferProgress,
  ],
  templateUrl: './submit-case.component.html',
})
export class SubmitCase {
  private readonly api = inject(ApiService);
  private readonly router = inject(Router);
  private readonly sendFiles = injectSendFiles();
  private readonly faultOfFiles = injectFaultOfFiles();
  protected readonly submission = inject(Submission);
  protected readonly choices = inject(SubmissionChoices);
  protected readonly draft = inject(CaseDraft);
  protected readonly facts = SAMPLE_FACTS;

  protected readonly projectSuggestions = PROJECT_SUGGESTIONS;
  protected readonly helpTarget = injectHelpTarget();

  protected readonly activeUploads = signal<readonly UploadFileRow[]>([]);
  /**
   * Filled as soon as the analysis exists, so its being empty tells the failure text below that no
   * sample was created.
   */
  private readonly createdSamplePublicId = signal('');
  /**
   * `submit` is declared further down, which works because a computed value runs only when it is
   * first read, after the construction.
   */
  protected readonly hasIssues = computed(
    () => this.submit.failure() !== '' || this.draft.source.drive.failed().length > 0,
  );

  protected readonly submit = action(
    async () => {
      // If this throws, nothing after it runs: the view does not change, and the text begins with
      // `Upload failed:`.
      const { publicId } = await firstValueFrom(this.api.createAnalysis(this.draft.request()));
      this.createdSamplePublicId.set(publicId);
      // Taken once, as `show` reports progress by the position in this very array; a second call
      // might give other rows.
      const rows = this.draft.localFiles();
      // The rows must be in place before the sending starts, because `with` throws for a position
      // that the array does not have.
      this.activeUploads.set(rows);
      this.submission.viewState.set('uploading');
      const show = (index: number, row: UploadFileRow) => this.activeUploads.update((shown) => shown.with(index, row));
      let notStarted = '';
      try {
        await this.sendFiles(rows, { analysisId: publicId, uploadType: 'SAMPLE_INPUT' }, show);
      } catch (cause) {
        // The user gets one general sentence, and the first error is kept as its `cause`.
        throw new Error(FILES_FAILED, { cause });
      } finally {
        // In `finally`, so the copy from Google Drive is started even when a local upload has
        // failed. Its own failure is caught and kept as text, because an exception thrown here
        // would take the place of the upload's.
        await this.draft.source.drive.copyTo(publicId).catch((cause: unknown) => {
          notStarted = `Could not start the Google Drive import: ${causeText(cause)}`;
        });
      }
      // The files are checked only if this browser sent some. With no local files and a copy that
      // did not start, `false` is filtered out and the list holds just the sentence about Google
      // Drive.
      const problems = [rows.length > 0 && (await this.faultOfFiles(publicId)), notStarted].filter(Boolean);
      this.submission.viewState.set('success');
      // Thrown after the view has changed, so the result is shown together with the problems,
      // joined into one text.
      if (problems.length > 0) throw new Error(problems.join(' '));
    },
    (cause) => (this.createdSamplePublicId() ? causeText(cause) : `Upload failed: ${causeText(cause)}`),
  );

  protected navigateToSample(): void {
    // Relies on the id that `submit` has stored, so it makes sense only once the analysis was
    // created.
    void this.router.navigate(['/sample2', this.createdSamplePublicId(), 'overview']);
  }
}
