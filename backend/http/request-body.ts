import type { IncomingMessage } from 'node:http';
import { parseJson } from '#shared/json';
import { HttpError } from './http-error.ts';

export const MEGABYTE = 1024 * 1024;

export async function readBody(request: IncomingMessage, maxBytes = 4 * MEGABYTE): Promise<unknown> {
  const pieces: Buffer[] = [];
  let size = 0;
  // Read to the end even past the limit: a caller that is cut off never sees the refusal.
  for await (const piece of request) {
    size += piece.length;
    if (size <= maxBytes) pieces.push(piece);
  }
  if (size > maxBytes) throw new HttpError(413, `The request is larger than ${maxBytes / MEGABYTE} MB.`);
  if (size === 0) return undefined;

  const bytes = Buffer.concat(pieces);
  const type = request.headers['content-type'] ?? '';
  if (type.startsWith('multipart/form-data')) {
    return new Response(bytes, { headers: { 'Content-Type': type } }).formData().catch(() => {
      throw new HttpError(400, 'The upload could not be read.');
    });
  }
  const body = parseJson(bytes.toString());
  if (body === undefined) throw new HttpError(400, 'The request body is not JSON.');
  return body;
}
