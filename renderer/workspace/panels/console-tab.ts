/*
 * Shows the application's log with a filter by source and a switch for following the newest line.
 * The chosen source id and the entries of AppConsole meet in one computed list, which goes to
 * LogList together with the follow flag. The filter and the flag live in this component's own
 * signals, so a fresh instance starts on all sources and following.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideLock, lucideLockOpen, lucideTrash2 } from '@ng-icons/lucide';
import { AppConsole } from '../../frame/session/app-console';
import { LogList } from './log-list';

/**
 * Stands for no filter. It shares the value space of the source ids, so a real source with this id
 * could not be filtered for on its own.
 */
const ALL_SOURCES = 'ALL';

/** The log of the whole application. */
@Component({
  selector: 'app-console-bottom-tab',
  imports: [LogList, NgIcon],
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
    <app-log-list [entries]="filteredLogs()" [follows]="autoScroll()" />
  `,
})
export class ConsoleTab {
  /**
   * Also used by the template, whose clear button empties the log itself and not just this view of
   * it.
   */
  protected readonly appConsole = inject(AppConsole);

  /**
   * Holds the id of a source, not its label. Nothing here resets it when the source list changes.
   */
  protected readonly selectedSourceId = signal(ALL_SOURCES);
  protected readonly autoScroll = signal(true);

  /**
   * The entry for all sources is put in front of the list, so there is an option to select even
   * when the console has no sources.
   */
  protected readonly sourceOptions = computed(() => [
    { id: ALL_SOURCES, label: 'All sources' },
    ...this.appConsole.sources(),
  ]);
  /**
   * False once the selected source has left the list. The template then adds a hidden option with
   * the bare id, since a select can only show a value it has an option for.
   */
  protected readonly isSelectedSourceListed = computed(() =>
    this.sourceOptions().some(({ id }) => id === this.selectedSourceId()),
  );
  /**
   * The selection is read once, ahead of the filter callback, so it is tracked as a dependency
   * even while there are no entries.
   */
  protected readonly filteredLogs = computed(() => {
    const selected = this.selectedSourceId();
    return this.appConsole.entries().filter(({ source }) => selected === ALL_SOURCES || source === selected);
  });
}
