import { computed, inject, Injectable, signal } from '@angular/core';
import type { FilterPreset } from '#shared/filter-preset';
import { SavedSqlQueryService } from './saved-sql-query-service';

/** The presets that one editor lists. A failed reload keeps the list as it was. */
@Injectable()
export class FilterPresetList {
  private readonly client = inject(SavedSqlQueryService);
  private readonly loaded = signal<FilterPreset[] | undefined>(undefined);
  private readonly hasFailed = signal(false);

  readonly presets = computed(() => this.loaded() ?? []);
  /** Tells "there are none" from "not known". */
  readonly state = computed(() => (this.loaded() ? 'loaded' : this.hasFailed() ? 'failed' : 'loading'));

  load(logText: string): void {
    this.hasFailed.set(false);
    this.client.getAllSqlQueries().subscribe({
      next: (presets) => this.loaded.set(presets),
      error: (error: unknown) => {
        console.error(logText, error);
        this.hasFailed.set(true);
      },
    });
  }
}
