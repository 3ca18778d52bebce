/*
 * Picks at most one message from the import's status, testing failure first, then a running cache
 * scan, then a partial table. A fully cached import gets no text, and the host then hides itself.
 */
import { Component, computed, input } from '@angular/core';
import type { LocalImportStatus } from '#shared/local-import';
import { importTone, isCached, isCaching } from './import-status';

/** Beside the pill: what an import that has not read the whole file means for the rows on screen. */
@Component({
  selector: 'app-import-note',
  host: { class: 'min-w-0 flex-1 basis-64 wrap-anywhere empty:hidden' },
  template: `
    @if (hasFailed()) {
      <p role="alert">
        <span class="text-error">{{ status().message }}</span>
        @if (!showsRegion()) {
          The table holds only the first rows of the file.
        }
      </p>
    } @else if (isCaching(status())) {
      <p class="text-muted">Filters and sorting apply only to the first rows until the whole file is read.</p>
    } @else if (!isCached(status()) && !showsRegion()) {
      <p class="text-warning">
        The table holds only the first rows of the file. Filters and sorting apply only to them.
      </p>
    }
  `,
})
export class ImportNote {
  readonly status = input.required<LocalImportStatus>();
  /**
   * True when the rows come from a loaded region, so that the note doesn't call them the file's
   * first rows. The caching message appears either way.
   */
  readonly showsRegion = input.required<boolean>();

  protected readonly isCached = isCached;
  protected readonly isCaching = isCaching;
  /**
   * Shares importTone with the pill, so both agree on what counts as failed.
   */
  protected readonly hasFailed = computed(() => importTone(this.status()) === 'failed');
}
