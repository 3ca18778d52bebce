/*
 * Declares the requests that list, upload, download and delete stored files; the first two take an
 * optional organisation, the others just the file's id.
 */
import * as v from 'valibot';
import { answers, answersBytes, endpoint, upload } from '#shared/api/endpoint';
import { integer } from '#shared/api/fields';
import { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';

const FILES = '/api-x/v1/managed-files';

/** Without an organisation, the caller's personal files. */
const scope = { organizationId: v.optional(integer) };

export const listManagedFiles = endpoint('GET', FILES, {
  query: v.object({ ...scope, fileType: v.optional(v.enum(ManagedFileType)) }),
  answer: answers<ManagedFile[]>(),
});

/**
 * The organisation goes in the query, while `fileType` is a form field beside the "file" part,
 * unlike in `listManagedFiles`, where it is an optional filter.
 */
export const uploadManagedFile = endpoint('POST', FILES, {
  query: v.object(scope),
  body: upload('file', v.object({ fileType: v.enum(ManagedFileType) })),
  maxBodyMegabytes: 50,
  answer: answers<ManagedFile>(),
});

export const downloadManagedFile = endpoint('GET', `${FILES}/:id/download`, { answer: answersBytes });

export const deleteManagedFile = endpoint('DELETE', `${FILES}/:id`, { answer: answers<void>() });
