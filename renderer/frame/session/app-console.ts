/*
 * Keeps the latest messages in one signal, from which both the entries and the list of their
 * sources are read. The methods named after a level all go through `log`, which adds the entry and
 * drops the oldest beyond the limit.
 */
import { computed, Injectable, signal } from '@angular/core';

export type AppConsoleLevel = 'info' | 'success' | 'warn' | 'error';

export interface AppConsoleEntry {
  id: string;
  timestamp: Date;
  source: string;
  sourceLabel: string;
  message: string;
  level: AppConsoleLevel;
}

const KEPT_ENTRIES = 500;

/** The log that the workspace's console tab shows. */
@Injectable({ providedIn: 'root' })
export class AppConsole {
  private readonly kept = signal<readonly AppConsoleEntry[]>([]);

  readonly entries = this.kept.asReadonly();
  /**
   * Sources come in the order of their oldest kept entry, which also gives the label. A source
   * vanishes with its last entry.
   */
  readonly sources = computed(() =>
    [...Map.groupBy(this.kept(), (entry) => entry.source)].map(([id, [first]]) => ({
      id,
      label: first?.sourceLabel ?? id,
    })),
  );

  log(source: string, sourceLabel: string, message: string, level: AppConsoleLevel, timestamp = new Date()): void {
    // The random part tells apart entries of one source within the same millisecond.
    const id = `${source}-${Date.now()}-${Math.random().toString(36).slice(2, 7)}`;
    // With 500 kept, the next one pushes out the first. Order is that of logging, even where
    // `timestamp` says otherwise.
    this.kept.update((entries) =>
      [...entries, { id, timestamp, source, sourceLabel, message, level }].slice(-KEPT_ENTRIES),
    );
  }

  info(source: string, sourceLabel: string, message: string): void {
    this.log(source, sourceLabel, message, 'info');
  }

  success(source: string, sourceLabel: string, message: string): void {
    this.log(source, sourceLabel, message, 'success');
  }

  warn(source: string, sourceLabel: string, message: string): void {
    this.log(source, sourceLabel, message, 'warn');
  }

  error(source: string, sourceLabel: string, message: string): void {
    this.log(source, sourceLabel, message, 'error');
  }

  clear(): void {
    this.kept.set([]);
  }
}
