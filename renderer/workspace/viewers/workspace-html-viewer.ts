import { Component, resource } from '@angular/core';
import { provideIcons } from '@ng-icons/core';
import { lucideFileX } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { decodeHtml } from './decode-html';
import { FileViewerToolbar } from './file-viewer-toolbar';
import { fetchFile, injectTabFileUrl } from '../../notebook/editors/tab-file-url';

/**
 * Shows a foreign report. Its scripts run, but in an origin of their own, and the frame gets a copy
 * of the text instead of the file's address, from which they could read the token.
 */
@Component({
  selector: 'app-workspace-html-viewer',
  imports: [FileViewerToolbar, ScreenState],
  viewProviders: [provideIcons({ lucideFileX })],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden' },
  template: `
    <app-file-viewer-toolbar downloadTooltip="Download report" fallbackName="report.html" [url]="file.url()" />
    @if (file.isResolving() || report.isLoading()) {
      <app-screen-state state="loading" heading="Loading report..." />
    } @else if (file.hasFailed() || report.error()) {
      <app-screen-state state="failed" heading="Failed to load report" />
    } @else if (report.value(); as html) {
      <iframe
        #frame
        title="HTML Report"
        sandbox="allow-scripts"
        class="min-h-0 flex-1 bg-white scheme-light"
        referrerpolicy="no-referrer"
        src="report-frame.html"
        (load)="handOver(html, frame)"
      ></iframe>
    } @else {
      <app-screen-state state="empty" icon="lucideFileX" heading="No report available" />
    }
  `,
})
export class WorkspaceHtmlViewer {
  private filledFrame?: HTMLIFrameElement;

  protected readonly file = injectTabFileUrl();
  protected readonly report = resource({
    params: () => this.file.url() || undefined,
    loader: async ({ params: url, abortSignal }) => decodeHtml(await (await fetchFile(url, abortSignal)).bytes()),
  });

  /** Only to a frame's first page, which is ours: a later one may be wherever the report has gone. */
  protected handOver(html: string, frame: HTMLIFrameElement): void {
    if (frame !== this.filledFrame) frame.contentWindow?.postMessage(html, '*');
    this.filledFrame = frame;
  }
}
