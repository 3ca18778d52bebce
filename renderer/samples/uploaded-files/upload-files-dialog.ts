/*
 * Uploads the chosen files, all of one type, into the scope it was opened for. `send` turns each
 * failure into a value, so one run yields a list of stored and refused files. The stored ones go
 * to the opener through `onStored`, the refused ones become the new choice with their reasons, and
 * the dialog closes only when none was refused.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideUpload } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { causeText } from '../../frame/api/failure-text';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { UploadedFilesService } from '../uploaded-files-service';
import { sizeText } from './size-text';

/**
 * Without `organizationId` the files go to the user's personal ones.
 */
export interface UploadTarget {
  scopeName: string;
  organizationId?: number;
  /** Told after every run, also when some files failed or the dialog was closed meanwhile. */
  onStored(files: ManagedFile[]): void;
}

interface ChosenFile {
  file: File;
  /** Why its last upload failed. */
  refusal?: string;
}

const FAILED = 'One or more uploads failed. Please try again.';

@Component({
  selector: 'app-upload-files-dialog',
  imports: [FileChooser, FileDrop, InlineError, NgIcon],
  viewProviders: [provideIcons({ lucideUpload })],
  hostDirectives: [KeepFocus],
  host: { class: 'dialog-body flex w-lg max-w-full flex-col gap-3 pt-3.5' },
  templateUrl: './upload-files-dialog.component.html',
})
export class UploadFilesDialog {
  readonly dialog = injectDialogRef<UploadTarget>();
  private readonly client = inject(UploadedFilesService);

  protected readonly types = [ManagedFileType.DOCX_TEMPLATE, ManagedFileType.BED_TARGET];
  protected readonly sizeText = sizeText;

  protected readonly uploadFileType = signal<ManagedFileType | undefined>(undefined);
  protected readonly selectedFiles = signal<ChosenFile[]>([]);
  private readonly storedCount = signal(0);
  /**
   * Counts successes only, so a run with a refused file never reaches its total.
   */
  protected readonly uploadProgress = computed(() =>
    this.upload.isRunning() ? `Uploading ${this.storedCount()} / ${this.selectedFiles().length}...` : '',
  );

  /** What was stored leaves the choice, so that trying again stores nothing twice. */
  protected readonly upload = action(
    async (fileType: ManagedFileType) => {
      this.storedCount.set(0);
      // Cannot be cut short by one refused file, since `send` catches the failure. Outcomes stand
      // in the order of the choice, whichever upload ends first.
      const outcomes = await Promise.all(this.selectedFiles().map(({ file }) => this.send(fileType, file)));
      // A stored file is told by its `id`, a refused one by its `file`.
      const stored = outcomes.filter((outcome) => 'id' in outcome);
      // Comes before closing and before the error, so the opener learns of stored files even when
      // others were refused.
      if (stored.length > 0) this.dialog.data.onStored(stored);
      if (stored.length === outcomes.length) return this.dialog.close();
      this.selectedFiles.set(outcomes.filter((outcome) => 'file' in outcome));
      // Makes `action` treat the run as failed although some files may have been stored.
      throw new Error(FAILED);
    },
    () => FAILED,
  );

  protected choose(files: File[]): void {
    // A run ends by replacing the choice with its refused files, which would overwrite anything
    // chosen meanwhile.
    if (this.upload.isRunning()) return;
    this.selectedFiles.set(files.map((file) => ({ file })));
    this.upload.clearFailure();
  }

  protected chooseType(value: string): void {
    // A value that is not among the offered types leaves the type unset.
    this.uploadFileType.set(this.types.find((type) => type === value));
  }

  /**
   * Resolves either way. The count rises as each file is stored, so the progress moves before the
   * whole run is over.
   */
  private async send(fileType: ManagedFileType, file: File): Promise<ManagedFile | ChosenFile> {
    try {
      const stored = await firstValueFrom(this.client.upload(fileType, file, this.dialog.data.organizationId));
      this.storedCount.update((count) => count + 1);
      return stored;
    } catch (cause) {
      return { file, refusal: causeText(cause, '') };
    }
  }
}
