/*
 * Asks the user for a path with a dialog and passes it on: a chosen file or folder to the backend
 * import, a chosen save target to beginSave. A cancelled dialog is a normal result, while a failed
 * import rejects with a message that includes the path.
 */
import type { LocalFileOpenResult, SaveFileRequest } from '#shared/desktop-api';
import type { DesktopBackendManager } from '../backend/backend-manager.ts';
import { errorMessage } from '../failure-message.ts';
import { choosePathToOpen, choosePathToSave } from '../dialogs.ts';
import { importLocalFile, importLocalFolder } from './local-import.ts';
import { addRecentLocalFile } from './open-queue.ts';
import { beginSave } from './piecewise-save.ts';

/**
 * Electron expects these without the leading dot.
 */
const GENOMIC_EXTENSIONS =
  'vcf gz bgz bgzip bed bw bigwig bam cram narrowpeak broadpeak bedgraph bedpe bb bigbed parquet'.split(' ');

export async function openLocalGenomicFileWithDialog(backend: DesktopBackendManager): Promise<LocalFileOpenResult> {
  const path = await choosePathToOpen({
    title: 'Open genomic file',
    properties: ['openFile'],
    filters: [
      { name: 'Genomic files', extensions: GENOMIC_EXTENSIONS },
      { name: 'All files', extensions: ['*'] },
    ],
  });
  if (!path) return { canceled: true };

  // namingPath throws again, so the path of a failed import does not reach the recent documents.
  const result = await importLocalFile(backend, path).catch(namingPath(path));
  addRecentLocalFile(path);
  return result;
}

export async function openLocalFolderWithDialog(backend: DesktopBackendManager): Promise<LocalFileOpenResult> {
  const path = await choosePathToOpen({ title: 'Open sample folder', properties: ['openDirectory'] });
  return path ? importLocalFolder(backend, path).catch(namingPath(path)) : { canceled: true };
}

/** Only the host knows what was chosen. */
const namingPath = (path: string) => (failure: unknown) => {
  // "disk full" for /a/b.vcf gets the path on a second line; a text that already contains the path
  // stays as it is.
  const text = errorMessage(failure);
  throw new Error(text.includes(path) ? text : `${text}\n${path}`, { cause: failure });
};

/** The id of the save that has begun; null when the user cancelled. */
export async function saveFileToDiskWithDialog({
  suggestedName,
  filters,
}: Omit<SaveFileRequest, 'data'>): Promise<string | null> {
  const filePath = await choosePathToSave({ title: 'Save file', defaultPath: suggestedName, filters });
  // This only creates the empty part file; the contents follow under the returned id through
  // appendPiece and finishSave.
  return filePath ? beginSave(filePath) : null;
}
