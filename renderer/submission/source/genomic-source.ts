import { computed, signal } from '@angular/core';
import { causeText } from '../../frame/api/failure-text';
import { DriveFiles, type DriveFileRow, withNewRows, withOneNewRow } from '../../samples/upload/drive-files';
import { type SampleDataType, type UploadFileRow, uploadFileRow, withFiles } from '../../samples/upload/file-rows';
import { injectSendFile } from '../../samples/upload/send-file';

export type GenomicSourceFile = UploadFileRow | DriveFileRow;

export type SourceUploadResult = { ok: true } | { ok: false; errorMessage: string };

/** The data files of a sample that is about to be created. Make it where `inject` may be called: it outlives its view. */
export class GenomicSource {
  private readonly sendFile = injectSendFile();
  private receiver = '';
  private readonly localFiles = signal<readonly UploadFileRow[]>([]);
  readonly drive = new DriveFiles();

  readonly files = computed<readonly GenomicSourceFile[]>(() => [...this.localFiles(), ...this.drive.rows()]);
  readonly runningDriveImports = this.drive.running;

  /** A VCF sample takes the first of them in place of what it had. */
  add(files: readonly File[], dataType: SampleDataType): void {
    if (dataType === 'vcf') this.drive.clear();
    this.localFiles.update((rows) => withFiles(rows, files, dataType));
  }

  async addFromDrive(rememberAccount: boolean, dataType: SampleDataType): Promise<void> {
    const before = this.drive.rows();
    await this.drive.pick(rememberAccount, dataType === 'vcf' ? withOneNewRow : withNewRows);
    if (dataType === 'vcf' && this.drive.rows() !== before) this.localFiles.set([]);
  }

  remove(row: GenomicSourceFile): void {
    if ('driveFileId' in row) this.drive.remove(row);
    else this.localFiles.update((rows) => rows.filter((one) => one !== row));
  }

  reset(): void {
    this.localFiles.set([]);
    this.drive.clear();
  }

  /** Without those that have arrived. Stops at the first file that fails. Ends when the computer's files have arrived and Google Drive's are being copied. */
  async uploadAll(analysisId: string): Promise<SourceUploadResult> {
    if (analysisId !== this.receiver) this.localFiles.update((rows) => rows.map((row) => uploadFileRow(row.file)));
    this.receiver = analysisId;
    try {
      for (const [index, row] of this.localFiles().entries()) {
        if (row.status === 'completed') continue;
        const show = (sent: UploadFileRow) => this.localFiles.update((rows) => rows.with(index, sent));
        await this.sendFile(row, { analysisId, uploadType: 'SAMPLE_INPUT' }, show);
      }
    } catch (cause) {
      return { ok: false, errorMessage: causeText(cause) };
    }
    try {
      await this.drive.copyTo(analysisId);
      return { ok: true };
    } catch (cause) {
      return { ok: false, errorMessage: `Could not start the Google Drive import: ${causeText(cause)}` };
    }
  }
}
