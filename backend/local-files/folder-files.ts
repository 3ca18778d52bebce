import { readdir, stat } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { HttpError } from '../http/http-error.ts';
import { isIndex } from '../samples/file-types.ts';

/** Far more than one sample has: beyond it a whole disk or home folder was chosen by mistake. */
const MAX_ENTRIES = 5000;

/** The paths of the files in and below a folder, without hidden ones and indexes: by name, a folder's own first. */
export async function folderFiles(root: string): Promise<string[]> {
  const files: string[] = [];
  const folders = [root];
  for (const folder of folders) {
    const entries = await readdir(folder, { withFileTypes: true }).catch(() => {
      if (folder === root) {
        throw new HttpError(400, `The folder "${folder}" cannot be read. It may have been moved, or access is denied.`);
      }
      // Most disks have one such folder, "lost+found" or the like, at their top. Others bear the names of patients.
      console.warn('A folder inside the opened one cannot be read, and is left out.');
      return [];
    });
    for (const entry of entries.sort((a, b) => a.name.localeCompare(b.name, 'en', { numeric: true }))) {
      if (entry.name.startsWith('.') || isIndex(entry.name)) continue;
      const path = join(folder, entry.name);
      // Pipelines link their results into place. Links to folders are left out, since they can lead in circles.
      if (entry.isDirectory()) folders.push(path);
      else if ((await stat(path).catch(() => undefined))?.isFile()) files.push(path);
      if (files.length + folders.length > MAX_ENTRIES) {
        throw new HttpError(400, `"${basename(root)}" holds more than ${MAX_ENTRIES} files. Open one sample's folder.`);
      }
    }
  }
  return files;
}
