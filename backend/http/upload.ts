import { createWriteStream } from 'node:fs';
import { copyFile, open, rename } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import { finished, pipeline } from 'node:stream/promises';
import busboy from 'busboy';
import { HttpError, tooLarge } from './http-error.ts';

export interface UploadedFile {
  /** As the sender called it, without folders. Never make a path of it. */
  name: string;
  size: number;
  /** A temporary file, removed when the handler has ended. */
  path: string;
  /** Moves the file there. It is on the disk when this returns, so a record may name it. */
  keepAt(destination: string): Promise<void>;
}

/** The longest field of our forms is a name. Of a form that never ends, all fields stay in memory. */
const MAX_FIELD_BYTES = 64 * 1024;
const MAX_PARTS = 100;

/** Streams the form's file to `path`, so that its size costs no memory. */
export async function receiveUpload(request: IncomingMessage, part: string, path: string, maxBytes: number) {
  const form = openForm(request, maxBytes);
  const fields = new URLSearchParams();
  let saving: Promise<UploadedFile> | undefined;
  let refusal: HttpError | undefined;
  let diskFailure: unknown;

  form.on('field', (name, value, { valueTruncated }) => {
    if (valueTruncated) refusal = new HttpError(413, 'A field of the upload is too long.');
    fields.append(name, value);
  });
  form.on('partsLimit', () => (refusal = new HttpError(413, 'The upload has too many parts.')));
  form.on('file', (name, content, { filename = '' }) => {
    if (name !== part || saving) {
      refusal = new HttpError(400, `The upload takes one file, as "${part}".`);
      // A form that breaks off fails its open file too, and is reported below.
      content.on('error', () => {}).resume();
      return;
    }
    content.on('limit', () => (refusal = tooLarge(maxBytes)));
    const target = createWriteStream(path, { mode: 0o600 });
    saving = pipeline(content, target).then(() => ({
      // Browsers write it so into a form.
      name: filename.replaceAll('%22', '"'),
      size: target.bytesWritten,
      path,
      keepAt: (destination) => moveFile(path, destination),
    }));
    saving.catch((error: Error) => {
      if ('syscall' in error) diskFailure = error;
      form.destroy(error);
    });
  });

  // Not `pipeline`, which would cut the sender off before it has heard the refusal.
  finished(request).catch((error: Error) => form.destroy(error));
  try {
    await finished(request.pipe(form));
  } catch {
    refusal = new HttpError(400, 'The upload could not be read.');
    request.unpipe().resume();
    form.destroy();
  }
  const file = await saving?.catch(() => undefined);
  if (diskFailure) throw diskFailure;
  if (refusal) throw refusal;
  if (!file) throw new HttpError(400, `"${part}" must be a file.`);
  return { file, fields };
}

function openForm({ headers }: IncomingMessage, maxBytes: number) {
  // A file counts as cut as soon as it reaches the limit.
  const limits = { fileSize: maxBytes + 1, fieldSize: MAX_FIELD_BYTES, parts: MAX_PARTS };
  try {
    return busboy({ headers, limits, defParamCharset: 'utf8' });
  } catch {
    throw new HttpError(400, 'The request body must be an upload.');
  }
}

async function moveFile(path: string, destination: string): Promise<void> {
  // The destination may lie on another disk.
  await rename(path, destination).catch(() => copyFile(path, destination));
  await using kept = await open(destination, 'r+');
  await kept.sync();
}
