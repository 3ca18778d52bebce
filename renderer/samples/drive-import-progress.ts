import type { DriveImport } from '#shared/api/drive';
import { formatBytes } from './sample-file-entry';

/** "40% (2 GB of 5 GB)", or the percentage alone while the size is not known. */
export function driveImportProgress({ progressPercent, bytesTransferred, totalBytes }: DriveImport): string {
  const bytes = totalBytes ? ` (${formatBytes(bytesTransferred)} of ${formatBytes(totalBytes)})` : '';
  return `${progressPercent ?? 0}%${bytes}`;
}
