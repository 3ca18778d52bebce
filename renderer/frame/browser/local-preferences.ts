/*
 * Holds the preferences in one signal, read from the browser's storage when the service is created
 * and not read again. The public signals are computed from it, so a reader of one member is not
 * disturbed by a change to another boolean or untouched list. The setters go through `store`,
 * which writes the whole object back.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { BrowserStorage } from './browser-storage';
import { readPreferences, type StoredPreferences } from './stored-preferences';

const STORAGE_KEY = 'mirevo.preferences';

@Injectable({ providedIn: 'root' })
export class LocalPreferences {
  private readonly storage = inject(BrowserStorage);
  private readonly stored = signal(readPreferences(this.storage.read(STORAGE_KEY) ?? ''));

  readonly samplesPageUnlocked = computed(() => this.stored().samplesPageUnlocked);
  readonly samplesVisibleColumns = computed(() => this.stored().samplesVisibleColumns);
  readonly samplesColumnWidths = computed(() => this.stored().samplesColumnWidths);
  readonly transcriptViewerVisibleTracks = computed(() => this.stored().transcriptViewerVisibleTracks);

  unlockSamplesPage(): void {
    this.store({ samplesPageUnlocked: true });
  }

  setSamplesVisibleColumns(samplesVisibleColumns: string[]): void {
    this.store({ samplesVisibleColumns });
  }

  setSamplesColumnWidths(samplesColumnWidths: Record<string, number>): void {
    this.store({ samplesColumnWidths });
  }

  setTranscriptViewerVisibleTracks(transcriptViewerVisibleTracks: string[]): void {
    this.store({ transcriptViewerVisibleTracks });
  }

  private store(change: Partial<StoredPreferences>): void {
    // Memory comes first, so the change holds for this page even when the write fails. The spread
    // keeps the other members, and makes the new object without which the signal would report no
    // change.
    this.stored.update((preferences) => ({ ...preferences, ...change }));
    this.storage.write(STORAGE_KEY, JSON.stringify(this.stored()));
  }
}
