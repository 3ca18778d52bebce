import { inject } from '@angular/core';
import type { UploadFileRow } from '#shared/sample-files';
import { causeText } from '../../frame/api/failure-text';
import { TransferSpeedLabeler } from '../../frame/transfer/transfer-rate';
import { FileUploadService } from '../../samples/upload/file-upload-service';

type Report = (index: number, row: UploadFileRow) => void;

/**
 * Sends the files of one sample one after another and reports how far each row is. A file that fails holds up no
 * other. The answer tells whether all have arrived; it never rejects.
 */
export function injectSendFiles() {
  const uploader = inject(FileUploadService);

  async function send(row: UploadFileRow, analysisId: string, report: (row: UploadFileRow) => void): Promise<boolean> {
    const { file, size, type } = row;
    const speed = new TransferSpeedLabeler();
    const onProgress = (fraction: number) => {
      const transferLabel = speed.label(file, fraction, size);
      report({ ...row, progress: Math.round(fraction * 100), status: 'uploading', transferLabel });
    };
    onProgress(0);
    try {
      const destination = type === 'doc' ? 'art' : undefined;
      await uploader.uploadFile(file, { analysisId, uploadType: 'SAMPLE_INPUT', destination, onProgress });
      report({ ...row, progress: 100, status: 'completed' });
      return true;
    } catch (cause) {
      console.error('Upload error', cause);
      report({ ...row, progress: 0, status: 'error', transferLabel: causeText(cause) });
      return false;
    }
  }

  return async function sendFiles(rows: readonly UploadFileRow[], samplePublicId: string, report: Report) {
    let haveArrived = true;
    for (const [index, row] of rows.entries()) {
      if (!(await send(row, samplePublicId, (changed) => report(index, changed)))) haveArrived = false;
    }
    return haveArrived;
  };
}
