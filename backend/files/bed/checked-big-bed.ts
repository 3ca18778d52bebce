// The library for BigBed and BigWig files believes every length that a file names, and looks at no checksum. This stands
// between the two.
import { inflateSync } from 'node:zlib';
import { LocalFile } from 'generic-filehandle2';
import type { Contig } from '#shared/genome-build';
import { isRecord } from '#shared/json';
import { throwIfOutOfMemory } from '../../tables/out-of-memory.ts';
import { FileFault, openUnchanged, readAt, type SourceFile } from '../compression/source-file.ts';

/** Only a damaged header or index asks for more, and a read of 2 GB would abort the whole process. */
const MAX_READ_BYTES = 256 * 1024 * 1024;
const MAX_FIELDS = 2000;
/** An interval takes 13 bytes, and zlib makes a thousandth of them at best. A file is searched for as many as it declares. */
const MAX_INTERVALS_PER_BYTE = 80;

export function damaged(cause?: unknown): never {
  if (cause instanceof FileFault) throw cause;
  throwIfOutOfMemory(cause);
  throw new FileFault('The BigBed file is cut short or damaged. Copy or download it again.');
}

/** `count` is the number of intervals that the file declares. */
export async function openCheckedBigBed(file: SourceFile) {
  const filehandle = new CheckedFile(file);
  // Loaded with the first such file: at the start it would keep the window closed for longer.
  const { BigBed } = await import('@gmod/bbi');
  const reader = new BigBed({ filehandle });
  const header = await reader.getHeader().catch(damaged);
  const { unzoomedDataOffset: start, unzoomedIndexOffset: end, fieldCount } = header;
  if (Math.max(start, end) + 4 > file.size || fieldCount < 3 || fieldCount > MAX_FIELDS) damaged();

  const count = Buffer.from(await filehandle.read(4, start)).readUInt32LE();
  if (count > MAX_INTERVALS_PER_BYTE * file.size) damaged();
  // The library makes a buffer of this size for each block that it unpacks, and holds up everybody meanwhile.
  if (header.uncompressBufSize > MAX_READ_BYTES / 8) damaged();
  if (header.uncompressBufSize > 0) filehandle.compressed = { start, end };
  return { reader, header, count };
}

export async function readBigWigChromosomes(file: SourceFile): Promise<Contig[]> {
  const { BigWig } = await import('@gmod/bbi');
  const { refsByNumber } = await new BigWig({ filehandle: new CheckedFile(file) }).getHeader();
  return Object.values(refsByNumber);
}

class CheckedFile extends LocalFile {
  /** A read that starts in here is one of whole zlib blocks. */
  compressed = { start: 0, end: 0 };
  readonly #file: SourceFile;

  constructor(file: SourceFile) {
    super(file.path);
    this.#file = file;
  }

  override async read(length: number, position = 0): Promise<Uint8Array<ArrayBuffer>> {
    if (length > MAX_READ_BYTES || position > this.#file.size) damaged();
    await using handle = await openUnchanged(this.#file);
    const bytes = new Uint8Array(await readAt(handle, position, length));
    if (position >= this.compressed.start && position < this.compressed.end) {
      for (let at = 0; at < bytes.length;) at += checkedBlockLength(bytes.subarray(at));
    }
    return bytes;
  }
}

/** Of the block that the bytes begin with. Inflating it throws unless its checksum is right. */
function checkedBlockLength(bytes: Uint8Array): number {
  const inflated: unknown = inflateSync(bytes, { info: true, maxOutputLength: MAX_READ_BYTES });
  return isRecord(inflated) && isRecord(inflated['engine']) ? Number(inflated['engine']['bytesWritten']) : damaged();
}
