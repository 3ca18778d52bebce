/*
 * Shows the files of one library and lets the user upload, download, sort and delete them. The
 * resource allFiles is the one source of the rows: the search term and the chosen order only
 * derive a view from it, while uploads and deletions change it after the server has agreed. Upload
 * and download share one error text, whereas deletion keeps its failure in its own action, for the
 * dialog to show.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, ErrorHandler, inject, input, signal, type TemplateRef } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDownload, lucideUpload } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { ManagedFileType } from '#shared/enumerations';
import { formatBytes } from '#shared/format-bytes';
import type { ManagedFile } from '#shared/managed-file';
import { causeText, explainedFailure } from '../../frame/api/failure-text';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { changeOrReload } from '../../frame/loading/reload-afresh';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { validateUploadFileName } from '../../samples/upload/upload-file-name';
import { UploadedFilesService } from '../../samples/uploaded-files-service';
import { type FileOrder, orderAfterClick, searchAndSort } from '../../samples/uploaded-files/file-order';
import { shownName, useText } from '../../samples/uploaded-files/managed-file-texts';
import { injectSaveDownload } from '../../samples/uploaded-files/save-download';

/** The size of a managed file, in megabytes at most. */
export function formatSize(bytes: number): string {
  // From 1024 ** 3 bytes on, the size is still given in megabytes: 3 * 1024 ** 3 becomes "3072.0
  // MB". Anything smaller is left to formatBytes.
  return bytes < 1024 ** 3 ? formatBytes(bytes) : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

export const DOCX_FILES = '.docx,application/vnd.openxmlformats-officedocument.wordprocessingml.document';

/** Says why a file is not taken. */
export type ContentCheck = (file: File) => Promise<string | null>;

/**
 * The context for the extra row actions: $implicit is what a bare "let-file" in the template
 * receives.
 */
export interface RowContext {
  $implicit: ManagedFile;
}

const COLUMNS: { key: FileOrder['column']; label: string }[] = [
  { key: 'displayName', label: 'Name' },
  { key: 'sizeBytes', label: 'Size' },
  { key: 'uploadedAt', label: 'Uploaded' },
];

/** One library: a person's or an organisation's. */
@Component({
  selector: 'app-managed-files-namespace-section',
  imports: [DialogGeneralComponent, FileChooser, FileDrop, InlineError, NgIcon, NgTemplateOutlet, ScreenState],
  viewProviders: [provideIcons({ lucideDownload, lucideUpload })],
  hostDirectives: [KeepFocus],
  templateUrl: './namespace-section.component.html',
})
export class NamespaceSection {
  private readonly client = inject(UploadedFilesService);
  private readonly session = inject(AppSignalStateService);
  private readonly saveDownload = injectSaveDownload();
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);

  readonly label = input.required<string>();
  /**
   * Undefined for the personal library.
   */
  readonly organizationId = input<number>();
  readonly fileType = input.required<ManagedFileType>();
  readonly extraRowActionsTemplate = input<TemplateRef<RowContext>>();
  readonly accept = input(DOCX_FILES);
  readonly clientValidator = input<ContentCheck>();
  readonly searchTerm = input('');

  /**
   * A template reaches only members of its class, so the constant and the imported functions are
   * held as fields.
   */
  protected readonly columns = COLUMNS;
  protected readonly shownName = shownName;
  protected readonly useText = useText;
  protected readonly formatSize = formatSize;

  protected readonly allFiles = rxResource({
    // A desktop that connects an account gains that account's files.
    params: computed(() => this.session.user()?.id ?? 0),
    // Without a user the parameter is 0 and not undefined, since undefined would keep the resource
    // idle. What is read in here is not tracked, so a new user id loads the list again but a
    // change of these two inputs alone does not.
    stream: () => this.client.list(this.organizationId(), this.fileType()),
  });
  protected readonly loadError = computed(() => causeText(this.allFiles.error(), 'Unknown error'));
  protected readonly order = signal<FileOrder>({ column: 'uploadedAt', direction: 'desc' });
  /**
   * A list that is loading for the first time or has failed has no value, and reading it after a
   * failure would throw. The empty list used instead says nothing about the library, so loadError
   * has to be told apart from it.
   */
  protected readonly filteredFiles = computed(() =>
    searchAndSort(this.allFiles.hasValue() ? this.allFiles.value() : [], this.searchTerm(), this.order()),
  );
  /**
   * Uploads under way, each known by its object and not by its name, so two files of the same name
   * can run side by side.
   */
  protected readonly uploads = signal<{ name: string }[]>([]);
  protected readonly transferError = signal('');
  /**
   * The file the dialog asks about; undefined means that no dialog is open.
   */
  protected readonly fileToDelete = signal<ManagedFile | undefined>(undefined);

  protected readonly deleteFile = action(async (file: ManagedFile) => {
    // A failed request throws here, so the row stays in the list and the dialog stays open with
    // the failure.
    await firstValueFrom(this.client.delete(file.id));
    changeOrReload(this.allFiles, (files) => files.filter(({ id }) => id !== file.id));
    this.fileToDelete.set(undefined);
  }, 'Delete failed.');

  protected sortBy(column: FileOrder['column']): void {
    this.order.update((order) => orderAfterClick(order, column));
  }

  /**
   * The date is that of the viewer's time zone, written like "Mar 1, 2025".
   */
  protected dayOf({ uploadedAt }: ManagedFile): string {
    return new Date(uploadedAt).toLocaleDateString('en-US', { dateStyle: 'medium' });
  }

  /**
   * Checks the file, shows it as uploading, sends it and puts the stored file at the head of the
   * list. Every way out passes through the finally block, so no upload stays listed after it has
   * ended.
   */
  protected async upload(file: File): Promise<void> {
    const upload = { name: file.name };
    try {
      // The name is checked first, and the content only if the name passes. Without a validator
      // the result is undefined, which counts as no objection.
      const objection = validateUploadFileName(file.name) ?? (await this.clientValidator()?.(file));
      // Set in either case, so a file that passes also clears the message left by an earlier one.
      this.transferError.set(objection ?? '');
      if (objection) return;
      this.uploads.update((uploads) => [...uploads, upload]);
      const stored = await firstValueFrom(this.client.upload(this.fileType(), file, this.organizationId()));
      // A stored file whose id is already listed replaces the old entry, so no id appears twice.
      changeOrReload(this.allFiles, (files) => [stored, ...files.filter(({ id }) => id !== stored.id)]);
    } catch (cause) {
      // Once the user has left, no one sees transferError any more, so the failure also goes to
      // the global error handler.
      if (this.destroyRef.destroyed) this.errorHandler.handleError(explainedFailure('Upload failed.', cause));
      this.transferError.set(causeText(cause, 'Upload failed'));
    } finally {
      // Compares objects, so another upload of the same name stays listed. A file that was turned
      // down was never added, and the list keeps its entries.
      this.uploads.update((uploads) => uploads.filter((other) => other !== upload));
    }
  }

  protected async download(file: ManagedFile): Promise<void> {
    // Clears the message of an earlier transfer, so that it does not seem to belong to this one.
    this.transferError.set('');
    try {
      await this.saveDownload(this.client.download(file.id), file.originalFilename ?? shownName(file));
    } catch (cause) {
      this.transferError.set(`The file was not downloaded. ${causeText(cause)}`);
    }
  }

  protected askToDelete(file: ManagedFile): void {
    // The action is shared by all rows. Without this, the dialog for one file would open with the
    // failure of another.
    this.deleteFile.clearFailure();
    this.fileToDelete.set(file);
  }

  /** The dialog stays while it has an answer to show. */
  protected cancelDelete(): void {
    if (!this.deleteFile.isRunning()) this.fileToDelete.set(undefined);
  }
}
