/*
 * Puts up a centred notice with the tab's icon, title and file type, followed by its source and
 * file location where the tab has them. Everything comes from the injected tab data; the file
 * itself is not requested.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';

/** Shown for a file that no editor can open. */
@Component({
  selector: 'app-workspace-stub-editor',
  host: {
    class:
      'flex h-full flex-1 flex-col items-center justify-center-safe gap-2 overflow-auto p-6 text-center wrap-anywhere',
  },
  template: `
    <span class="glyph text-4xl" aria-hidden="true">{{ tab.icon }}</span>
    <h2 class="text-base font-semibold">{{ tab.title }}</h2>
    <p class="max-w-md text-muted">
      <b>{{ tab.fileType }}</b> files can't be opened in the desktop app yet. This file is listed so you can see
      everything in the folder — viewing it is coming in a future update.
    </p>
    <div class="mt-2 font-mono text-xs text-muted">
      @if (tab.sourceId) {
        <p>Source: {{ tab.sourceId }}</p>
      }
      @if (tab.fileLocation) {
        <p>File: {{ tab.fileLocation }}</p>
      }
    </div>
  `,
})
export class WorkspaceStubEditor {
  /**
   * Protected and not private, because the template reads it.
   */
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
