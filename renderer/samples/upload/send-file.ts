import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { settleUpload } from '#shared/api/awaited-files';
import { ApiHttp } from '../../frame/api/api-http';
import { causeText } from '../../frame/api/failure-text';
import { TransferSpeedLabeler } from '../transfer/transfer-rate';
import { UploadRefusal } from './browser-upload';
import type { UploadFileRow } from './file-rows';
import { FileUploadService, markOf, type UploadOptions } from './file-upload-service';

/**
 * Sends the file of a row and reports how far it is, with the reason as the label if it fails. Fails with an error that
 * names the file.
 */
export function injectSendFile() {
  const uploader = inject(FileUploadService);
  const http = inject(ApiHttp);

  /** The connection can break after the last byte. What has not arrived is named among the sample's files. */
  function hasArrived({ file, name }: UploadFileRow, id: string, { reason }: UploadRefusal): Promise<boolean> {
    const body = { id, name, upload: markOf(file), refusal: reason?.slice(0, 1000) };
    return firstValueFrom(http.call(settleUpload, { body })).then(
      (answer) => answer.hasArrived,
      () => false,
    );
  }

  return async function sendFile(
    row: UploadFileRow,
    options: Omit<UploadOptions, 'onProgress'>,
    report: (row: UploadFileRow) => void,
  ): Promise<void> {
    const speed = new TransferSpeedLabeler();
    const onProgress = (fraction: number) => {
      const transferLabel = speed.label(row.file, fraction, row.size);
      report({ ...row, progress: Math.round(fraction * 100), status: 'uploading', transferLabel });
    };
    onProgress(0);
    try {
      await uploader.uploadFile(row.file, { ...options, onProgress });
    } catch (cause) {
      const isInput = options.destination !== 'art';
      const isTold = isInput && cause instanceof UploadRefusal;
      if (!isTold || !(await hasArrived(row, options.analysisId, cause))) {
        console.error(`Upload error: "${row.name}"`, cause);
        const reason = causeText(cause);
        report({ ...row, progress: 0, status: 'error', transferLabel: reason });
        throw new Error(`File "${row.name}" failed to upload: ${reason}`, { cause });
      }
    }
    report({ ...row, progress: 100, status: 'completed', transferLabel: undefined });
  };
}

/** Sends the files that have not arrived, one after another. One that fails holds up no other, and at the end an error names those that did. */
export function injectSendFiles() {
  const sendFile = injectSendFile();

  return async function sendFiles(
    rows: readonly UploadFileRow[],
    options: Omit<UploadOptions, 'onProgress'>,
    report: (index: number, row: UploadFileRow) => void,
  ): Promise<void> {
    const failures: string[] = [];
    for (const [index, row] of rows.entries()) {
      if (row.status === 'completed') continue;
      const destination = row.type === 'doc' ? 'art' : options.destination;
      await sendFile(row, { ...options, destination }, (changed) => report(index, changed)).catch((cause: unknown) =>
        failures.push(causeText(cause)),
      );
    }
    if (failures.length > 0) throw new Error(failures.join('\n'));
  };
}
