// BGZF is gzip cut into blocks of at most 64 kB, each of which can be read on its own.
import { setImmediate } from 'node:timers/promises';
import { crc32, deflateRawSync, gunzipSync, inflateRawSync } from 'node:zlib';
import { throwIfOutOfMemory } from '../../tables/out-of-memory.ts';
import { BGZF_HEADER_BYTES, FileFault, isBgzfHeader, openUnchanged, readAt, type SourceFile } from './source-file.ts';

/** Decompressed bytes, and the stretch of the file that they came from. */
export interface Block {
  data: Buffer;
  start: number;
  end: number;
}

const MAX_BLOCK_BYTES = 0x10000;
const FOOTER_BYTES = 8;
const READ_BYTES = 4 * MAX_BLOCK_BYTES;
/** Thousands of empty blocks fit into one read. */
const BLOCKS_BETWEEN_PAUSES = 256;

export const END_BLOCK = Buffer.from('1f8b08040000000000ff0600424302001b0003000000000000000000', 'hex');

export const MISSING_END = 'The file is cut short: its end marker is missing. Copy or download it again.';

/** The blocks from the one at `from` on. Only the end block shows that a file was not cut between two blocks. */
export async function* readBlocks(file: SourceFile, from = 0): AsyncGenerator<Block> {
  await using handle = await openUnchanged(file);
  let unread: Buffer = Buffer.alloc(0);
  let atEndBlock = false;
  let blocks = 0;

  for (let start = from; start < file.size;) {
    if (++blocks % BLOCKS_BETWEEN_PAUSES === 0) await setImmediate();
    if (unread.length < MAX_BLOCK_BYTES && start + unread.length < file.size) {
      unread = await readAt(handle, start, READ_BYTES);
    }
    if (unread.length >= BGZF_HEADER_BYTES && !isBgzfHeader(unread, 0)) throw damaged(start);
    const length = unread.length < BGZF_HEADER_BYTES ? Infinity : unread.readUInt16LE(16) + 1;
    if (length > unread.length) {
      throw new FileFault(`The file is cut short inside the block at byte ${start}. Copy or download it again.`);
    }
    const data = inflateBlock(unread.subarray(0, length));
    if (!data) throw damaged(start);
    yield { data, start, end: start + length };
    atEndBlock = data.length === 0;
    start += length;
    unread = unread.subarray(length);
  }
  if (!atEndBlock) throw new FileFault(MISSING_END);
}

/** As `readBlocks`, but those that start before `border` come as one, which takes far less time. */
export async function* readJoinedBlocks(file: SourceFile, from: number, border: number): AsyncGenerator<Block> {
  const joined = await inflateTogether(file, from, border);
  if (joined) yield joined;
  const next = joined?.end ?? from;
  if (next < file.size) yield* readBlocks(file, next);
}

/** Undefined when anything is wrong with one of the blocks, so that `readBlocks` meets it and says what. */
async function inflateTogether(file: SourceFile, from: number, border: number): Promise<Block | undefined> {
  await using handle = await openUnchanged(file);
  const bytes = await readAt(handle, from, border - from + MAX_BLOCK_BYTES);
  let length = 0;
  let plainBytes = 0;
  let lastPlainBytes = 0;
  while (from + length < border) {
    if (!isBgzfHeader(bytes, length)) return undefined;
    length += bytes.readUInt16LE(length + 16) + 1;
    if (length > bytes.length) return undefined;
    lastPlainBytes = bytes.readUInt32LE(length - 4);
    if (lastPlainBytes > MAX_BLOCK_BYTES) return undefined;
    plainBytes += lastPlainBytes;
  }
  const lacksEnd = from + length >= file.size && lastPlainBytes > 0;
  if (lacksEnd || plainBytes === 0) return undefined;
  try {
    // One byte more, or a second buffer of that size is made.
    const options = { chunkSize: Math.max(plainBytes + 1, 64), maxOutputLength: plainBytes };
    const data = gunzipSync(bytes.subarray(0, length), options);
    return data.length === plainBytes ? { data, start: from, end: from + length } : undefined;
  } catch (error) {
    throwIfOutOfMemory(error);
    return undefined;
  }
}

function inflateBlock(block: Buffer): Buffer | undefined {
  try {
    const data = inflateRawSync(block.subarray(BGZF_HEADER_BYTES, -FOOTER_BYTES), { chunkSize: MAX_BLOCK_BYTES + 1 });
    const footer = block.length - FOOTER_BYTES;
    const intact = crc32(data) === block.readUInt32LE(footer) && data.length === block.readUInt32LE(footer + 4);
    return intact ? data : undefined;
  } catch (error) {
    throwIfOutOfMemory(error);
    return undefined;
  }
}

function damaged(position: number): FileFault {
  return new FileFault(`The file is damaged in the block at byte ${position}. Copy or download it again.`);
}

/** Where the first block at or after `from` starts. */
export async function findBlock(file: SourceFile, from: number): Promise<number | undefined> {
  await using handle = await openUnchanged(file);
  const bytes = await readAt(handle, from, MAX_BLOCK_BYTES + BGZF_HEADER_BYTES);
  for (let at = bytes.indexOf(0x1f); at >= 0; at = bytes.indexOf(0x1f, at + 1)) {
    if (isBgzfHeader(bytes, at)) return from + at;
  }
  return undefined;
}

export async function lacksEndBlock(file: SourceFile): Promise<boolean> {
  if (file.compression !== 'bgzf') return false;
  await using handle = await openUnchanged(file);
  return !END_BLOCK.equals(await readAt(handle, Math.max(file.size - END_BLOCK.length, 0), END_BLOCK.length));
}

/** Blocks without the end block, so that a file can be written in several goes. */
export function compressBlocks(data: Buffer): Buffer {
  // Leaves room for data that grows when it is compressed.
  const step = MAX_BLOCK_BYTES - 256;
  const blocks: Buffer[] = [];
  for (let at = 0; at < data.length; at += step) {
    const plain = data.subarray(at, at + step);
    const block = Buffer.concat([END_BLOCK.subarray(0, BGZF_HEADER_BYTES), deflateRawSync(plain), Buffer.alloc(8)]);
    block.writeUInt16LE(block.length - 1, 16);
    block.writeUInt32LE(crc32(plain), block.length - FOOTER_BYTES);
    block.writeUInt32LE(plain.length, block.length - 4);
    blocks.push(block);
  }
  return Buffer.concat(blocks);
}
