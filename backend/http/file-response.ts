import type { ReadStream } from 'node:fs';
import { open, stat } from 'node:fs/promises';
import { basename } from 'node:path';
import { HttpError } from './http-error.ts';

/** A file's bytes, or the one range of them that a Range header asks for. */
export async function fileResponse(path: string, mediaType: string, range?: string): Promise<Response> {
  // Opening a pipe that has taken the file's place would wait for ever.
  const isFile = (await stat(path).catch(() => undefined))?.isFile();
  const file = isFile && (await open(path).catch(() => undefined));
  if (!file) throw new HttpError(404, `"${basename(path)}" can no longer be read. It may have been moved or deleted.`);
  const { size } = await file.stat();
  const headers = new Headers({ 'Content-Type': mediaType, 'Accept-Ranges': 'bytes' });
  const wanted = parseRange(range, size);
  const { start, end } = wanted ?? { start: 0, end: size - 1 };

  if (start > end) {
    await file.close();
    if (wanted) headers.set('Content-Range', `bytes */${size}`);
    return new Response(null, { status: wanted ? 416 : 200, headers });
  }
  const length = end - start + 1;
  headers.set('Content-Length', String(length));
  if (wanted) headers.set('Content-Range', `bytes ${start}-${end}/${size}`);
  return new Response(streamOf(file.createReadStream({ start, end }), length), { status: wanted ? 206 : 200, headers });
}

/** Following a link to it saves the file: shown as a page, its scripts could read the token from their own address. */
export function attachment(response: Response, fileName: string): Response {
  const encoded = encodeURIComponent(fileName).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`);
  response.headers.set('Content-Disposition', `attachment; filename*=UTF-8''${encoded}`);
  response.headers.set('Content-Security-Policy', 'sandbox');
  return response;
}

/** Both ends included. A header that is not one range of bytes is ignored, as HTTP allows. */
function parseRange(header: string | undefined, size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (first) return { start: Number(first), end: Math.min(last ? Number(last) : size, size - 1) };
  return last ? { start: Math.max(size - Number(last), 0), end: size - 1 } : undefined;
}

/** Fails when the file is cut short meanwhile: the reader would wait for the rest of the promised length. */
function streamOf(source: ReadStream, length: number): ReadableStream<Uint8Array> {
  const pieces = source[Symbol.asyncIterator]();
  return new ReadableStream({
    async pull(controller) {
      const { done, value } = await pieces.next();
      if (!done) controller.enqueue(value);
      else if (source.bytesRead === length) controller.close();
      else controller.error(new Error('The file became shorter while it was sent.'));
    },
    cancel: () => void source.destroy(),
  });
}
