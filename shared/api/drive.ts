/*
 * Declares the import of Google Drive files into samples. After the configuration, an
 * authorization is started and its code exchanged for a picker token, whose `grantId` the queued
 * imports must name. A remembered grant yields a new token without another code. The queued jobs
 * can then be listed, cancelled or retried.
 */
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, filledText, listOf } from '#shared/api/fields';
import type { FileTransferState } from '#shared/enumerations';

export const DRIVE_NOT_CONFIGURED = 'Google Drive import is not configured on this server.';

/** Every Google identifier and key comes from the server. */
export interface GoogleDriveConfig {
  enabled: boolean;
  clientId: string;
  scope: string;
  pickerApiKey: string;
  appId: string;
}

export interface DrivePickerToken {
  /** What the imports of the picked files must name. */
  grantId: string;
  pickerAccessToken: string;
}

export interface DriveImportQuota {
  activeImports: number;
  maxConcurrent: number;
}

/**
 * When queued, `fileId` and `name` must not be blank, and a given size must be a whole number from
 * 0 up. One request takes at most 1000 files.
 */
export interface PickedDriveFile {
  fileId: string;
  name: string;
  sizeBytes?: number;
  mimeType?: string;
}

/**
 * The type and the check of the queue request both derive from this list, so a new destination is
 * added here alone.
 */
const IMPORT_DESTINATIONS = ['READS', 'ART'] as const;
export type ImportDestination = (typeof IMPORT_DESTINATIONS)[number];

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

const GOOGLE = '/api-x/v1/integrations/google';
const GRANTS = `${GOOGLE}/grants`;
const IMPORTS = '/api-x/v1/drive-imports';

export const getDriveConfig = endpoint('GET', `${GOOGLE}/config`, { answer: answers<GoogleDriveConfig>() });

export const startDriveAuthorization = endpoint('POST', `${GOOGLE}/auth/start`, {
  body: v.object({}),
  answer: answers<{ state: string }>(),
});

/**
 * `state` is the text that the start of the authorization answered, so that call must come first.
 */
export const exchangeDriveCode = endpoint('POST', `${GOOGLE}/auth/exchange`, {
  body: v.object({ code: filledText, state: filledText, remember: v.boolean() }),
  answer: answers<DrivePickerToken>(),
});

/**
 * Answers the same shape as the code exchange, so what follows can treat a remembered grant and a
 * new one alike.
 */
export const issuePickerToken = endpoint('POST', `${GRANTS}/:grantId/picker-token`, {
  body: v.object({}),
  answer: answers<DrivePickerToken>(),
});

export const listDriveGrants = endpoint('GET', GRANTS, { answer: answers<DriveGrant[]>() });

export const deleteDriveGrant = endpoint('DELETE', `${GRANTS}/:grantId`, { answer: answers<void>() });

/**
 * `size` has no default and may be 0, unlike the page sizes of other lists. `content` may be
 * absent from the answer, so a reader must allow for that.
 */
export const listDriveImports = endpoint('GET', IMPORTS, {
  query: v.object({ samplePublicId: v.optional(v.string()), size: v.optional(count) }),
  answer: answers<{ content?: DriveImport[] }>(),
});

export const getDriveImportQuota = endpoint('GET', `${IMPORTS}/quota`, { answer: answers<DriveImportQuota>() });

/** Answers one import for each file, in their order. */
export const queueDriveImports = endpoint('POST', IMPORTS, {
  body: v.object({
    samplePublicId: filledText,
    grantId: filledText,
    files: listOf(
      v.object({
        fileId: filledText,
        name: filledText,
        sizeBytes: v.optional(count),
        mimeType: v.optional(v.string()),
      }),
    ),
    force: v.optional(v.boolean()),
    destination: v.optional(v.picklist(IMPORT_DESTINATIONS)),
  }),
  answer: answers<DriveImport[]>(),
});

export const cancelDriveImport = endpoint('DELETE', `${IMPORTS}/:id`, { answer: answers<void>() });

/**
 * Answers the import itself, whereas cancelling answers nothing.
 */
export const retryDriveImport = endpoint('POST', `${IMPORTS}/:id/retry`, {
  body: v.object({}),
  answer: answers<DriveImport>(),
});
