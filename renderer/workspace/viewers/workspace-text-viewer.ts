import { httpResource } from '@angular/common/http';
import { Component, computed, inject, signal } from '@angular/core';
import { parseJson } from '#shared/json';
import { ScreenState } from '../../frame/widgets/screen-state';
import { EDITOR_TAB_DATA } from '../editors/editor-tab-data';
import { injectTabFileUrl } from './tab-file-url';

@Component({
  selector: 'app-workspace-text-viewer',
  imports: [ScreenState],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden' },
  template: `
    <div class="flex h-10 shrink-0 items-center gap-2 border-b px-3">
      <h2 class="truncate font-semibold" [title]="name">{{ name }}</h2>
      @if (isJson) {
        <span class="tag text-muted">JSON</span>
      }
      <span class="ml-auto text-xs whitespace-nowrap text-muted">
        @if (lineCount()) {
          {{ lineCount() }} lines
        }
      </span>
      <button type="button" class="btn btn-sm" (click)="wrap.set(!wrap())">{{ wrap() ? 'No wrap' : 'Wrap' }}</button>
    </div>
    @if (file.isResolving() || content.isLoading()) {
      <app-screen-state state="loading" heading="Loading…" />
    } @else if (file.hasFailed() || content.error()) {
      <app-screen-state state="failed" heading="Could not load this file. It may have been moved or deleted." />
    } @else if (displayText()) {
      <pre
        tabindex="0"
        class="min-h-0 flex-1 overflow-auto p-3 font-mono text-xs leading-5"
        [class]="wrap() ? 'break-all whitespace-pre-wrap' : 'whitespace-pre'"
        [textContent]="displayText()"
      ></pre>
    } @else {
      <app-screen-state state="empty" heading="This file is empty." />
    }
  `,
})
export class WorkspaceTextViewer {
  private readonly tab = inject(EDITOR_TAB_DATA);

  protected readonly name = this.tab.displayName ?? this.tab.title;
  protected readonly isJson = this.tab.fileType === 'JSON';
  protected readonly wrap = signal(false);
  protected readonly file = injectTabFileUrl();
  protected readonly content = httpResource.text(() => this.file.url() || undefined);

  protected readonly displayText = computed(() => {
    const text = (this.content.hasValue() && this.content.value()) || '';
    const json = this.isJson ? parseJson(text) : undefined;
    return json === undefined ? text : JSON.stringify(json, null, 2);
  });
  protected readonly lineCount = computed(() => (this.displayText() ? this.displayText().split('\n').length : 0));
}
