/*
 * Renders a chosen or dropped template with sample data and downloads the result. Click and drop
 * both end in the same action, whose state decides what the button shows: an invitation, progress
 * or the failure. While it runs, the button is only marked with aria-disabled, which does not stop
 * clicks, so the click handler itself checks isRunning() before it opens the file chooser.
 */
import { Component, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleAlert, lucideUpload } from '@ng-icons/lucide';
import { causeText } from '../../frame/api/failure-text';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { action } from '../../frame/loading/action';
import { ReportTemplateService } from '../report-template-service';
import { injectSaveDownload } from '../../samples/uploaded-files/save-download';

/** Takes a template and hands it back filled with an example, without storing it. */
@Component({
  selector: 'app-template-test-zone',
  imports: [FileChooser, FileDrop, NgIcon],
  viewProviders: [provideIcons({ lucideCircleAlert, lucideUpload })],
  template: `
    <input #chooser id="settings-test-upload" accept=".docx" (appFileChosen)="render.run($event)" />
    <button
      type="button"
      class="flex min-h-28 w-full flex-col items-center justify-center gap-1 rounded-box border border-dashed p-4 wrap-anywhere"
      aria-live="polite"
      [class]="render.failure() ? 'border-error bg-error/5' : 'border-line-strong hover:bg-base-200'"
      [attr.aria-disabled]="render.isRunning()"
      (click)="render.isRunning() || chooser.click()"
      (appFileDrop)="render.run($event)"
    >
      @if (render.isRunning()) {
        <span class="loading loading-sm loading-spinner text-muted"></span>
        <span class="font-medium">Rendering template…</span>
        <span class="text-xs text-muted">The rendered file will download automatically.</span>
      } @else if (render.failure()) {
        <ng-icon name="lucideCircleAlert" size="20" class="text-error!" />
        <span class="font-medium text-error">Rendering failed</span>
        <span>{{ render.failure() }}</span>
        <span class="text-xs text-muted">Click to try again</span>
      } @else {
        <ng-icon name="lucideUpload" size="20" class="text-muted!" />
        <span><span class="font-medium text-primary">Click to upload</span> or drag and drop</span>
        <span class="text-xs text-muted">.docx format supported</span>
      }
    </button>
  `,
})
export class TemplateTestZone {
  private readonly templates = inject(ReportTemplateService);
  private readonly saveDownload = injectSaveDownload();

  /**
   * The file itself is sent, since it has no id on the server, and the result is saved under the
   * name of the chosen file. There is no catch here, unlike in FilledSampleButton: the failure has
   * to reach the action, whose second function turns it into the text that the template reads from
   * render.failure(). The fixed sentence is passed along as the fallback text.
   */
  protected readonly render = action(
    (file: File) => this.saveDownload(this.templates.renderSample(file), file.name),
    (cause) => causeText(cause, 'An unexpected error occurred. Please try again.'),
  );
}
