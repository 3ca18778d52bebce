import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

/** What lies here is known to the database alone. */
const FOLDERS = ['sample-files', 'attachments', 'managed-files'];

/** Taken for a new installation, a directory without its database would show an empty Mirevo, and nobody would be told. */
export function refuseLostDatabase(dataDir: string, path: string): void {
  if (statSync(path, { throwIfNoEntry: false })?.size) return;
  const isInUse = FOLDERS.some((folder) => hasFiles(join(dataDir, folder)));
  if (!isInUse) return;
  throw new Error(
    `The data directory "${dataDir}" holds patients' files, but its database "records.sqlite" is missing or empty. Nothing was changed. Put the database or a backup of it there, and start Mirevo again.`,
  );
}

function hasFiles(folder: string): boolean {
  try {
    return readdirSync(folder, { withFileTypes: true }).some((entry) => entry.isFile() && !entry.name.startsWith('.'));
  } catch {
    return false;
  }
}
