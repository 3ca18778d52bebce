/*
 * Submits the rows of a batch one after another. For each row it creates the analysis, sends the
 * files and asks whether one of them is at fault, and it writes each stage into `batchSamples`,
 * from which the success count and the failed rows are computed. A failure is kept in its row, so
 * the loop goes on; after the last row the action fails as a whole if any row did.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { action } from '../../frame/loading/action';
import { Page } from '../../frame/widgets/page';
import { injectFaultOfFiles } from '../../samples/upload/fault-of-files';
import type { UploadFileRow } from '../../samples/upload/file-rows';
import { injectSendFiles } from '../../samples/upload/send-file';
import { Submission } from '../page/submission';
import { SubmissionChoices } from '../page/submission-choices';
import { SubmissionResult } from '../page/submission-result';
import { TransferProgress } from '../transfer/transfer-progress';
import { BatchForm } from './batch-form';
import type { BatchSampleRow } from './batch-samples';

const NOT_CREATED =
  'Some samples could not be created — see details below. Those rows need to be retried from scratch.';
const FILES_FAILED =
  "Some files failed to upload. The affected samples were created; retry the failed files from each sample's Files page.";

/**
 * The `Record` over the status type makes the compiler demand a label and a colour for each status
 * that is added.
 */
const ROW_STATES: Record<BatchSampleRow['status'], { label: string; color: string }> = {
  pending: { label: 'Queued', color: 'text-muted' },
  creating: { label: 'Creating sample…', color: 'text-primary' },
  uploading: { label: 'Uploading…', color: 'text-primary' },
  completed: { label: 'Complete', color: 'text-success' },
  error: { label: 'Error', color: 'text-error' },
};

/** Many samples at once. One that fails holds up no other. */
@Component({
  selector: 'app-submit-batch',
  imports: [BatchForm, Page, RouterLink, SubmissionResult, TransferProgress],
  templateUrl: './submit-batch.component.html',
})
export class SubmitBatch {
  private readonly api = inject(ApiService);
  private readonly router = inject(Router);
  private readonly sendFiles = injectSendFiles();
  private readonly faultOfFiles = injectFaultOfFiles();
  protected readonly submission = inject(Submission);
  protected readonly choices = inject(SubmissionChoices);

  protected readonly rowStates = ROW_STATES;
  protected readonly batchSamples = signal<readonly BatchSampleRow[]>([]);
  protected readonly batchSuccessCount = computed(
    () => this.batchSamples().filter(({ status }) => status === 'completed').length,
  );
  protected readonly batchFailedRows = computed(() => this.batchSamples().filter(({ status }) => status === 'error'));

  protected readonly submit = action(async () => {
    this.submission.viewState.set('uploading');
    // The loop walks the array as it stood at the start, although `submitRow` keeps replacing the
    // signal's value. It goes on after a bad row because `submitRow` catches what creating and
    // sending throw.
    for (const row of this.batchSamples()) await this.submitRow(row);
    // This says that the sending is over, not that it went well, so it is set before the failed
    // rows are looked at.
    this.submission.viewState.set('success');
    const failed = this.batchFailedRows();
    // One failed row without an analysis decides the text: if one row failed at creation and
    // another at its files, the user reads `NOT_CREATED`.
    if (failed.length > 0) throw new Error(failed.every((row) => row.analysisPublicId) ? FILES_FAILED : NOT_CREATED);
  });

  constructor() {
    // The signal itself is passed, not its present value, so the rows can be read as they are at a
    // later moment.
    this.submission.askBeforeLeaving(this.batchSamples);
  }

  protected navigateToSample(): void {
    void this.router.navigate(['/samples'], { queryParams: { projectName: this.submission.finalProjectName() } });
  }

  private async submitRow({ id, sampleId, labels, files }: BatchSampleRow): Promise<void> {
    // `change` gets the row as it is now, not as it was when the sending began, so successive
    // updates build on each other.
    const update = (change: (row: BatchSampleRow) => Partial<BatchSampleRow>) =>
      this.batchSamples.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...change(row) } : row)));

    // `index` is the file's position in the row, so the files must keep their order and number
    // during the sending.
    const show = (index: number, file: UploadFileRow) => update((row) => ({ files: row.files.with(index, file) }));
    // Declared outside `try` because the `catch` block tells by it whether the sample was created.
    let analysisPublicId: string | undefined;

    update(() => ({ status: 'creating' }));
    try {
      const request = { ...this.submission.sharedFacts(), analysisName: sampleId, labels: [...labels] };
      analysisPublicId = (await firstValueFrom(this.api.createAnalysis(request))).publicId;
      // The id is stored before the files are sent, so a row whose upload fails still counts as
      // created in `submit`.
      update(() => ({ status: 'uploading', analysisPublicId }));
      await this.sendFiles(files, { analysisId: analysisPublicId, uploadType: 'SAMPLE_INPUT' }, show);
      // Sending without an exception is not enough: a text returned here still turns the row into
      // an error.
      const rowError = await this.faultOfFiles(analysisPublicId);
      update(() => (rowError ? { status: 'error', rowError } : { status: 'completed' }));
    } catch (cause) {
      // Why a file has failed stands beside it.
      const rowError = analysisPublicId ? undefined : `Sample was not created: ${causeText(cause)}`;
      update(() => ({ status: 'error', rowError }));
    }
  }
}
