import { open, stat, type FileHandle } from 'node:fs/promises';
import { basename } from 'node:path';
import { HttpError } from '../../http/http-error.ts';

/** A user's file as it was when it was opened. Plain data, so that it can go to a worker. */
export interface SourceFile {
  path: string;
  /** What the user calls it. A copy in the data directory lies under another name. */
  name: string;
  size: number;
  modifiedMs: number;
  compression: 'plain' | 'gzip' | 'bgzf';
}

/** What is wrong with a user's file, in words for the user. */
export class FileFault extends HttpError {
  constructor(message: string, extra?: HttpError['extra']) {
    super(400, message, extra);
  }
}

/** The disk or the network fails to deliver a file that is there. */
export function readFailure(): FileFault {
  return new FileFault('The file cannot be read: its disk reports an error.', { isUnread: true });
}

/** Nobody has seen what is in the file, which may be whole and back in a moment. */
export function isReadFailure(error: unknown): boolean {
  return error instanceof FileFault && error.extra['isUnread'] === true;
}

/** What is in the file is at fault, and stays so until it changes. */
export function isDamage(error: unknown): boolean {
  return error instanceof FileFault && !isReadFailure(error);
}

export const BGZF_HEADER_BYTES = 18;

export function isBgzfHeader(bytes: Buffer, at: number): boolean {
  return (
    at + BGZF_HEADER_BYTES <= bytes.length &&
    bytes.readUInt32BE(at) === 0x1f8b0804 &&
    bytes.readUInt16LE(at + 10) === 6 &&
    bytes.readUInt32BE(at + 12) === 0x42430200
  );
}

/** The compression is told from the content: names lie. */
export async function inspectFile(path: string, name = basename(path)): Promise<SourceFile> {
  const facts = await stat(path).catch(() => unreadable(name));
  if (!facts.isFile()) throw new FileFault(`"${name}" is not a regular file.`);
  await using handle = await open(path).catch(() => unreadable(name));
  const start = await readAt(handle, 0, BGZF_HEADER_BYTES);
  const gzip = start[0] === 0x1f && start[1] === 0x8b;
  const compression = isBgzfHeader(start, 0) ? 'bgzf' : gzip ? 'gzip' : 'plain';
  return { path, name, size: facts.size, modifiedMs: facts.mtimeMs, compression };
}

/** Every read in place goes through here: rows of two versions of a file must never meet. */
export async function openUnchanged(file: SourceFile): Promise<FileHandle> {
  const handle = await open(file.path).catch(() => unreadable(file.name));
  const { size, mtimeMs } = await handle.stat();
  if (size === file.size && mtimeMs === file.modifiedMs) return handle;
  await handle.close();
  throw new FileFault(`"${file.name}" has changed on disk. Close this tab and open the file again.`);
}

export async function assertUnchanged(file: SourceFile): Promise<void> {
  await (await openUnchanged(file)).close();
}

/** Shorter than asked for only at the end of the file. */
export async function readAt(handle: FileHandle, position: number, length: number): Promise<Buffer> {
  const bytes = Buffer.allocUnsafe(length);
  let filled = 0;
  while (filled < length) {
    const { bytesRead } = await handle.read(bytes, filled, length - filled, position + filled).catch(() => {
      throw readFailure();
    });
    if (bytesRead === 0) break;
    filled += bytesRead;
  }
  return bytes.subarray(0, filled);
}

function unreadable(name: string): never {
  const message = `"${name}" cannot be read. It may have been moved or deleted, or access is denied.`;
  throw new FileFault(message, { isUnread: true });
}
