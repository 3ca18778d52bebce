import { Component, effect, inject, resource, signal } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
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
    } @else if (frameSource(); as source) {
      <iframe
        title="HTML Report"
        sandbox="allow-scripts"
        class="min-h-0 flex-1 bg-white scheme-light"
        [src]="source"
      ></iframe>
    } @else {
      <app-screen-state state="empty" heading="No report available" />
    }
  `,
})
export class WorkspaceHtmlViewer {
  private readonly sanitizer = inject(DomSanitizer);

  protected readonly file = injectTabFileUrl();
  protected readonly report = resource({
    params: () => this.file.url() || undefined,
    loader: async ({ params: url, abortSignal }) => {
      const bytes = await fetchFile(url, abortSignal);
      return bytes.type.startsWith('text/html') ? bytes : new Blob([bytes], { type: 'text/html' });
    },
  });
  protected readonly frameSource = signal<SafeResourceUrl | null>(null);

  constructor() {
    // An object address holds its bytes until it is released.
    effect((onCleanup) => {
      if (!this.report.hasValue()) return;
      const address = URL.createObjectURL(this.report.value());
      this.frameSource.set(this.sanitizer.bypassSecurityTrustResourceUrl(address));
      onCleanup(() => {
        this.frameSource.set(null);
        URL.revokeObjectURL(address);
      });
    });
  }
}
