/*
 * Lists, takes in, hands out and deletes the files that users keep on the service. An upload is
 * examined by its type before the store sees it, so a refused one leaves no record. The store gets
 * the caller with each request and decides what is theirs.
 */
import { openAsBlob } from 'node:fs';
import { deleteManagedFile, downloadManagedFile, listManagedFiles, uploadManagedFile } from '#shared/api/managed-files';
import { sniffBedFile } from '#shared/sniff-bed-file';
import type { Caller } from '../http/caller.ts';
import { attachment, fileResponse } from '../http/file-response.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from './managed-files.ts';

/** `checkTemplate` refuses a template from which no report could be made. */
export function managedFileRoutes(
  files: ManagedFiles,
  checkTemplate: (path: string, sender: Caller) => Promise<void>,
): Route[] {
  return [
    route(listManagedFiles, 'signed-in', ({ caller, query }) =>
      files.list(caller, query.fileType, query.organizationId),
    ),
    route(uploadManagedFile, 'signed-in', async ({ caller, query, body: { file, fileType } }) => {
      if (fileType === 'DOCX_TEMPLATE') await checkTemplate(file.path, caller);
      if (fileType === 'BED_TARGET') {
        // The blob is backed by the file on disk, so a large upload is not read into memory as a
        // whole to be examined.
        const objection = await sniffBedFile(await openAsBlob(file.path));
        if (objection) throw new HttpError(400, objection);
      }
      return files.add(caller, file, fileType, query.organizationId);
    }),
    route(downloadManagedFile, 'signed-in', async ({ caller, params }) => {
      const { file, path } = files.get(caller, params.id);
      const mediaType = file.fileType === 'DOCX_TEMPLATE' ? DOCX_MEDIA_TYPE : 'application/octet-stream';
      // A file without a recorded name is downloaded under its id.
      return attachment(await fileResponse(path, mediaType), file.originalFilename ?? file.id);
    }),
    route(deleteManagedFile, 'signed-in', ({ caller, params }) => files.delete(caller, params.id)),
  ];
}
