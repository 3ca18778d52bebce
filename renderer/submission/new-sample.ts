import { computed, inject, signal, type Signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../frame/api/api-service';
import { explainedFailure } from '../frame/api/failure-text';
import type { CreateAnalysisRequest } from '../frame/api/sample-records';
import type { FileUpload } from '../samples/upload/file-upload';

/**
 * A sample that a form makes once, however often a later step is tried again. Files that failed are sent again. Make it
 * where `inject` may be called.
 */
export class NewSample {
  private readonly api = inject(ApiService);
  private readonly record = signal<{ id: number; publicId: string } | undefined>(undefined);

  readonly created = this.record.asReadonly();
  readonly isComplete = computed(() => this.record() !== undefined && this.upload().stage() === 'UPLOADED');

  constructor(private readonly upload: Signal<FileUpload>) {}

  /** Ends when every file has arrived or failed. Fails when there is no sample. */
  async submit(request: CreateAnalysisRequest): Promise<{ id: number; failedFiles: string[] }> {
    // The user may leave the page, and the widget with it.
    const upload = this.upload();
    const known = this.record();
    const sample = known ?? (await this.create(request));
    this.record.set(sample);
    // The user may have sent the rest in the upload widget, or be at it.
    const isOpen = upload.stage() === 'SELECT_FILE' || upload.stage() === 'ERROR';
    if (!known || (isOpen && upload.hasFiles())) await upload.uploadFile({ analysisId: sample.publicId });
    const failedFiles = upload.failedFiles().map((name) => `${name} of ${request.analysisName}`);
    return { id: sample.id, failedFiles };
  }

  reset(): void {
    this.record.set(undefined);
    this.upload().reset();
  }

  private async create(request: CreateAnalysisRequest) {
    try {
      return await firstValueFrom(this.api.createAnalysis(request));
    } catch (cause) {
      throw explainedFailure(`${request.analysisName} was not created.`, cause);
    }
  }
}
