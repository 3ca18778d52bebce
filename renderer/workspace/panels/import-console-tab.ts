/*
 * Prepares what the import console's template shows: a name for each import, the import in focus,
 * and that import's status and log. The data comes in through inputs and nothing is stored here. A
 * choice goes out through importSelected and takes effect only when the host passes it back as
 * selectedImportId.
 */
import { DatePipe, DecimalPipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import type { LocalImportStatus } from '#shared/local-import';
import { nameApart } from '#shared/name-apart';
import type { LocalImportLogEntry } from '../../notebook/view/import-log';
import { badgeClass, logLevelClass, progressWidth, statusLabel } from './import-progress';

/** The local imports, with the progress, log, warnings and plan of the chosen one. */
@Component({
  selector: 'app-import-console-bottom-tab',
  imports: [DatePipe, DecimalPipe],
  host: { class: 'flex h-full text-xs' },
  templateUrl: './import-console-tab.component.html',
})
export class ImportConsoleTab {
  readonly statuses = input<readonly LocalImportStatus[]>([]);
  readonly logEntries = input<readonly LocalImportLogEntry[]>([]);
  readonly selectedImportId = input<string>();
  readonly importSelected = output<string>();

  protected readonly badgeClass = badgeClass;
  protected readonly logLevelClass = logLevelClass;
  protected readonly progressWidth = progressWidth;
  protected readonly statusLabel = statusLabel;

  /**
   * Each name is worked out against the whole list, so a change to one import can change the names
   * of others. Without a display name the database id is used, and the path goes along as further
   * material for nameApart.
   */
  protected readonly names = computed(() => {
    const placed = this.statuses().map(({ importId, displayName, databaseId = '', path }) => ({
      importId,
      name: displayName ?? databaseId,
      path,
    }));
    return new Map(placed.map((one) => [one.importId, nameApart(one, placed)]));
  });
  /**
   * Falls back to the first import only when no id is given. An id that is not in the list is
   * kept, and selectedStatus is then undefined.
   */
  protected readonly effectiveSelectedImportId = computed(
    () => this.selectedImportId() ?? this.statuses()[0]?.importId,
  );
  protected readonly selectedStatus = computed(() =>
    this.statuses().find(({ importId }) => importId === this.effectiveSelectedImportId()),
  );
  /**
   * Filtered by id alone, so log lines still show for an import that has no status in the list.
   */
  protected readonly selectedLogEntries = computed(() =>
    this.logEntries().filter(({ importId }) => importId === this.effectiveSelectedImportId()),
  );
}
