/*
 * Lists the stored files of one scope, personal or an organisation's, and lets the user filter,
 * sort, upload, download and delete them. The user and the chosen scope together decide what
 * `list` requests; type filter, search and order are then applied in the browser, without another
 * request. Uploads and deletions are worked into the loaded list through `changeOrReload` once the
 * server has answered.
 */
import { ScrollingModule } from '@angular/cdk/scrolling';
import { DatePipe } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDownload, lucideFile, lucideSearch, lucideTrash2, lucideUpload, lucideX } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { causeText } from '../../frame/api/failure-text';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { changeOrReload } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { UploadedFilesService } from '../uploaded-files-service';
import { type FileOrder, orderAfterClick, searchAndSort } from './file-order';
import { shownName, useText } from './managed-file-texts';
import { organizationName } from './organization-name';
import { injectSaveDownload } from './save-download';
import { sizeText } from './size-text';
import { UploadFilesDialog } from './upload-files-dialog';

/**
 * "Name" stands for the original filename, which is also what the search looks through.
 */
const COLUMNS: { key: FileOrder['column']; label: string }[] = [
  { key: 'originalFilename', label: 'Name' },
  { key: 'fileType', label: 'Type' },
  { key: 'sizeBytes', label: 'Size' },
  { key: 'uploadedAt', label: 'Uploaded' },
];

const TYPE_COLORS: Partial<Record<ManagedFileType, string>> = {
  DOCX_TEMPLATE: 'text-primary',
  BED_TARGET: 'text-accent',
};

/** The managed files of every kind, of the user or of one of their organisations. */
@Component({
  selector: 'app-page-user-uploaded-files',
  imports: [
    DatePipe,
    DialogGeneralComponent,
    InlineError,
    NgIcon,
    Page,
    ScreenState,
    ScrollingModule,
    SignInToSeeComponent,
  ],
  viewProviders: [provideIcons({ lucideDownload, lucideFile, lucideSearch, lucideTrash2, lucideUpload, lucideX })],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './page-user-uploaded-files.component.html',
})
export class PageUserUploadedFiles {
  protected readonly session = inject(AppSignalStateService);
  private readonly client = inject(UploadedFilesService);
  private readonly dialogs = inject(DialogService);
  private readonly saveDownload = injectSaveDownload();

  protected readonly columns = COLUMNS;
  protected readonly typeColors = TYPE_COLORS;
  protected readonly sizeText = sizeText;
  protected readonly useText = useText;
  protected readonly idOf = (_index: number, { id }: ManagedFile) => id;

  /**
   * Stays undefined until the session check is done, which holds back the first request.
   */
  private readonly userId = computed(() => (this.session.userCheckDone() ? this.session.user()?.id : undefined));
  protected readonly organizations = computed(() => this.session.user()?.organizationsTyped ?? []);
  /** None for the personal files. The choice lasts for as long as the user is the same. */
  protected readonly selectedOrgId = linkedSignal<number | undefined, number | undefined>({
    source: this.userId,
    // Read untracked, so that a change to the user's organisations alone does not throw away the
    // choice; only another user id does. A user without organisations starts with the personal
    // files.
    computation: () => untracked(this.organizations)[0]?.id,
  });
  protected readonly selectedScopeName = computed(() => {
    const id = this.selectedOrgId();
    return id === undefined ? 'My personal files' : organizationName(this.session.user(), id);
  });

  protected readonly list = rxResource({
    // Two kinds of undefined meet here: undefined params keep the resource idle, while an object
    // whose `organizationId` is undefined asks for the personal files. A change of scope gives new
    // params, which cancels a request still under way.
    params: () => (this.userId() === undefined ? undefined : { organizationId: this.selectedOrgId() }),
    stream: ({ params }) => this.client.list(params.organizationId),
  });
  /**
   * Reading the value of a failed resource throws, so a failure counts as no files here.
   */
  private readonly allFiles = computed(() => (this.list.hasValue() ? this.list.value() : []));

  protected readonly searchTerm = signal('');
  protected readonly selectedType = signal('ALL');
  protected readonly order = signal<FileOrder>({ column: 'uploadedAt', direction: 'desc' });
  /** With the chosen one, which outlives a change of scope: the box must show what hides the files. */
  protected readonly availableTypes = computed(() => {
    // With DOCX_TEMPLATE chosen and only BED_TARGET files in the new scope, both are offered.
    // "ALL" gets in as the initial choice and is taken out again below.
    const types = new Set([...this.allFiles().map(({ fileType }) => fileType), this.selectedType()]);
    return [...types].filter((type) => type !== 'ALL').sort();
  });
  protected readonly filteredAndSortedFiles = computed(() => {
    // True for every file when "ALL" is chosen, otherwise only for files of the chosen type.
    const ofType = this.allFiles().filter(({ fileType }) => ['ALL', fileType].includes(this.selectedType()));
    return searchAndSort(ofType, this.searchTerm(), this.order(), 'originalFilename');
  });

  protected readonly downloadError = signal('');
  protected readonly fileToDelete = signal<ManagedFile | undefined>(undefined);
  protected readonly deleteFile = action(
    async (file: ManagedFile) => {
      // Clears the pending file on success and on failure alike. A failure then passes on to
      // `action` and skips the next step, so the row stays in the list.
      await firstValueFrom(this.client.delete(file.id)).finally(() => this.fileToDelete.set(undefined));
      changeOrReload(this.list, (files) => files.filter(({ id }) => id !== file.id));
    },
    () => 'Failed to delete file. Please try again.',
  );

  protected changeScope(key: string): void {
    // Keys are texts, so "7" becomes the id 7. The messages cleared below concerned files of the
    // scope being left.
    this.selectedOrgId.set(key === 'personal' ? undefined : Number(key));
    this.deleteFile.clearFailure();
    this.downloadError.set('');
  }

  protected sortBy(column: FileOrder['column']): void {
    // Dates begin with the newest and other columns ascending; a second click on the same column
    // flips the direction.
    this.order.update((order) => orderAfterClick(order, column, column === 'uploadedAt' ? 'desc' : 'asc'));
  }

  protected openUploadDialog(): void {
    // Held from the moment of opening, because uploads can finish after the user has moved to
    // another scope.
    const organizationId = this.selectedOrgId();
    const onStored = (stored: ManagedFile[]) => {
      // The list on show is another scope's by now. The stored files appear when their own scope
      // is chosen again, as that loads it afresh.
      if (organizationId !== this.selectedOrgId()) return;
      // The list may have been loaded again during the upload and hold the new files already;
      // without this they would stand there twice.
      const ids = new Set(stored.map(({ id }) => id));
      changeOrReload(this.list, (files) => [...stored, ...files.filter(({ id }) => !ids.has(id))]);
    };
    const target = { scopeName: this.selectedScopeName(), organizationId, onStored };
    void this.dialogs.open(UploadFilesDialog, target, {}, { showCloseButton: true });
  }

  protected async download(file: ManagedFile): Promise<void> {
    this.downloadError.set('');
    try {
      // The original name comes first because its ending also sets the filter of the save dialog:
      // `a.bed` gives "BED file".
      await this.saveDownload(this.client.download(file.id), file.originalFilename ?? shownName(file));
    } catch (cause) {
      this.downloadError.set(`The file was not downloaded. ${causeText(cause)}`);
    }
  }

  /** While one file is being deleted, no other can be asked about. */
  protected cancelDelete(): void {
    if (!this.deleteFile.isRunning()) this.fileToDelete.set(undefined);
  }
}
