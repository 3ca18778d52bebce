/*
 * Plays a console that fills itself: two batches of fixed lines, then random lines on a repeating
 * timer. Each line passes through `pushLog`, which numbers it, stamps the time and appends it to
 * one capped list. The view shows a computed filter of that list, so changing the source hides
 * lines without deleting them, while the clear button empties the list for all sources. The timers
 * start in the constructor and end with the component.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCode, lucideLock, lucideLockOpen, lucideTrash2 } from '@ng-icons/lucide';
import type { AppConsoleEntry } from '../../../frame/session/app-console';
import { LogList } from '../../../workspace/panels/log-list';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme, ThemeSwitch } from '../../parts/own-theme';
import { FIRST_LINES, LATER_LINES, LINE_TEMPLATES, type LineTemplate, SOURCES } from './log-lines';

const ALL_SOURCES = 'ALL';
/**
 * Counted over all sources together, so a busy source can push out the lines of a quiet one.
 */
const KEPT_LINES = 1000;
/**
 * Shorter than a tick, so these lines are due before the first random ones.
 */
const LATER_MS = 500;
const TICK_MS = 1800;
const MOST_LINES_A_TICK = 3;

/** An editor's window with the output of several jobs, which is made up as time goes by. */
@Component({
  selector: 'app-console-mockup',
  imports: [LogList, NgIcon, OwnPalette, ThemeSwitch],
  viewProviders: [provideIcons({ lucideCode, lucideLock, lucideLockOpen, lucideTrash2 })],
  template: `
    <div
      class="flex h-[min(48rem,90dvh)] min-h-125 flex-col overflow-clip rounded-box border text-xs"
      [appOwnPalette]="theme.palette()"
    >
      <section class="flex min-h-50 flex-1 flex-col" aria-label="Editor">
        <header class="grid grid-cols-[1fr_auto_1fr] items-center border-b bg-base-200 px-3 py-2">
          <div class="flex gap-1.5 *:size-3 *:rounded-full">
            <span class="bg-series-red"></span><span class="bg-series-amber"></span
            ><span class="bg-series-emerald"></span>
          </div>
          <h2 class="text-label text-muted">project-workspace - Editor</h2>
        </header>
        <div class="flex flex-1 flex-col items-center justify-center gap-1 text-muted">
          <ng-icon name="lucideCode" size="32" />
          <p class="text-section">Code Editor Area</p>
          <p>Console is running below...</p>
        </div>
      </section>

      <section class="@container flex h-2/5 min-h-75 flex-col border-t bg-base-100" aria-label="Output">
        <div class="flex items-center border-b pr-2">
          <div class="tab-row grow shadow-none">
            <button type="button">Terminal</button>
            <button type="button" aria-current="true">Output</button>
            <button type="button">Debug Console</button>
          </div>
          <app-theme-switch title="Toggle Theme" [theme]="theme" />
        </div>
        <div class="flex flex-wrap items-center gap-2 border-b px-3 py-1">
          <label class="mr-auto flex items-center gap-2">
            <span class="text-muted">Filter Logs:</span>
            <select #source class="select w-44 text-xs select-xs" (change)="selectedSourceId.set(source.value)">
              <option value="ALL">All Sources</option>
              @for (job of availableJobs; track job.id) {
                <option [value]="job.id">{{ job.name }}</option>
              }
            </select>
          </label>
          <button
            type="button"
            class="btn text-xs btn-ghost btn-xs aria-pressed:bg-base-300"
            title="Toggle Auto-Scroll"
            [attr.aria-pressed]="autoScroll()"
            (click)="autoScroll.set(!autoScroll())"
          >
            <ng-icon [name]="autoScroll() ? 'lucideLock' : 'lucideLockOpen'" />
            {{ autoScroll() ? 'Scroll Lock' : 'Follow Logs' }}
          </button>
          <span class="h-4 border-l"></span>
          <button type="button" class="icon-button" title="Clear Output" (click)="allLogs.set([])">
            <ng-icon name="lucideTrash2" size="14" />
          </button>
        </div>
        <!-- Here the level's dot stands before the source, and a coloured edge before warnings and errors. -->
        <app-log-list
          class="text-muted *:[.text-warning,.text-error]:shadow-[inset_2px_0_currentColor] **:[div>span:last-child]:order-2 **:[time+span]:order-1 @lg:**:[time+span]:w-36"
          timeFormat="[HH:mm:ss.SSS]"
          emptyText="No logs to display for the selected source."
          [entries]="filteredLogs()"
          [follows]="autoScroll()"
          [sourceColors]="sourceColors"
        />
      </section>
    </div>
  `,
})
export class ConsoleMockup {
  protected readonly theme = ownTheme();
  protected readonly availableJobs = SOURCES;
  /**
   * Turns the list into a lookup from id to text class, such as `job-1` to `text-hue-1`.
   */
  protected readonly sourceColors = Object.fromEntries(SOURCES.map(({ id, color }) => [id, color]));
  protected readonly autoScroll = signal(true);
  protected readonly selectedSourceId = signal(ALL_SOURCES);
  protected readonly allLogs = signal<readonly AppConsoleEntry[]>([]);
  /**
   * Depends on both signals, so it is worked out again for a new line as well as for a new choice.
   */
  protected readonly filteredLogs = computed(() => {
    const selected = this.selectedSourceId();
    return this.allLogs().filter(({ source }) => selected === ALL_SOURCES || source === selected);
  });
  /**
   * Kept apart from the list's length, which falls on a clear and stops growing at the limit. Ids
   * taken from the length would repeat.
   */
  private logIdCounter = 0;

  constructor() {
    // Runs at once, so the list already has lines when it is first shown.
    FIRST_LINES.forEach((line) => this.pushLog(line));
    const later = setTimeout(() => LATER_LINES.forEach((line) => this.pushLog(line)), LATER_MS);
    const simulation = setInterval(() => this.pushRandomLogs(), TICK_MS);
    // Without this the interval would go on adding lines after the component is gone, and the
    // timeout could still fire.
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(later);
      clearInterval(simulation);
    });
  }

  private pushRandomLogs(): void {
    // The count is drawn once, before the loop: 0 to 2, plus 1, gives one to three lines.
    for (let left = randomBelow(MOST_LINES_A_TICK) + 1; left > 0; left--) {
      const line = LINE_TEMPLATES[randomBelow(LINE_TEMPLATES.length)];
      // The index stays below the length, so this holds as long as the template list is not empty.
      if (line) this.pushLog(line);
    }
  }

  /** The numbers go on after a clear. */
  private pushLog([source, level, message]: LineTemplate): void {
    // A source that is not in the list is shown under its own id.
    const sourceLabel = SOURCES.find(({ id }) => id === source)?.name ?? source;
    const line = { id: `log-${++this.logIdCounter}`, timestamp: new Date(), source, sourceLabel, message, level };
    // Appends first and cuts afterwards, so the 1001st line drops the oldest. The signal notices
    // the change because the array is a new one.
    this.allLogs.update((lines) => [...lines, line].slice(-KEPT_LINES));
  }
}

/**
 * Gives a whole number from 0 to `count - 1`, as `Math.random` stays below 1: 0.99 with a count of
 * 3 gives 2.
 */
function randomBelow(count: number): number {
  return Math.floor(Math.random() * count);
}
