import { Component, inject, resource } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { REPORT_FRAME_PAGE } from '#shared/content-security-policy';
import { ScreenState } from '../../frame/widgets/screen-state';
import { FileViewerToolbar } from './file-viewer-toolbar';
import { fetchFile, injectTabFileUrl } from './tab-file-url';

/**
 * Shows a foreign report. Its scripts run, but in an origin of their own, and the frame gets a copy
 * of the bytes instead of the file's address, from which they could read the token.
 */
@Component({
  selector: 'app-workspace-html-viewer',
  imports: [FileViewerToolbar, ScreenState],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden' },
  template: `
    <app-file-viewer-toolbar downloadTooltip="Download report" fallbackName="report.html" [url]="file.url()" />
    @if (file.isResolving() || report.isLoading()) {
      <app-screen-state state="loading" heading="Loading report..." />
    } @else if (file.hasFailed() || report.error()) {
      <app-screen-state state="failed" heading="Failed to load report" />
    } @else if (report.value(); as bytes) {
      <iframe
        #frame
        title="HTML Report"
        sandbox="allow-scripts"
        class="min-h-0 flex-1 bg-white scheme-light"
        [src]="framePage"
        (load)="frame.contentWindow?.postMessage(bytes, '*')"
      ></iframe>
    } @else {
      <app-screen-state state="empty" heading="No report available" />
    }
  `,
})
export class WorkspaceHtmlViewer {
  protected readonly framePage = inject(DomSanitizer).bypassSecurityTrustResourceUrl(REPORT_FRAME_PAGE);
  protected readonly file = injectTabFileUrl();
  protected readonly report = resource({
    params: () => this.file.url() || undefined,
    loader: async ({ params: url, abortSignal }) => {
      const bytes = await fetchFile(url, abortSignal);
      return bytes.type.startsWith('text/html') ? bytes : new Blob([bytes], { type: 'text/html' });
    },
  });
}
