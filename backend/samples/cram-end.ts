// Whether a CRAM is whole, and whether an index names all of its containers. Each but the first holds reads.
import { readStart } from '../files/compression/read-content.ts';
import { inspectFile, openUnchanged, readAt, type SourceFile } from '../files/compression/source-file.ts';

/** The first container, with the header text, follows the file's definition. */
const DEFINITION_BYTES = 26;
/** Fixed since version 2.1: an empty container, with "EOF" where others tell the place of their reads. */
const END_MARK = { text: 'EOF', at: 10, lengths: [30, 38] };
const MOST_HEADING_BYTES = 64 * 1024;

export interface CramEnd {
  /** Where the mark that closes the file begins; undefined for one that is cut short. */
  mark: number | undefined;
  /** Where the last container ends that the index names. */
  indexed: number;
}

export async function cramEnd(file: SourceFile, indexPath: string, mostIndexBytes: number): Promise<CramEnd> {
  const index = (await readStart(await inspectFile(indexPath), mostIndexBytes)).toString('latin1');
  const places = Array.from(index.matchAll(/^(?:-?\d+\t){3}(\d+)\t/gm), ([, place]) => Number(place));
  const last = places.reduce((a, b) => Math.max(a, b), DEFINITION_BYTES);

  await using handle = await openUnchanged(file);
  const marks = END_MARK.lengths.map((length) => Math.max(file.size - length, 0));
  const ends = await Promise.all(marks.map((at) => readAt(handle, at + END_MARK.at, END_MARK.text.length)));
  const [version = 0] = await readAt(handle, 4, 1);
  const heading = await readAt(handle, last, Math.min(MOST_HEADING_BYTES, Math.max(file.size - last, 0)));
  return {
    mark: marks.find((_, index) => ends[index]?.toString('latin1') === END_MARK.text),
    indexed: last + containerLength(heading, version),
  };
}

/** With its heading, which has numbers of varying length. Throws a RangeError where it is none. */
function containerLength(bytes: Buffer, version: number): number {
  let at = 4;
  /** As many bytes follow the first one as it has leading ones, at most `most`. */
  const next = (most: number): number => {
    const first = bytes.readUInt8(at);
    const further = Math.min(Math.clz32(~(first << 24)), most);
    let value = first & (0x7f >> further);
    for (let index = 1; index <= further; index++) value = value * 256 + bytes.readUInt8(at + index);
    at += 1 + further;
    return value;
  };
  // Chromosome, start, span and number of its reads, how many stand before them, their bases, and the number of blocks.
  for (const most of [4, 4, 4, 4, 8, 8, 4]) next(most);
  for (let slices = next(4); slices > 0; slices--) next(4);
  const checksumBytes = version >= 3 ? 4 : 0;
  return at + checksumBytes + bytes.readInt32LE(0);
}
