import { writeFile } from 'node:fs/promises';
import type { LocalFileOpenResult, SaveFileRequest, SaveFileResult } from '#shared/desktop-api';
import { errorMessage } from '#shared/error-message';
import type { DesktopBackendManager } from '../backend/backend-manager.ts';
import { choosePathToOpen, choosePathToSave } from '../dialogs.ts';
import { importLocalFile, importLocalFolder } from './local-import.ts';
import { addRecentLocalFile } from './open-queue.ts';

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

  const result = await importLocalFile(backend, path);
  addRecentLocalFile(path);
  return result;
}

export async function openLocalFolderWithDialog(backend: DesktopBackendManager): Promise<LocalFileOpenResult> {
  const path = await choosePathToOpen({ title: 'Open sample folder', properties: ['openDirectory'] });
  return path ? importLocalFolder(backend, path) : { canceled: true };
}

export async function saveFileToDiskWithDialog({
  suggestedName,
  data,
  filters,
}: SaveFileRequest): Promise<SaveFileResult> {
  try {
    const filePath = await choosePathToSave({ title: 'Save file', defaultPath: suggestedName, filters });
    if (!filePath) return { canceled: true };
    await writeFile(filePath, data);
    return { canceled: false, filePath };
  } catch (error) {
    return { canceled: false, error: errorMessage(error) };
  }
}
