import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count } from '#shared/api/fields';
import type { FileTransferState } from '#shared/enumerations';

/** A Google account that the user asked to be remembered. */
export interface DriveGrant {
  grantId: string;
  createdAt: string;
  expiresAt?: string;
}

/** The server's job of copying one Google Drive file into a sample. */
export interface DriveImport {
  publicId: string;
  status: FileTransferState;
  fileName: string;
  progressPercent: number;
  bytesTransferred: number;
  totalBytes: number;
  errorMessage?: string;
}

const GRANTS = '/api-x/v1/integrations/google/grants';

export const listDriveGrants = endpoint('GET', GRANTS, { answer: answers<DriveGrant[]>() });

export const deleteDriveGrant = endpoint('DELETE', `${GRANTS}/:grantId`, { answer: answers<void>() });

export const listDriveImports = endpoint('GET', '/api-x/v1/drive-imports', {
  query: v.object({ samplePublicId: v.optional(v.string()), size: v.optional(count) }),
  answer: answers<{ content?: DriveImport[] }>(),
});
