import { readdir, realpath, stat } from 'node:fs/promises';
import { basename, join, sep } from 'node:path';
import { HttpError } from '../http/http-error.ts';
import { isIndex } from '../samples/file-types.ts';

/** Far more than one sample has: beyond it a whole disk or home folder was chosen by mistake. */
const MAX_ENTRIES = 5000;

/** The top of many disks has it, and nobody may read it. */
const LOST_AND_FOUND = 'lost+found';

/**
 * The paths of the files in and below a folder, without hidden ones and indexes: by name, a folder's own first.
 * `unread` are the folders and files below it that cannot be reached, and links to folders elsewhere.
 */
export async function folderFiles(root: string): Promise<{ files: string[]; unread: string[] }> {
  const files: string[] = [];
  const unread: string[] = [];
  const folders = [root];
  for (const folder of folders) {
    const entries = await readdir(folder, { withFileTypes: true }).catch(() => {
      if (folder === root) {
        throw new HttpError(400, `The folder "${folder}" cannot be read. It may have been moved, or access is denied.`);
      }
      unread.push(folder);
      return [];
    });
    for (const entry of entries.sort((a, b) => a.name.localeCompare(b.name, 'en', { numeric: true }))) {
      if (entry.name.startsWith('.') || entry.name === LOST_AND_FOUND || isIndex(entry.name)) continue;
      const path = join(folder, entry.name);
      // Pipelines link their results into place. Links to folders are not followed, since they can lead in circles.
      const facts = entry.isDirectory() ? undefined : await stat(path).catch(() => 'unreachable' as const);
      if (!facts) folders.push(path);
      else if (facts === 'unreachable') unread.push(path);
      else if (facts.isFile()) files.push(path);
      else if (facts.isDirectory() && (await leadsOutOf(root, path))) unread.push(path);
      if (files.length + folders.length > MAX_ENTRIES) {
        throw new HttpError(400, `"${basename(root)}" holds more than ${MAX_ENTRIES} files. Open one sample's folder.`);
      }
    }
  }
  return { files, unread };
}

async function leadsOutOf(root: string, link: string): Promise<boolean> {
  return !((await realpath(link)) + sep).startsWith((await realpath(root)) + sep);
}
