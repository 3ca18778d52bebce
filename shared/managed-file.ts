import type { ManagedFileType } from '#shared/enumerations';

/** A file that a user or an organisation keeps on the server: a report template or a capture target. */
export interface ManagedFile {
  id: string;
  originalFilename?: string;
  displayName?: string;
  fileType: ManagedFileType;
  sizeBytes: number;
  uploadedAt: string;
  inactive?: boolean;
  comment?: string;
}

export function shownName({ displayName, originalFilename }: ManagedFile): string {
  return displayName ?? originalFilename ?? '';
}
