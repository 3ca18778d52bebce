import { pipeline } from 'node:stream';
import { createGunzip } from 'node:zlib';
import { isRecord } from '#shared/json';
import { throwIfOutOfMemory } from '../../tables/out-of-memory.ts';
import { release } from '../../tables/row-writer.ts';
import { findBlock, readBlocks, readJoinedBlocks, type Block } from './bgzf.ts';
import { FileFault, openUnchanged, readAt, readFailure, type SourceFile } from './source-file.ts';

export const NEWLINE = 10;

const STEP_BYTES = 128 * 1024;

/** The content from the start, whatever the compression. Damage is thrown when the reading gets there. */
export function readContent(file: SourceFile): AsyncGenerator<Block> {
  if (file.compression === 'bgzf') return readBlocks(file);
  return file.compression === 'gzip' ? readGzip(file) : readPlain(file, 0, file.size);
}

/** What tells a file's format. No more is read: a packed file may go on for long without any content. */
export async function readFirst(file: SourceFile): Promise<Buffer> {
  for await (const { data } of readContent(file)) return data;
  return Buffer.alloc(0);
}

/** About the first `length` bytes of the content: fewer when the file ends or is damaged before, but never none. */
export async function readStart(file: SourceFile, length: number): Promise<Buffer> {
  const parts: Buffer[] = [];
  let size = 0;
  try {
    for await (const { data } of readContent(file)) {
      parts.push(data);
      size += data.length;
      if (size >= length) break;
    }
  } catch (error) {
    if (size === 0) throw error;
  }
  return Buffer.concat(parts);
}

/**
 * The whole lines of one piece of a plain or BGZF file. A piece leaves everything through its first line break to the
 * piece before it and reads on through the first line break after its end, so that every line is read exactly once.
 * They are put into `room` if they fit: fresh memory for every piece costs more than the copying.
 */
export async function readPiece(file: SourceFile, start: number, end: number, room?: Buffer): Promise<Buffer> {
  const first = file.compression === 'bgzf' ? await findBlock(file, start) : start;
  if (first === undefined) return Buffer.alloc(0);

  const parts: Buffer[] = [];
  let inFirstLine = start > 0;
  const blocks = file.compression === 'bgzf' ? readJoinedBlocks(file, first, end) : readPlain(file, first, end);
  for await (const block of blocks) {
    const lineEnd = block.data.indexOf(NEWLINE) + 1;
    if (block.start >= end) {
      if (inFirstLine) break;
      parts.push(lineEnd > 0 ? block.data.subarray(0, lineEnd) : block.data);
      if (lineEnd > 0) break;
    } else if (!inFirstLine) {
      parts.push(block.data);
    } else if (lineEnd > 0) {
      parts.push(block.data.subarray(lineEnd));
      inFirstLine = false;
    }
  }
  return joined(parts, room);
}

function joined(parts: Buffer[], room: Buffer | undefined): Buffer {
  if (!room || parts.reduce((sum, part) => sum + part.length, 0) > room.length) return Buffer.concat(parts);
  let length = 0;
  for (const part of parts) {
    length += part.copy(room, length);
    // Smaller ones may share their memory with others.
    if (part.length > Buffer.poolSize) release(part);
  }
  return room.subarray(0, length);
}

/** One block ends exactly at `border`. */
async function* readPlain(file: SourceFile, from: number, border: number): AsyncGenerator<Block> {
  await using handle = await openUnchanged(file);
  for (let start = from; start < file.size;) {
    const end = Math.min(start + STEP_BYTES, start < border ? border : Infinity, file.size);
    yield { data: await readAt(handle, start, end - start), start, end };
    start = end;
  }
}

async function* readGzip(file: SourceFile): AsyncGenerator<Block> {
  const input = (await openUnchanged(file)).createReadStream();
  // A failure of either stream comes out of the loop below.
  const gunzip = pipeline(input, createGunzip({ chunkSize: STEP_BYTES }), () => {});
  let start = 0;
  try {
    for await (const data of gunzip) {
      const end = gunzip.bytesWritten;
      yield { data, start, end };
      start = end;
    }
  } catch (error) {
    throwIfOutOfMemory(error);
    const code = isRecord(error) ? String(error['code']) : '';
    if (!code.startsWith('Z_')) throw isRecord(error) && error['syscall'] === 'read' ? readFailure() : error;
    throw gzipFault(code === 'Z_BUF_ERROR' ? 'cut short' : 'damaged', gunzip.bytesWritten);
  }
  // zlib stops without a word at anything that follows a finished stream and is not another.
  if (gunzip.bytesWritten < file.size) throw gzipFault('damaged', gunzip.bytesWritten);
}

function gzipFault(what: string, position: number): FileFault {
  return new FileFault(`The file is ${what} near byte ${position}. Copy or download it again.`);
}
