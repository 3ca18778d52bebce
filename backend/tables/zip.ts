/*
 * Turns named series of texts into the bytes of one ZIP file, holding no more than one text at a
 * time. Checksum and sizes are known only after the last text of an entry, so they follow its
 * content. Meanwhile a directory entry is kept for each, with the offset of its header, and the
 * directory ends the archive. The offsets hold only if every byte yielded is counted.
 */
import { crc32, constants, deflateRaw } from 'node:zlib';
import { promisify } from 'node:util';
import { HttpError } from '../http/http-error.ts';

const deflate = promisify(deflateRaw);

/**
 * The largest size that a 32-bit field can hold.
 */
const MAX_BYTES = 0xffff_ffff;

/** Version 2.0, sizes after the content, deflated, dated 1 January 1980. */
const ENTRY_SETTINGS = [20, 8, 8, 0, 0x21];

/** A ZIP archive of texts that are compressed as they arrive. */
export async function* zipBytes(entries: Record<string, AsyncIterable<string> | string[]>): AsyncGenerator<Buffer> {
  const directory: Buffer[] = [];
  let offset = 0;

  for (const [name, texts] of Object.entries(entries)) {
    const start = offset;
    // The three zeros are checksum and sizes, which are still unknown. Names must be ASCII, as
    // their length is counted in characters.
    const header = Buffer.concat([
      longs(0x04034b50),
      shorts(...ENTRY_SETTINGS),
      longs(0, 0, 0),
      shorts(name.length, 0),
      Buffer.from(name),
    ]);
    yield header;

    let checksum = 0;
    let size = 0;
    let compressedSize = 0;
    for await (const text of texts) {
      const plain = Buffer.from(text);
      checksum = crc32(plain, checksum);
      size += plain.length;
      if (size > MAX_BYTES) throw new HttpError(400, 'This is too much for one Excel file. Export as CSV instead.');
      // Flushed pieces join into one stream.
      const compressed = await deflate(plain, { level: 3, finishFlush: constants.Z_SYNC_FLUSH });
      compressedSize += compressed.length;
      yield compressed;
    }
    // A flushed piece ends on a whole byte but does not close the stream. This empty last block
    // does.
    const lastBlock = await deflate('');
    const sizes = longs(checksum, compressedSize + lastBlock.length, size);
    const trailer = Buffer.concat([lastBlock, longs(0x08074b50), sizes]);
    yield trailer;

    offset += header.length + compressedSize + trailer.length;
    // Repeats the settings and sizes of the entry, as readers go by the directory.
    directory.push(longs(0x02014b50), shorts(20, ...ENTRY_SETTINGS), sizes, shorts(name.length, 0, 0, 0, 0));
    directory.push(longs(0, start), Buffer.from(name));
  }

  const listing = Buffer.concat(directory);
  const count = Object.keys(entries).length;
  yield Buffer.concat([
    listing,
    longs(0x06054b50),
    shorts(0, 0, count, count),
    longs(listing.length, offset),
    shorts(0),
  ]);
}

// Typed arrays are little-endian on every machine that we run on, as the format is.
function shorts(...values: number[]): Buffer {
  return Buffer.from(Uint16Array.from(values).buffer);
}

function longs(...values: number[]): Buffer {
  return Buffer.from(Uint32Array.from(values).buffer);
}
