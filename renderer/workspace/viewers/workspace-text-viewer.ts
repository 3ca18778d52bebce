/*
 * Shows a text file, or the first part of a long one, as read-only text. The resolved address
 * feeds an HTTP resource, whose text passes through displayText, lines and blocks, each computed
 * from the one before; only the wrap switch is set by hand. The template takes the first state
 * that applies: loading, failed, text, empty. An error therefore has to be ruled out by hasFailed
 * before an empty text can count as an empty file.
 */
import { httpResource, HttpStatusCode } from '@angular/common/http';
import { Component, computed, inject, signal } from '@angular/core';
import { provideIcons } from '@ng-icons/core';
import { lucideFile } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { indentJson } from './indent-json';
import { injectTabFileUrl } from '../../notebook/editors/tab-file-url';

/** Only the blocks in view are laid out: a long log in one piece would freeze the window. */
const LINES_PER_BLOCK = 500;

/** The browser takes long over more, and of a text over 512 MB it makes an empty one. */
const MOST_MEGABYTES = 20;
const MEGABYTE = 1024 * 1024;

@Component({
  selector: 'app-workspace-text-viewer',
  imports: [ScreenState],
  viewProviders: [provideIcons({ lucideFile })],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden' },
  template: `
    <div class="flex h-10 shrink-0 items-center gap-2 border-b px-3">
      <h2 class="truncate font-semibold" [title]="name">{{ name }}</h2>
      @if (isJson) {
        <span class="tag text-muted">JSON</span>
      }
      <span class="ml-auto text-xs whitespace-nowrap text-muted">
        @if (wholeMegabytes(); as whole) {
          The first {{ MOST_MEGABYTES }} MB of {{ whole }} MB
        } @else if (lineCount()) {
          {{ lineCount() }} lines
        }
      </span>
      <button type="button" class="btn btn-sm" (click)="wrap.set(!wrap())">{{ wrap() ? 'No wrap' : 'Wrap' }}</button>
    </div>
    @if (file.isResolving() || content.isLoading()) {
      <app-screen-state state="loading" heading="Loading…" />
    } @else if (file.hasFailed() || hasFailed()) {
      <app-screen-state state="failed" heading="Could not load this file. It may have been moved or deleted." />
    } @else if (displayText()) {
      <div
        tabindex="0"
        role="region"
        class="min-h-0 flex-1 overflow-auto p-3 text-xs leading-5"
        [attr.aria-label]="name"
      >
        @for (block of blocks(); track $index) {
          <pre
            class="font-mono [content-visibility:auto]"
            [class]="wrap() ? 'break-all whitespace-pre-wrap' : 'w-max min-w-full'"
            [style.contain-intrinsic-height]="'auto ' + block.lineCount + 'lh'"
            [textContent]="block.text"
          ></pre>
        }
      </div>
    } @else {
      <app-screen-state state="empty" icon="lucideFile" heading="This file is empty." />
    }
  `,
})
export class WorkspaceTextViewer {
  private readonly tab = inject(EDITOR_TAB_DATA);

  protected readonly name = this.tab.displayName ?? this.tab.title;
  protected readonly isJson = this.tab.fileType === 'JSON';
  protected readonly wrap = signal(false);
  protected readonly file = injectTabFileUrl();
  /**
   * Without an address the function returns undefined, and the resource sends no request. Both
   * ends of a byte range are included, hence the - 1: 20 * 1048576 - 1 = 20971519.
   */
  protected readonly content = httpResource.text(() => {
    const url = this.file.url();
    return url ? { url, headers: { Range: `bytes=0-${MOST_MEGABYTES * MEGABYTE - 1}` } } : undefined;
  });
  /** An empty file has not even a first byte. */
  protected readonly hasFailed = computed(
    () => this.content.error() && this.content.statusCode() !== Number(HttpStatusCode.RangeNotSatisfiable),
  );
  /**
   * A template sees the members of its class but not the constants of the module, so the limit is
   * repeated here.
   */
  protected readonly MOST_MEGABYTES = MOST_MEGABYTES;
  /** The size of a file that is longer than what was read. */
  protected readonly wholeMegabytes = computed(() => {
    // Takes the total behind the slash: "bytes 0-20971519/840000000" gives 840000000. Without the
    // header, or with "*" for an unknown total, the number is NaN; no comparison with NaN holds,
    // so the result is undefined and the text counts as whole.
    const size = Number(/\/(\d+)$/.exec(this.content.headers()?.get('Content-Range') ?? '')?.[1]);
    return size > MOST_MEGABYTES * MEGABYTE ? Math.ceil(size / MEGABYTE) : undefined;
  });

  protected readonly displayText = computed(() => {
    // A resource in error has no value to read, and value() may throw there, so hasValue() is
    // asked first. After a 416 this gives the empty text that leads to the notice for an empty
    // file.
    const read = (this.content.hasValue() && this.content.value()) || '';
    // A letter may have been cut in two.
    const text = this.wholeMegabytes() ? read.replace(/\uFFFD+$/, '') : read;
    // JSON that was cut off in the middle does not parse, and indentJson() then gives it back as
    // it is.
    return this.isJson ? indentJson(text) : text;
  });
  /**
   * Splitting an empty text would give one empty line, so it is turned into no lines, and thereby
   * no blocks.
   */
  private readonly lines = computed(() => (this.displayText() ? this.displayText().split('\n') : []));
  protected readonly lineCount = computed(() => this.lines().length);
  protected readonly blocks = computed(() =>
    Array.from({ length: Math.ceil(this.lineCount() / LINES_PER_BLOCK) }, (_, at) => {
      const end = (at + 1) * LINES_PER_BLOCK;
      const lines = this.lines().slice(at * LINES_PER_BLOCK, end);
      // A block that is not the last gets back the line break lost between it and the next, so the
      // blocks' texts put together equal displayText. The template reserves a block's height by
      // its lineCount.
      return { text: lines.join('\n') + (end < this.lineCount() ? '\n' : ''), lineCount: lines.length };
    }),
  );
}
