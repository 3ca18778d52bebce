/*
 * Builds a region index while a sorted file is read. Each record goes through `add` in file order,
 * which files its stretch under the smallest bin that holds it; `bytes` then turns the collected
 * bins into a compressed index, ended by an end block. Chromosomes are numbered by their first
 * appearance, because the names and the bins are both written in the map's insertion order.
 */
import { compressBlocks, END_BLOCK } from './bgzf.ts';
import type { Span, VirtualOffset } from './region-index.ts';
import { FileFault } from './source-file.ts';

/** Bins of 16 kb in seven levels reach 4 Gb. */
const MIN_SHIFT = 14;
const DEPTH = 6;

type Chunk = [from: VirtualOffset, to: VirtualOffset];

/** Collects where the records of a sorted file lie, and writes that as a CSI index. */
export class IndexBuilder {
  readonly #chromosomes = new Map<string, Map<number, Chunk[]>>();
  #previous: Span | undefined;

  add(span: Span, from: VirtualOffset, to: VirtualOffset): void {
    const { chromosome, start } = span;
    const bins = this.#chromosomes.get(chromosome) ?? new Map<number, Chunk[]>();
    // Within a chromosome the start may repeat but not fall. A chromosome that differs from the
    // previous one must have no bins yet, so one that comes back later is refused.
    const inOrder = chromosome === this.#previous?.chromosome ? start >= this.#previous.start : bins.size === 0;
    if (!inOrder) {
      const place = `${chromosome}:${start + 1}`;
      throw new FileFault(
        `The file is not sorted by position (at ${place}), so it cannot be indexed. Load the full file instead.`,
      );
    }
    if (bins.size === 0) this.#chromosomes.set(chromosome, bins);
    this.#previous = span;

    const bin = binOf(span);
    const chunks = bins.get(bin) ?? [];
    if (chunks.length === 0) bins.set(bin, chunks);
    const last = chunks.at(-1);
    // A record that starts in the block where the last chunk ended extends that chunk, which keeps
    // the index small.
    if (last?.[1].blockPosition === from.blockPosition) last[1] = to;
    else chunks.push([from, to]);
  }

  bytes(): Buffer {
    const names = Buffer.from([...this.#chromosomes.keys()].map((name) => `${name}\0`).join(''));
    // A tabix header for "chromosome, start, end, 0-based"; only its names are read back.
    const tabixHeader = [0x10000, 1, 2, 3, '#'.charCodeAt(0), 0, names.length];
    const head = [MIN_SHIFT, DEPTH, 4 * tabixHeader.length + names.length, ...tabixHeader];

    const body = [this.#chromosomes.size];
    for (const bins of this.#chromosomes.values()) {
      body.push(bins.size);
      for (const [bin, chunks] of bins) {
        body.push(bin, 0, 0, chunks.length);
        for (const { blockPosition, dataPosition } of chunks.flat()) {
          // A virtual offset is 64 bits, written as low and high word. Block 70000 with place 5
          // gives 4464 * 65536 + 5 and 1.
          body.push((blockPosition % 0x10000) * 0x10000 + dataPosition, Math.floor(blockPosition / 0x10000));
        }
      }
    }
    const words = (values: number[]) => Buffer.from(Uint32Array.from(values).buffer);
    const content = Buffer.concat([Buffer.from('CSI\x01'), words(head), names, words(body)]);
    return Buffer.concat([compressBlocks(content), END_BLOCK]);
  }
}

/** The smallest bin that holds the whole span. */
function binOf({ start, end }: Span): number {
  const first = Math.max(start, 0);
  // An empty span counts as one base, so that it still gets a bin.
  const last = Math.max(end - 1, first);
  for (let level = DEPTH; level > 0; level--) {
    const size = 2 ** (MIN_SHIFT + 3 * (DEPTH - level));
    const place = Math.floor(first / size);
    // The first term counts the bins of all coarser levels. Bases 20000 to 20500 share place 1 at
    // level 6, which gives 37449 + 1; 16000 to 17000 cross a border there and get 4681 at level 5.
    if (place === Math.floor(last / size)) return (8 ** level - 1) / 7 + place;
  }
  return 0;
}
