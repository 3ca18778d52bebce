/*
 * Renders log entries in the order given and scrolls its own host element to the end while it
 * follows. It neither sorts nor filters, so the caller has to pass the oldest entry first.
 */
import { DatePipe } from '@angular/common';
import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import type { AppConsoleEntry, AppConsoleLevel } from '../../frame/session/app-console';

/**
 * Typed as a full record over the levels, so a new level does not compile until it has its colours
 * here.
 */
const LEVEL_COLORS: Record<AppConsoleLevel, { dot: string; row: string }> = {
  info: { dot: 'bg-info', row: '' },
  success: { dot: 'bg-success', row: 'text-success' },
  warn: { dot: 'bg-amber', row: 'bg-warning/8 text-warning' },
  error: { dot: 'bg-error', row: 'bg-error/8 text-error' },
};

/** The lines of a log, oldest first. While it follows, the newest is in view. */
@Component({
  selector: 'app-log-list',
  imports: [DatePipe],
  host: { class: 'min-h-0 flex-1 overflow-y-auto py-1 font-mono', role: 'log', tabindex: '0', 'aria-label': 'Console' },
  template: `
    @for (entry of entries(); track entry.id) {
      <div class="flex gap-2 px-3 py-px" [class]="levelColors[entry.level].row">
        <time class="shrink-0 text-muted">{{ entry.timestamp | date: timeFormat() }}</time>
        <span
          class="w-14 shrink-0 truncate @lg:w-28"
          [class]="sourceColors()[entry.source] ?? 'text-muted'"
          [title]="entry.sourceLabel"
          >{{ entry.sourceLabel }}</span
        >
        <span
          class="mt-1.25 size-1.5 shrink-0 rounded-full"
          [class]="levelColors[entry.level].dot"
          [title]="entry.level"
        ></span>
        <span class="wrap-anywhere whitespace-pre-wrap" [textContent]="entry.message"></span>
      </div>
    } @empty {
      <p class="px-3 text-muted">{{ emptyText() }}</p>
    }
  `,
})
export class LogList {
  readonly entries = input.required<readonly AppConsoleEntry[]>();
  /**
   * Set by the host alone: scrolling up by hand does not turn it off, and the next entry brings
   * the end back into view.
   */
  readonly follows = input.required<boolean>();
  readonly timeFormat = input('HH:mm:ss.SSS');
  /** By the source's id. */
  readonly sourceColors = input<Readonly<Record<string, string>>>({});
  readonly emptyText = input('No log entries yet.');

  protected readonly levelColors = LEVEL_COLORS;

  /**
   * The host element is the scrolling box, so it must keep its overflow class and a bounded height
   * for scrollTop to have an effect.
   */
  constructor() {
    const list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Runs after rendering, because scrollHeight covers the new lines only once they are in the
    // DOM. While follows is false the entries are not read, so new ones do not run the effect.
    // Turning it on again does, and jumps to the end.
    afterRenderEffect(() => {
      if (this.follows() && this.entries().length > 0) list.scrollTop = list.scrollHeight;
    });
  }
}
