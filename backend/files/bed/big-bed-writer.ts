// A small BigBed writer: one level in each tree and no zoom levels, which is all that a reader needs.
import { deflateSync } from 'node:zlib';

/** One line: chromosome, start (0-based), end (excluded) and further columns. */
export type BedLine = [chromosome: string, start: number, end: number, ...rest: (string | number)[]];

/**
 * The pieces of `header` add up to this: 4 + 4 + 24 + 4 + 16 + 4 + 8. Every offset counts from it,
 * so a new header field has to change both.
 */
const HEADER_BYTES = 64;
const LINES_PER_BLOCK = 64;

/** Little-endian unsigned numbers of one width. */
function numbers(bytes: 1 | 2 | 4 | 8, ...values: number[]): Buffer {
  const buffer = Buffer.alloc(bytes * values.length);
  // `writeUIntLE` takes six bytes at most. For a width of 8 the upper two stay zero from `alloc`,
  // so values must stay below 2 ** 48.
  values.forEach((value, index) => buffer.writeUIntLE(value, index * bytes, Math.min(bytes, 6)));
  return buffer;
}

const zeroEnded = (text: string) => Buffer.from(`${text}\0`);
/**
 * The item count has two bytes and there is no second level, so a tree holds at most 65,535 items;
 * more make `writeUIntLE` throw.
 */
const leafNode = (items: Buffer[]) => Buffer.concat([numbers(1, 1, 0), numbers(2, items.length), ...items]);

/** The lines must be sorted by start within a chromosome. */
export function bigBedBytes(lines: readonly BedLine[], lengthOf: (chromosome: string) => number, autoSql = ''): Buffer {
  const byChromosome = Map.groupBy(lines, ([chromosome]) => chromosome);
  // A chromosome's id is its place in this order. `chromosomeTree` numbers the same array, so
  // blocks and names agree.
  const names = [...byChromosome.keys()].sort();
  const blocks = names.flatMap((name, id) => blocksOf(id, byChromosome.get(name) ?? []));

  const parts: Buffer[] = [];
  let size = HEADER_BYTES;
  // Returns where the first of the parts will lie in the file. The order of the calls is the order
  // in the file.
  const append = (...more: Buffer[]): number => {
    const offset = size;
    parts.push(...more);
    for (const part of more) size += part.length;
    return offset;
  };

  const autoSqlOffset = autoSql ? append(zeroEnded(autoSql)) : 0;
  const summaryOffset = append(Buffer.alloc(40));
  const chromosomesOffset = append(chromosomeTree(names, lengthOf));
  const dataOffset = append(numbers(8, lines.length));
  // Each pass also appends its packed block, so this has to run after the line count is written
  // and before the index.
  const entries = blocks.map(({ id, start, end, content }) => {
    const packed = deflateSync(content);
    return Buffer.concat([numbers(4, id, start, id, end), numbers(8, append(packed), packed.length)]);
  });
  // The arguments are evaluated before `append` runs, so `size` below is still the end of the
  // data, not of the index.
  const indexOffset = append(
    numbers(4, 0x2468ace0, Math.max(blocks.length, 1)),
    numbers(8, blocks.length),
    numbers(4, 0, blocks[0]?.start ?? 0, blocks.at(-1)?.id ?? 0, blocks.at(-1)?.end ?? 0),
    numbers(8, size),
    numbers(4, LINES_PER_BLOCK, 0),
    leafNode(entries),
  );

  const magic = numbers(4, 0x8789f2eb);
  const fieldCount = lines[0]?.length ?? 3;
  const header = [
    magic,
    numbers(2, 4, 0),
    numbers(8, chromosomesOffset, dataOffset, indexOffset),
    numbers(2, fieldCount, Math.min(fieldCount, 12)),
    numbers(8, autoSqlOffset, summaryOffset),
    numbers(4, Math.max(1, ...blocks.map(({ content }) => content.length))),
    numbers(8, 0),
  ];
  return Buffer.concat([...header, ...parts, magic]);
}

/**
 * Cuts one chromosome's lines into blocks: 130 lines give 64, 64 and 2. The end is a maximum over
 * all lines, since sorting by start leaves the ends in any order.
 */
function blocksOf(id: number, lines: BedLine[]) {
  return [...Map.groupBy(lines, (_, index) => Math.floor(index / LINES_PER_BLOCK)).values()].map((held) => ({
    id,
    start: Math.min(...held.map(([, start]) => start)),
    end: Math.max(...held.map(([, , end]) => end)),
    content: Buffer.concat(
      held.flatMap(([, start, end, ...rest]) => [numbers(4, id, start, end), zeroEnded(rest.join('\t'))]),
    ),
  }));
}

/**
 * Keys have one width, that of the longest name: with "chr1" and "chr10" it is 5, and "chr1" gets
 * one zero byte. Lengths are counted in characters, so names must be ASCII.
 */
function chromosomeTree(names: string[], lengthOf: (chromosome: string) => number): Buffer {
  const keyBytes = Math.max(1, ...names.map((name) => name.length));
  const items = names.map((name, id) =>
    Buffer.concat([Buffer.from(name.padEnd(keyBytes, '\0')), numbers(4, id, lengthOf(name))]),
  );
  return Buffer.concat([
    numbers(4, 0x78ca8c91, names.length, keyBytes, 8),
    numbers(8, names.length, 0),
    leafNode(items),
  ]);
}
