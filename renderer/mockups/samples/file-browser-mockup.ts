/*
 * Browses the folders of a mock file store, with search, sorting, a choice of columns and a
 * selection. The open path drives the rest: setting it loads a listing after a short delay and
 * resets search and selection. The loaded rows are then filtered and sorted into the displayed
 * ones, whose keys decide the state of the select-all box. Sort order and chosen columns are kept
 * apart from the path and so survive a move.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideArrowDown,
  lucideArrowUp,
  lucideArrowUpDown,
  lucideChevronDown,
  lucideDownload,
  lucideEye,
  lucideFile,
  lucideFileText,
  lucideFolder,
  lucideInbox,
  lucideLayers,
  lucideSearch,
} from '@ng-icons/lucide';
import { delay, of } from 'rxjs';
import { type FileBrowserColumn, FileColumnChooser } from '../../samples/files/file-column-chooser';
import {
  type FileBrowserEntry,
  type FileColumnId,
  type FileSort,
  modifiedOf,
  sortLevel,
  typeOf,
} from '../../samples/files/file-level';
import { FileTableRow } from '../../samples/files/file-table-row';
import { clickRow, type RangeSelection, shownSelected, toggleShown } from '../../samples/range-selection';
import { SelectAll } from '../../samples/select-all';
import { BriefNotice, briefNotices } from '../parts/brief-notice';
import { filesIn, filterFiles } from './repository-files';

const COLUMNS: readonly FileBrowserColumn[] = [
  { id: 'name', label: 'Name', visible: true, locked: true },
  { id: 'type', label: 'Type', visible: true, locked: false },
  { id: 'size', label: 'Size', visible: false, locked: false },
  { id: 'modified', label: 'Last Modified', visible: false, locked: false },
];

/**
 * Compared with what typeOf returns for a row, as are the keys of the icons below.
 */
const WITH_PREVIEW = ['pdf', 'txt', 'csv'];

const ICONS = new Map([
  ['folder', { icon: lucideFolder, look: 'text-series-blue! *:fill-current' }],
  ['fasta', { icon: lucideFileText, look: 'text-series-emerald!' }],
  ['vcf', { icon: lucideLayers, look: 'text-series-violet!' }],
  ['pdf', { icon: lucideFile, look: 'text-series-red!' }],
]);
const OTHER_ICON = { icon: lucideFile, look: 'text-muted!' };

/** The folders of a file store. Opening and downloading are only announced. */
@Component({
  selector: 'app-file-browser-mockup',
  imports: [BriefNotice, DatePipe, FileColumnChooser, FileTableRow, NgIcon, SelectAll],
  viewProviders: [
    provideIcons({
      lucideArrowDown,
      lucideArrowUp,
      lucideArrowUpDown,
      lucideChevronDown,
      lucideDownload,
      lucideEye,
      lucideFolder,
      lucideInbox,
      lucideLayers,
      lucideSearch,
    }),
  ],
  host: { class: 'mx-auto flex max-w-5xl flex-col gap-3 py-4' },
  templateUrl: './file-browser-mockup.component.html',
})
export class FileBrowserMockupComponent {
  protected readonly currentPath = signal<readonly string[]>([]);
  /**
   * Can be typed into like a plain signal, but empties whenever the path is set to another array.
   */
  protected readonly searchQuery = linkedSignal({ source: this.currentPath, computation: () => '' });
  /**
   * Depends on the path alone, so a search or a new sort order leaves selected rows selected even
   * when they are no longer displayed.
   */
  protected readonly selection = linkedSignal({
    source: this.currentPath,
    computation: (): RangeSelection<string> => ({ keys: new Set() }),
  });
  protected readonly sortConfig = signal<FileSort>({ column: 'name', direction: 'asc' });
  protected readonly columns = signal(COLUMNS);
  /**
   * A timer that runs out leaves a different, newer text alone. The same text shown again two
   * seconds later still goes away with the first timer, one second after that.
   */
  protected readonly notices = briefNotices('the same text');

  /** A move drops the listing that is still on its way for the one before it. */
  protected readonly folder = rxResource({
    params: this.currentPath,
    // The listing is there at once; the delay of 400 ms gives the loading state time to be seen.
    stream: ({ params: path }) => of(filesIn(path)).pipe(delay(400)),
  });

  protected readonly visibleColumns = computed(() => this.columns().filter(({ visible }) => visible));
  /**
   * While a folder loads there is no value yet, so the list is empty and not that of the previous
   * folder.
   */
  protected readonly displayedFiles = computed(() =>
    sortLevel(filterFiles(this.folder.value() ?? [], this.searchQuery()), this.sortConfig()),
  );
  private readonly displayedKeys = computed(() => this.displayedFiles().map(({ key }) => key));
  protected readonly selectAllState = computed(() => shownSelected(this.selection(), this.displayedKeys()));

  /**
   * Templates reach only members of their class, so the imported functions are passed on as
   * fields.
   */
  protected readonly typeOf = typeOf;
  protected readonly modifiedOf = modifiedOf;

  /** Also to the open folder, which then loads again. */
  protected openFolder(path: readonly string[]): void {
    // The copy matters: signals compare by identity, so setting the same array again would neither
    // load the folder nor reset the search.
    this.currentPath.set([...path]);
  }

  protected sortBy(column: FileColumnId): void {
    // A second click on the ascending column turns it round; any other click starts ascending.
    // From the initial name order, clicking name gives descending, and then size gives ascending.
    this.sortConfig.update((last) => ({
      column,
      direction: last.column === column && last.direction === 'asc' ? 'desc' : 'asc',
    }));
  }

  protected toggleSelection(key: string): void {
    this.selection.update((last) => clickRow(last, [], key, false));
  }

  protected toggleSelectAll(): void {
    this.selection.update((last) => toggleShown(last, this.displayedKeys()));
  }

  protected iconOf(row: FileBrowserEntry) {
    // Types without an icon of their own, such as csv, get the plain file.
    return ICONS.get(typeOf(row)) ?? OTHER_ICON;
  }

  protected canOpen(row: FileBrowserEntry): boolean {
    return WITH_PREVIEW.includes(typeOf(row));
  }

  protected downloadSelected(): void {
    // Counts every selected key, also those a search hides at the moment, and has to be read
    // before the selection is emptied below.
    const count = this.selection().keys.size;
    this.notices.show(`Started download for ${count} item${count > 1 ? 's' : ''} as ZIP archve.`);
    this.selection.set({ keys: new Set() });
  }
}
