/*
 * Fetches the tab's file on request and hands it to the exporter under a suitable name. The saving
 * flag spans the whole download and, together with an empty address, disables the button. A
 * failure in fetching or in saving ends in the same message.
 */
import { Component, inject, input, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDownload } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { errorMessage } from '#shared/error-message';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { fetchFile } from '../../notebook/editors/tab-file-url';
import { injectTabTitle } from '../../notebook/editors/tab-title';

/** Names the tab's file and offers it for download. A viewer's own controls are projected before the button. */
@Component({
  selector: 'app-file-viewer-toolbar',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideDownload })],
  host: { class: 'flex min-h-10 shrink-0 flex-wrap items-center gap-2 border-b px-3 py-1' },
  template: `
    <div class="flex min-w-24 flex-1 items-center gap-2">
      <h2 class="truncate text-section" [title]="title()">{{ title() }}</h2>
      @if (tab.toolLabel) {
        <span class="truncate text-xs text-muted">· {{ tab.toolLabel }}</span>
      }
      @if (tab.artifactRole) {
        <span class="tag text-muted">{{ tab.artifactRole }}</span>
      }
    </div>
    <ng-content />
    <button
      type="button"
      class="btn btn-sm"
      [title]="downloadTooltip()"
      [disabled]="!url() || saving()"
      (click)="download()"
    >
      <ng-icon name="lucideDownload" size="14" />
      Download
    </button>
  `,
})
export class FileViewerToolbar {
  /**
   * While this is empty there is nothing to fetch, and the button stays disabled.
   */
  readonly url = input.required<string>();
  readonly downloadTooltip = input.required<string>();
  /** For a tab without a title. */
  readonly fallbackName = input.required<string>();

  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly title = injectTabTitle();
  private readonly exporter = inject(FileExporter);
  private readonly toastr = inject(ToastrService);
  protected readonly saving = signal(false);

  /** Not a link: a browser opens a link to another origin instead of saving it, token and all. */
  protected async download(): Promise<void> {
    // Set before the first wait, so that a second click cannot start another download of the same
    // file.
    this.saving.set(true);
    try {
      // An empty title counts as missing, too. The file is fetched completely before it is saved,
      // and the empty list names no file types for the exporter. Its result is not looked at, so a
      // save that ends without an error shows no message.
      await this.exporter.saveBlob(await fetchFile(this.url()), this.tab.title || this.fallbackName(), []);
    } catch (failure) {
      this.toastr.error(errorMessage(failure), 'Could not download this file');
    } finally {
      // Runs after a failure as well, so the user can try again.
      this.saving.set(false);
    }
  }
}
