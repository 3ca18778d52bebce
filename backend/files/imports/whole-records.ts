/*
 * Cuts a stream of blocks, whose borders fall anywhere, into portions of whole records, and such
 * portions into single records. `recordsFromStart` drops a binary header from the content and
 * passes the rest through `wholeRecords`; `recordRanges` then finds the records inside one
 * portion. Text ends a record at a newline, while a binary format tells by itself where the next
 * one ends.
 */
import { NEWLINE, readContent } from '../compression/read-content.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { recordEnd, type RecordBorders } from './record-format.ts';

const MAX_RECORD_BYTES = 256 * 1024 * 1024;

/** Regroups bytes into portions that end where a record ends, each at least `minBytes` long but for the last. */
export async function* wholeRecords(
  format: RecordBorders,
  content: AsyncIterable<Buffer>,
  minBytes = 1,
): AsyncGenerator<Buffer> {
  let parts: Buffer[] = [];
  let size = 0;
  let wanted = minBytes;
  for await (const part of content) {
    parts.push(part);
    size += part.length;
    // The size limit also ends the gathering, so that a large `minBytes` cannot keep blocks piling
    // up beyond it.
    if (size < wanted && size <= MAX_RECORD_BYTES) continue;

    const bytes = Buffer.concat(parts);
    const end = lastRecordEnd(format, bytes);
    if (end > 0) yield bytes.subarray(0, end);
    parts = [bytes.subarray(end)];
    size -= end;
    // What is left here is the beginning of a single unfinished record, as all complete ones were
    // yielded above.
    if (size > MAX_RECORD_BYTES)
      throw new FileFault('One record of the file is longer than 256 MB, which is more than can be read.');
    // A very long record is not copied again for every block.
    wanted = Math.max(minBytes, 2 * size);
  }

  const rest = Buffer.concat(parts);
  // Only binary records are checked, because the last line of a text may lack its newline and
  // still be complete.
  if (format.binary && lastRecordEnd(format, rest) < rest.length) {
    throw new FileFault('The file is cut short inside its last record. Copy or download it again.');
  }
  if (rest.length > 0) yield rest;
}

/** The file's records from the first on, each portion with the number of the file's bytes read so far. */
export async function* recordsFromStart(
  file: SourceFile,
  format: RecordBorders,
  minBytes?: number,
): AsyncGenerator<{ records: Buffer; fileBytes: number; contentBytes: number }> {
  let fileBytes = 0;
  let contentBytes = 0;
  async function* body(): AsyncGenerator<Buffer> {
    for await (const { data, end } of readContent(file)) {
      // The header may span several blocks: with 8 header bytes and blocks of 5, the first gives
      // nothing and the second loses its first 3 bytes.
      const headerLeft = Math.max((format.binary?.headerBytes ?? 0) - contentBytes, 0);
      fileBytes = end;
      contentBytes += data.length;
      yield data.subarray(headerLeft);
    }
  }
  // `body` runs only when a portion needs more, so both counts stand at the last block that was
  // taken, which may reach beyond the records yielded.
  for await (const records of wholeRecords(format, body(), minBytes)) yield { records, fileBytes, contentBytes };
}

export function* recordRanges(format: RecordBorders, records: Buffer): Generator<[start: number, end: number]> {
  for (let start = 0; start < records.length;) {
    const next = recordEnd(format, records, start);
    // No end was found, so the rest is one record, such as a last line without a newline.
    const end = next < 0 ? records.length : next;
    yield [start, end];
    start = end;
  }
}

function lastRecordEnd({ binary }: RecordBorders, bytes: Buffer): number {
  // Without a newline this is -1 + 1 = 0, which callers take as no complete record.
  if (!binary) return bytes.lastIndexOf(NEWLINE) + 1;
  let end = 0;
  for (let next; (next = binary.recordEnd(bytes, end)) > 0;) end = next;
  return end;
}
