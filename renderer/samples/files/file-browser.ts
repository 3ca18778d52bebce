/*
 * Shows one folder level of a sample's files, with search, sorting, selection and downloads.
 * `currentPath` and the source chosen by `browseMode` give `level`; filtering and sorting turn
 * that into `displayedEntries`, from which the selectable keys and the rows to download are taken.
 * A change of sample resets the path, and a change of path resets the search. Actions on a single
 * file go through `whileBusy`, which marks the file's key until the work settles.
 */
import { Component, computed, inject, input, linkedSignal, output, signal, type WritableSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDownload, lucideTrash2 } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { map } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { BulkDownloadService } from '../bulk-download-service';
import { clickRow, type RangeSelection, shownSelected, toggleShown } from '../range-selection';
import type { SampleFileEntry } from '../sample-file-entry';
import { SelectAll } from '../select-all';
import { type FileBrowserColumn, FileColumnChooser } from './file-column-chooser';
import { FileIcon } from './file-icon';
import {
  eagerLevel,
  type FileBrowserEntry,
  type FileColumnId,
  type FileRow,
  filesAmong,
  type FileSort,
  filterLevel,
  lazyLevel,
  modifiedOf,
  sortLevel,
} from './file-level';
import { FileTableRow } from './file-table-row';
import { SampleFileActionsService } from './sample-file-actions-service';
import { workspaceIdForSample } from './sample-file-workspace-service';

const COLUMNS: readonly FileBrowserColumn[] = [
  { id: 'name', label: 'Name', visible: true, locked: true },
  { id: 'type', label: 'Type', visible: true, locked: false },
  { id: 'size', label: 'Size', visible: true, locked: false },
  { id: 'modified', label: 'Last Modified', visible: true, locked: false },
];

const MANY_DOWNLOADS_HINT =
  'If some files don’t download, your browser may be blocking automatic multiple downloads — allow them for this site, or use "Download Selected to Folder…" instead.';

/** A sample's files, one folder at a time: from the list that it is given ("eager"), or asked for by folder ("lazy"). */
@Component({
  selector: 'app-file-browser',
  imports: [AppDatePipe, FileColumnChooser, FileIcon, FileTableRow, LoadState, NgIcon, Section, SelectAll],
  viewProviders: [provideIcons({ lucideDownload, lucideTrash2 })],
  hostDirectives: [KeepFocus],
  host: { class: 'block' },
  templateUrl: './file-browser.component.html',
})
export class FileBrowserComponent {
  private readonly api = inject(ApiService);
  protected readonly sample = inject(SamplePublicService);
  private readonly workspaceStore = inject(WorkspaceStore, { optional: true });
  private readonly bulk = inject(BulkDownloadService);
  private readonly toastr = inject(ToastrService);
  private readonly toasts = inject(ToastService);
  protected readonly actions = inject(SampleFileActionsService);

  /**
   * Read in eager mode only; lazy mode asks the API instead.
   */
  readonly files = input<readonly SampleFileEntry[]>([]);
  readonly title = input('');
  readonly browseMode = input<'eager' | 'lazy'>('eager');
  readonly showDelete = input(false);
  readonly deleteFile = output<SampleFileEntry>();

  /**
   * Back to the root when the sample changes, since its folders need not exist in the next one.
   * One entry for each folder: ['a', 'b'] stands for a/b.
   */
  protected readonly currentPath = linkedSignal<string, readonly string[]>({
    source: this.sample.sampleId,
    computation: () => [],
  });
  /**
   * Moving to another folder empties the search, so the new level is not filtered by the old
   * words.
   */
  protected readonly searchQuery = linkedSignal({ source: this.currentPath, computation: () => '' });
  protected readonly sortConfig = signal<FileSort>({ column: 'name', direction: 'asc' });
  protected readonly columns = signal(COLUMNS);
  protected readonly visibleColumns = computed(() => this.columns().filter(({ visible }) => visible));

  /**
   * Undefined params keep the resource idle: nothing is requested in eager mode or before the
   * public id is known. A change of id or path loads again.
   */
  private readonly folder = rxResource({
    params: () => {
      const id = this.sample.publicId();
      return id && this.browseMode() === 'lazy' ? { id, path: this.currentPath() } : undefined;
    },
    stream: ({ params: { id, path } }) =>
      this.api.browseAnalysisResultFiles(id, path.join('/')).pipe(map((listing) => lazyLevel(listing, path))),
  });
  /** What the level still waits for, or has failed on. */
  protected readonly awaited = computed(() => {
    if (this.browseMode() === 'eager' || this.folder.hasValue() || !this.sample.sampleId()) return undefined;
    // The folder cannot be asked for without the public id, so until then it is the sample's
    // details that are awaited.
    return this.sample.publicId() ? this.folder : this.sample.details;
  });
  private readonly level = computed(() => {
    if (this.browseMode() === 'eager') return eagerLevel(this.files(), this.currentPath());
    // `hasValue` comes first because reading the value of a resource in error throws.
    return this.folder.hasValue() ? this.folder.value() : [];
  });
  protected readonly displayedEntries = computed(() =>
    sortLevel(filterLevel(this.level(), this.searchQuery()), this.sortConfig()),
  );
  /**
   * Folders and files hidden by the search are left out, so range clicks and select-all are given
   * just the files shown, in their order.
   */
  protected readonly leafKeys = computed(() => filesAmong(this.displayedEntries()).map(({ key }) => key));

  /** A file that has left the level, by a move or because it was deleted, leaves the selection. */
  protected readonly selection = linkedSignal<FileBrowserEntry[], RangeSelection<string>>({
    source: this.level,
    // Tied to `level` and not to the displayed rows, so searching and sorting keep the selection.
    // With a and b selected and a new level of b and c, only b stays. On the first run `last` is
    // undefined and the set is empty.
    computation: (level, last) => {
      const kept = filesAmong(level).filter(({ key }) => last?.value.keys.has(key));
      return { ...last?.value, keys: new Set(kept.map(({ key }) => key)) };
    },
  });
  protected readonly selectAllState = computed(() => shownSelected(this.selection(), this.leafKeys()));

  /**
   * The key of the file being worked on, empty when there is none. Each kind of action has its own
   * marker, so one does not clear another's.
   */
  protected readonly downloadingKey = signal('');
  protected readonly openingKey = signal('');
  protected readonly igvOpeningKey = signal('');

  private readonly supportsBulkDownload = this.bulk.isSupported();
  /** Why files cannot be saved to a folder now; empty when they can. */
  protected readonly bulkObstacle = computed(() => {
    if (!this.supportsBulkDownload) return 'Requires Chrome or Edge on the web app.';
    return this.bulk.isDownloading() ? 'Download in progress…' : '';
  });

  protected readonly modifiedOf = modifiedOf;

  protected goUpTo(depth: number): void {
    // Keeps the first `depth` folders: from a/b/c, 1 leads to a and 0 to the root.
    this.currentPath.update((path) => path.slice(0, depth));
  }

  protected navigateInto(name: string): void {
    this.currentPath.update((path) => [...path, name]);
  }

  protected sort(column: FileColumnId): void {
    // Another column starts ascending; the same column again flips the direction.
    this.sortConfig.update((last) => ({
      column,
      direction: last.column === column && last.direction === 'asc' ? 'desc' : 'asc',
    }));
  }

  protected isColumnVisible(id: FileColumnId): boolean {
    return this.visibleColumns().some((column) => column.id === id);
  }

  protected onLeafCheckboxClick(key: string, withShift: boolean): void {
    this.selection.update((last) => clickRow(last, this.leafKeys(), key, withShift));
  }

  protected toggleSelectAll(): void {
    this.selection.update((last) => toggleShown(last, this.leafKeys()));
  }

  protected openInWorkspace({ key, file }: FileRow): Promise<void> {
    return this.whileBusy(this.openingKey, key, (id) =>
      this.actions.openInWorkspace(id, file, workspaceIdForSample(this.workspaceStore, id)),
    );
  }

  protected openInIgv({ key, file }: FileRow): Promise<void> {
    return this.whileBusy(this.igvOpeningKey, key, (id) =>
      this.actions.openInIgv(id, file, workspaceIdForSample(this.workspaceStore, id)),
    );
  }

  protected downloadFile({ key, file }: FileRow): Promise<void> {
    return this.whileBusy(this.downloadingKey, key, (id) => this.actions.downloadFile(id, file));
  }

  protected async downloadSelected(): Promise<void> {
    // Checked before the selection is cleared: `downloadFile` does nothing without an id, and the
    // selection would be lost for nothing.
    if (!this.sample.publicId()) return;
    const rows = this.selectedRows();
    // At once: a second click must not save them all again.
    this.clearSelection();
    if (rows.length > 1) this.toasts.open(null, { message: MANY_DOWNLOADS_HINT, duration: 8000 });
    // One after another, since `downloadingKey` holds a single key.
    for (const row of rows) await this.downloadFile(row);
  }

  protected async downloadSelectedToFolder(): Promise<void> {
    // Taken before the picker opens, so that what is saved is what was selected at the click, for
    // the sample shown then.
    const [id, rows] = [this.sample.publicId(), this.selectedRows()];
    if (!id || rows.length === 0) return;
    const folder = await this.bulk.pickDestinationDirectory().catch(() => {
      this.toastr.error('Could not open the folder picker. Please try again.');
    });
    // A picker that failed ends here too, as the catch yields undefined. The selection is kept for
    // another try.
    if (!folder) return;
    this.bulk.startBulkDownload(id, rows, folder);
    this.clearSelection();
  }

  /**
   * Limited to the displayed rows: a selected file that the search now hides is not among them.
   */
  private selectedRows(): FileRow[] {
    return filesAmong(this.displayedEntries()).filter(({ key }) => this.selection().keys.has(key));
  }

  private clearSelection(): void {
    this.selection.update((last) => ({ ...last, keys: new Set() }));
  }

  /**
   * Without a public id the work is skipped silently. The marker is cleared on failure too, or the
   * file would stay marked as busy; the rejection still reaches the caller.
   */
  private async whileBusy(marker: WritableSignal<string>, key: string, work: (sampleId: string) => Promise<void>) {
    const sampleId = this.sample.publicId();
    if (!sampleId) return;
    marker.set(key);
    await work(sampleId).finally(() => marker.set(''));
  }
}
