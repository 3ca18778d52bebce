/*
 * Uploads one chosen file and hands the annotated answer to the browser as a download. The chosen
 * file and the running state are signals: the first is what an upload sends, and the second keeps
 * two uploads from overlapping.
 */
import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { annotateUploadedVcf } from '#shared/api/tools';
import { ApiHttp } from '../frame/api/api-http';
import { environment } from '../frame/boot/environment';
import { downloadBlob } from '../frame/browser/download-blob';
import { injectHelpTarget } from '../frame/browser/help-target';
import { injectReportingFailure } from '../frame/loading/reporting-failure';
import { Notice } from '../frame/widgets/notice';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';

@Component({
  selector: 'app-annotate-vcf',
  imports: [Notice, Page, RouterLink, Section],
  templateUrl: './page-annotate-vcf.component.html',
})
export class AnnotateVcfComponent {
  private readonly http = inject(ApiHttp);
  private readonly document = inject(DOCUMENT);
  private readonly reportingFailure = injectReportingFailure();

  protected readonly cliUrl = environment.cliUrl;
  protected readonly helpTarget = injectHelpTarget();
  protected readonly selectedFile = signal<File | undefined>(undefined);
  protected readonly inProgress = signal(false);

  protected onFileSelected({ target }: Event): void {
    // An empty file list gives undefined here, which also clears an earlier choice.
    this.selectedFile.set((target instanceof HTMLInputElement && target.files?.[0]) || undefined);
  }

  protected async onUpload(): Promise<void> {
    const file = this.selectedFile();
    if (!file || this.inProgress()) return;
    // Set before the `await`, so that a second press in the meantime returns at the guard above.
    this.inProgress.set(true);
    const request = this.http.call(annotateUploadedVcf, { body: { file }, withCredentials: false });
    const annotated = await firstValueFrom(this.reportingFailure('The file was not annotated.', request));
    this.inProgress.set(false);
    // A missing answer starts no download. The saved name does not depend on the name of the
    // uploaded file.
    if (annotated) downloadBlob(this.document, annotated, 'modified_file.vcf');
  }
}
