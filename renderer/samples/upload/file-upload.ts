import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, DestroyRef, inject, input, model, output, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck, lucideFileText, lucideUpload, lucideX } from '@ng-icons/lucide';
import { catchError, EMPTY, of, startWith, switchMap } from 'rxjs';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { environment } from '../../frame/boot/environment';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { parseBooleanFlag } from './parse-boolean-flag';
import { InlineError } from '../../frame/loading/inline-error';
import { DriveButton } from './drive-button';
import { DriveFiles, type DriveFileRow } from './drive-files';
import { type UploadFileRow, uploadFileRow } from './file-rows';
import { injectSendFiles } from './send-file';
import { validateUploadFileName } from './upload-file-name';

export type UploadStage = 'SELECT_FILE' | 'UPLOADING' | 'UPLOADED' | 'ERROR';

/** Puts files from the computer and from Google Drive into one sample. */
@Component({
  selector: 'app-file-upload',
  imports: [DriveButton, FileChooser, FileDrop, InlineError, NgIcon, NgTemplateOutlet, RouterLink],
  viewProviders: [provideIcons({ lucideCircleCheck, lucideFileText, lucideUpload, lucideX })],
  host: { class: 'flex min-w-0 flex-col gap-3' },
  templateUrl: './file-upload.component.html',
})
export class FileUpload {
  private readonly sendFiles = injectSendFiles();
  private readonly driveImports = inject(DriveImportService);
  private readonly destroyRef = inject(DestroyRef);

  readonly multiple = input(false, { transform: booleanAttribute });
  readonly title = input('');
  /** When set, the chooser offers only ".txt" files. */
  readonly filetypeFilter = input<unknown>();
  /** The public id of the receiving sample. */
  readonly analysisId = model<string>();
  readonly target = input<string>();
  readonly deduplicate = input<boolean>();
  readonly useS3 = input(environment.useS3);
  readonly force = input(false);
  readonly uploadType = input.required<string>();
  /** "art" for the sample's attachments. */
  readonly destination = input('reads');
  readonly showSubmitButton = input(false, { transform: parseBooleanFlag });
  readonly files = model<readonly File[]>([]);
  /** After every run, whether or not a file failed. */
  readonly uploadComplete = output();

  readonly stage = signal<UploadStage>('SELECT_FILE');
  protected readonly drive = new DriveFiles();
  protected readonly rememberGoogleAccount = signal(true);
  protected readonly isDriveOffered = signal(false);
  protected readonly nameErrors = signal('');
  protected readonly localRows = signal<readonly UploadFileRow[]>([]);
  readonly hasFiles = computed(() => this.files().length > 0 || this.drive.rows().length > 0);
  /** The names of the files that did not arrive. */
  readonly failedFiles = computed(() =>
    [...this.localRows(), ...this.drive.rows()].flatMap(({ name, status }) => (status === 'error' ? name : [])),
  );
  protected readonly objection = computed(() => this.nameErrors() || this.drive.error());

  private readonly sampleImports = toSignal(
    toObservable(this.analysisId).pipe(
      switchMap((id) =>
        id
          ? this.driveImports.watchAll(id).pipe(
              startWith([]),
              catchError(() => EMPTY),
            )
          : of([]),
      ),
    ),
    { initialValue: [] },
  );
  /** What others, or earlier visits, are copying into the sample. */
  protected readonly externalDriveImports = computed(() => {
    const own = new Set(this.drive.rows().map(({ jobPublicId }) => jobPublicId));
    return this.sampleImports().filter(({ publicId }) => !own.has(publicId));
  });

  constructor() {
    void this.driveImports.isOffered().then((isOffered) => this.isDriveOffered.set(isOffered));
  }

  /** Called again, it sends what has not arrived. Never rejects: what has not arrived stands in the rows, and in `failedFiles`. */
  async uploadFile({ analysisId }: { analysisId: string }): Promise<void> {
    const files = this.files();
    const earlier = analysisId === this.analysisId() ? this.localRows() : [];
    const rows = files.map((file) => {
      return earlier.find((row) => row.file === file && row.status === 'completed') ?? uploadFileRow(file);
    });
    this.localRows.set(rows);
    this.stage.set('UPLOADING');
    this.analysisId.set(analysisId);

    const options = {
      analysisId,
      uploadType: this.uploadType(),
      destination: this.destination(),
      force: this.force(),
      deduplicate: this.deduplicate(),
      target: this.target(),
      useS3: this.useS3(),
    };
    // Here and of the copies, the rows say what went wrong.
    const show = (index: number, sent: UploadFileRow) => this.localRows.update((shown) => shown.with(index, sent));
    await this.sendFiles(rows, options, show).catch(() => undefined);
    const destination = this.destination() === 'art' ? 'ART' : 'READS';
    await this.drive.copyTo(analysisId, { force: this.force(), destination }).catch(() => undefined);
    await this.drive.settled();

    const hasArrived = [...this.localRows(), ...this.drive.rows()].every(({ status }) => status === 'completed');
    this.stage.set(hasArrived ? 'UPLOADED' : 'ERROR');
    if (!this.destroyRef.destroyed) this.uploadComplete.emit();
  }

  /** Back to the choice of files, with none chosen. */
  reset(): void {
    this.files.set([]);
    // Otherwise the next run would copy them a second time.
    this.drive.clear();
    this.nameErrors.set('');
    this.stage.set('SELECT_FILE');
  }

  protected choose(files: readonly File[]): void {
    const objections = files.flatMap(({ name }) => {
      const objection = validateUploadFileName(name);
      return objection ? `${name}: ${objection}` : [];
    });
    this.nameErrors.set(objections.join(' '));
    if (objections.length === 0) this.files.set(files);
  }

  protected importFromDrive(): void {
    this.nameErrors.set('');
    const arrange = (_: readonly DriveFileRow[], picked: readonly DriveFileRow[]) =>
      this.multiple() ? picked : picked.slice(0, 1);
    void this.drive.pick(this.rememberGoogleAccount(), arrange);
  }
}

/** For a box that is opened again: what it did before is over, unless it is still at work. */
export function startAfresh(upload: FileUpload): void {
  if (upload.stage() !== 'UPLOADING') upload.reset();
}
