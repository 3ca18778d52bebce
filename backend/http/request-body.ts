import type { IncomingMessage } from 'node:http';
import { dirname } from 'node:path';
import type { Endpoint } from '#shared/api/endpoint';
import { parseJson } from '#shared/json';
import { makeScratchFolder } from '../scratch-folder.ts';
import { HttpError, MEGABYTE, tooLarge } from './http-error.ts';
import { parseFields, parseInput } from './parse-input.ts';
import { receiveUpload } from './upload.ts';

/** The body as the endpoint declares it. An upload's file is written to `uploadPath`. */
export async function readBody(
  request: IncomingMessage,
  { body, maxBodyMegabytes = 4 }: Endpoint,
  uploadPath: string,
): Promise<unknown> {
  if (!body) return undefined;
  const maxBytes = maxBodyMegabytes * MEGABYTE;
  if (body.kind === 'upload') {
    makeScratchFolder(dirname(uploadPath));
    const { file, fields } = await receiveUpload(request, body.part, uploadPath, maxBytes);
    return Object.assign({ [body.part]: file }, body.fields && parseFields(body.fields, fields));
  }

  const text = await readText(request, maxBytes);
  if (body.kind === 'text') return text;
  const json = text === '' ? {} : parseJson(text);
  if (json === undefined) throw new HttpError(400, 'The request body is not JSON.');
  return parseInput(body, json);
}

async function readText(request: IncomingMessage, maxBytes: number): Promise<string> {
  const pieces: Buffer[] = [];
  let size = 0;
  // Read to the end even past the limit: a caller that is cut off never sees the refusal.
  for await (const piece of request) {
    size += piece.length;
    if (size <= maxBytes) pieces.push(piece);
  }
  if (size > maxBytes) throw tooLarge(maxBytes);
  return Buffer.concat(pieces).toString();
}
