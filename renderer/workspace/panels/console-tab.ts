import { DatePipe } from '@angular/common';
import { afterRenderEffect, Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideLock, lucideLockOpen, lucideTrash2 } from '@ng-icons/lucide';
import { AppConsole, type AppConsoleLevel } from '../../frame/session/app-console';

const ALL_SOURCES = 'ALL';

const LEVEL_COLORS: Record<AppConsoleLevel, { dot: string; row: string }> = {
  info: { dot: 'bg-info', row: '' },
  success: { dot: 'bg-success', row: 'text-success' },
  warn: { dot: 'bg-amber', row: 'bg-warning/8 text-warning' },
  error: { dot: 'bg-error', row: 'bg-error/8 text-error' },
};

/** The log of the whole application. */
@Component({
  selector: 'app-console-bottom-tab',
  imports: [DatePipe, NgIcon],
  viewProviders: [provideIcons({ lucideLock, lucideLockOpen, lucideTrash2 })],
  host: { class: '@container flex h-full flex-col text-xs' },
  template: `
    <div class="flex items-center gap-2 border-b px-3 py-1">
      <label class="mr-auto flex items-center gap-2">
        <span class="text-muted">Filter:</span>
        <select #source class="select w-44 text-xs select-xs" (change)="selectedSourceId.set(source.value)">
          @for (option of sourceOptions(); track option.id) {
            <option [value]="option.id" [selected]="option.id === selectedSourceId()">{{ option.label }}</option>
          }
          <!-- After a clear the filter stays on a source that is no longer offered. -->
          @if (!isSelectedSourceListed()) {
            <option hidden selected>{{ selectedSourceId() }}</option>
          }
        </select>
      </label>
      <button
        type="button"
        class="btn text-xs btn-ghost btn-xs aria-pressed:bg-base-300"
        title="Toggle auto-scroll"
        [attr.aria-pressed]="autoScroll()"
        (click)="autoScroll.set(!autoScroll())"
      >
        <ng-icon [name]="autoScroll() ? 'lucideLock' : 'lucideLockOpen'" />
        <span class="@max-md:hidden">{{ autoScroll() ? 'Scroll lock' : 'Follow' }}</span>
      </button>
      <span class="h-4 border-l"></span>
      <button type="button" class="icon-button" title="Clear console" (click)="appConsole.clear()">
        <ng-icon name="lucideTrash2" size="14" />
      </button>
    </div>
    <div #log class="min-h-0 flex-1 overflow-y-auto py-1 font-mono" role="log" tabindex="0" aria-label="Console">
      @for (entry of filteredLogs(); track entry.id) {
        <div class="flex gap-2 px-3 py-px" [class]="levelColors[entry.level].row">
          <time class="shrink-0 text-muted">{{ entry.timestamp | date: 'HH:mm:ss.SSS' }}</time>
          <span class="w-14 shrink-0 truncate @lg:w-28 text-muted" [title]="entry.sourceLabel">{{
            entry.sourceLabel
          }}</span>
          <span
            class="mt-1.25 size-1.5 shrink-0 rounded-full"
            [class]="levelColors[entry.level].dot"
            [title]="entry.level"
          ></span>
          <span class="wrap-anywhere whitespace-pre-wrap" [textContent]="entry.message"></span>
        </div>
      } @empty {
        <p class="px-3 text-muted">No log entries yet.</p>
      }
    </div>
  `,
})
export class ConsoleTab {
  protected readonly appConsole = inject(AppConsole);
  private readonly log = viewChild.required<ElementRef<HTMLElement>>('log');

  protected readonly levelColors = LEVEL_COLORS;
  protected readonly selectedSourceId = signal(ALL_SOURCES);
  protected readonly autoScroll = signal(true);

  protected readonly sourceOptions = computed(() => [
    { id: ALL_SOURCES, label: 'All sources' },
    ...this.appConsole.sources(),
  ]);
  protected readonly isSelectedSourceListed = computed(() =>
    this.sourceOptions().some(({ id }) => id === this.selectedSourceId()),
  );
  protected readonly filteredLogs = computed(() => {
    const selected = this.selectedSourceId();
    return this.appConsole.entries().filter(({ source }) => selected === ALL_SOURCES || source === selected);
  });

  constructor() {
    afterRenderEffect(() => {
      if (this.autoScroll() && this.filteredLogs().length > 0) this.scrollToBottom();
    });
  }

  private scrollToBottom(): void {
    const log = this.log().nativeElement;
    log.scrollTop = log.scrollHeight;
  }
}
