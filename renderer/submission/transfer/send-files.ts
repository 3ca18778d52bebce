import type { UploadFileRow } from '#shared/sample-files';
import { injectSendFile } from '../../samples/upload/send-file';

type Report = (index: number, row: UploadFileRow) => void;

/** Sends the files of one sample one after another. One that fails holds up no other; true when all have arrived. */
export function injectSendFiles() {
  const sendFile = injectSendFile();

  return async function sendFiles(rows: readonly UploadFileRow[], analysisId: string, report: Report) {
    let haveArrived = true;
    for (const [index, row] of rows.entries()) {
      const options = { analysisId, uploadType: 'SAMPLE_INPUT', destination: row.type === 'doc' ? 'art' : undefined };
      if (!(await sendFile(row, options, (changed) => report(index, changed)))) haveArrived = false;
    }
    return haveArrived;
  };
}
