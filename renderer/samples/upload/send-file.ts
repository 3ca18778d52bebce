import { inject } from '@angular/core';
import type { UploadFileRow } from '#shared/sample-files';
import { causeText } from '../../frame/api/failure-text';
import { TransferSpeedLabeler } from '../../frame/transfer/transfer-rate';
import { FileUploadService, type UploadOptions } from './file-upload-service';

/**
 * Sends the file of a row and reports how far it is, with the reason as the label if it fails. The answer tells
 * whether it has arrived; it never rejects.
 */
export function injectSendFile() {
  const uploader = inject(FileUploadService);

  return async function sendFile(
    row: UploadFileRow,
    options: Omit<UploadOptions, 'onProgress'>,
    report: (row: UploadFileRow) => void,
  ): Promise<boolean> {
    const speed = new TransferSpeedLabeler();
    const onProgress = (fraction: number) => {
      const transferLabel = speed.label(row.file, fraction, row.size);
      report({ ...row, progress: Math.round(fraction * 100), status: 'uploading', transferLabel });
    };
    onProgress(0);
    try {
      await uploader.uploadFile(row.file, { ...options, onProgress });
      report({ ...row, progress: 100, status: 'completed', transferLabel: undefined });
      return true;
    } catch (cause) {
      console.error(`Upload error: "${row.name}"`, cause);
      report({ ...row, progress: 0, status: 'error', transferLabel: causeText(cause) });
      return false;
    }
  };
}
