/*
 * Reads a block-compressed file once and writes a region index for it. `body` decompresses the
 * blocks, `wholeRecords` regroups them, and each record that `locate` gives a span goes to the
 * builder with the places where it starts and ends. `body` appends to `blocks` and `virtualOffset`
 * drops what is passed, so positions must be asked for in rising order.
 */
import { rename, writeFile } from 'node:fs/promises';
import { readBlocks } from '../compression/bgzf.ts';
import { IndexBuilder } from '../compression/index-builder.ts';
import type { VirtualOffset } from '../compression/region-index.ts';
import { assertUnchanged, type SourceFile } from '../compression/source-file.ts';
import type { RecordFormat } from './record-format.ts';
import { recordRanges, wholeRecords } from './whole-records.ts';

/** One pass over the blocks of a BGZF file. The index gets its name only when it is whole. */
export async function indexRecords(
  file: SourceFile,
  format: RecordFormat,
  path: string,
  onProgress: (share: number) => void,
): Promise<void> {
  const headerBytes = format.binary?.headerBytes ?? 0;
  /** The blocks that are not yet passed, each with its place in the file and in the content. */
  const blocks: { fileStart: number; fileEnd: number; contentStart: number; contentEnd: number }[] = [];

  async function* body(): AsyncGenerator<Buffer> {
    let contentStart = 0;
    for await (const { data, start, end } of readBlocks(file)) {
      blocks.push({ fileStart: start, fileEnd: end, contentStart, contentEnd: contentStart + data.length });
      // A binary header is skipped even across blocks: with 70,000 header bytes and blocks of
      // 65,000, the first yields nothing and the second starts at 5,000.
      yield data.subarray(Math.max(headerBytes - contentStart, 0));
      contentStart += data.length;
    }
  }

  function virtualOffset(position: number): VirtualOffset {
    while (blocks.length > 1 && position >= (blocks[0]?.contentEnd ?? 0)) blocks.shift();
    const { fileStart = 0, fileEnd = 0, contentStart = 0, contentEnd = 0 } = blocks[0] ?? {};
    // The end of the last known block is given as the start of the next, which need not be read
    // yet.
    return position < contentEnd
      ? { blockPosition: fileStart, dataPosition: position - contentStart }
      : { blockPosition: fileEnd, dataPosition: 0 };
  }

  const builder = new IndexBuilder();
  let position = headerBytes;
  for await (const records of wholeRecords(format, body(), 2 * 1024 * 1024)) {
    for (const [start, end] of recordRanges(format, records)) {
      const span = format.locate(records, start, end);
      if (span) builder.add(span, virtualOffset(position + start), virtualOffset(position + end));
    }
    position += records.length;
    onProgress(virtualOffset(position).blockPosition / file.size);
  }

  // Checked before writing, as offsets into a file that changed meanwhile would point to wrong
  // places.
  await assertUnchanged(file);
  await writeFile(`${path}.part`, builder.bytes(), { flush: true });
  await rename(`${path}.part`, path);
}
