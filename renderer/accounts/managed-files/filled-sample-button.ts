/*
 * Offers a button that has a stored template rendered with sample data and saves the result as a
 * download. A click passes the template to the action, whose running state disables the button and
 * shows a spinner until the download has ended or failed.
 */
import { Component, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import type { ManagedFile } from '#shared/managed-file';
import { causeText } from '../../frame/api/failure-text';
import { action } from '../../frame/loading/action';
import { shownName } from '../../samples/uploaded-files/managed-file-texts';
import { ReportTemplateService } from '../report-template-service';
import { injectSaveDownload } from '../../samples/uploaded-files/save-download';

@Component({
  selector: 'app-filled-sample-button',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideFileText })],
  template: `
    <button
      type="button"
      class="btn btn-ghost btn-sm"
      title="Download rendered sample"
      [disabled]="render.isRunning()"
      (click)="render.run(template())"
    >
      @if (render.isRunning()) {
        <span class="loading size-3.5 loading-spinner"></span>
      } @else {
        <ng-icon name="lucideFileText" size="14" />
      }
      Filled
    </button>
  `,
})
export class FilledSampleButton {
  private readonly templates = inject(ReportTemplateService);
  private readonly saveDownload = injectSaveDownload();
  private readonly toastr = inject(ToastrService);

  readonly template = input.required<ManagedFile>();

  /**
   * The service is asked by the template's id, so the file itself is not sent again. The catch
   * turns a failure into a toast that names the template, and the action then ends normally
   * instead of holding a failure that this button has no place to show. Without an original
   * filename the download is called "report.docx".
   */
  protected readonly render = action((template: ManagedFile) =>
    this.saveDownload(this.templates.renderSampleById(template.id), template.originalFilename ?? 'report.docx').catch(
      (cause) => this.toastr.error(causeText(cause), `Rendering failed: ${shownName(template)}`),
    ),
  );
}
