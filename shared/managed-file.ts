import type { ManagedFileType } from '#shared/enumerations';

/** A file that a user or an organisation keeps on the server: a report template or a capture target. */
export interface ManagedFile {
  id: string;
  originalFilename?: string;
  displayName?: string;
  fileType: ManagedFileType;
  sizeBytes: number;
  uploadedAt: string;
  /** How many samples have it as their target region. */
  sampleCount?: number;
  inactive?: boolean;
  comment?: string;
}
