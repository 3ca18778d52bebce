import { stat } from 'node:fs/promises';
import type { CSI, TBI } from '@gmod/tabix';
import { LocalFile } from 'generic-filehandle2';
import { chromosomeKey } from '#shared/chromosome-key';
import { readBlocks } from './bgzf.ts';
import { readStart } from './read-content.ts';
import { inspectFile, type SourceFile } from './source-file.ts';

/** A stretch of a chromosome: 0-based, the end excluded. */
export interface Span {
  chromosome: string;
  start: number;
  end: number;
}

export function overlaps(a: Span, b: Span): boolean {
  return a.start < b.end && a.end > b.start && chromosomeKey(a.chromosome) === chromosomeKey(b.chromosome);
}

/** Of an index that can be read while others wait. A whole genome's has a tenth of each. */
const MOST_INDEX_BYTES = 32 * 1024 * 1024;
const MOST_CHROMOSOMES = 50_000;

/** A tabix or CSI index. It only finds the blocks: they are read here, where every block is checked. */
export class RegionIndex {
  readonly path: string;
  readonly #file: SourceFile;
  readonly #index: TBI | CSI;
  readonly #names: string[];

  private constructor(file: SourceFile, path: string, index: TBI | CSI, names: string[]) {
    this.path = path;
    this.#file = file;
    this.#index = index;
    this.#names = names;
  }

  /** The index beside the file, unless it is older than the file, was made for another or is far too large. For a reader. */
  static async beside(file: SourceFile, contigs?: string[]): Promise<RegionIndex | undefined> {
    for (const path of [`${file.path}.tbi`, `${file.path}.csi`]) {
      const modifiedMs = (await stat(path).catch(() => undefined))?.mtimeMs ?? -Infinity;
      // Whole seconds: copying and unpacking keep no more.
      const current = Math.floor(modifiedMs / 1000) >= Math.floor(file.modifiedMs / 1000);
      const index =
        current && (await isHandy(path).catch(() => false)) ? await RegionIndex.read(file, path, contigs) : undefined;
      if (index && (await index.#endsWithFile())) return index;
    }
    return undefined;
  }

  /** Undefined when it is missing or unreadable. A BCF's index has no names: `contigs` gives them by number. */
  static async read(file: SourceFile, path: string, contigs: string[] = []): Promise<RegionIndex | undefined> {
    if (file.compression !== 'bgzf') return undefined;
    // Loaded with the first such file, so that the window opens sooner.
    const { CSI, TBI } = await import('@gmod/tabix');
    const index = new (path.endsWith('.tbi') ? TBI : CSI)({ filehandle: new LocalFile(path) });
    const parsed = await index.parse().catch(() => undefined);
    if (!parsed) return undefined;
    const names = parsed.refIdToName.length > 0 ? parsed.refIdToName : contigs;
    for (const [id, name] of names.entries()) parsed.refNameToId[name] = id;
    return new RegionIndex(file, path, index, names);
  }

  /** Stretches of the content, each of whole records, that hold all records in the span and some around it. */
  async *stretches({ chromosome, start, end }: Span): AsyncGenerator<AsyncGenerator<Buffer>> {
    const { maxRefLength } = await this.#index.parse();
    for (const name of this.#names.filter((own) => chromosomeKey(own) === chromosomeKey(chromosome))) {
      if (start >= maxRefLength) return;
      // One base more on the left: the library misses the last base of a bin.
      for (const { minv, maxv } of await this.#index.blocksForRange(name, start - 1, Math.min(end, maxRefLength))) {
        yield this.#between(minv, maxv);
      }
    }
  }

  /** Copying gives any index a new date, and one of another file would leave records out without a word. */
  async #endsWithFile(): Promise<boolean> {
    const { indices } = await this.#index.parse();
    for (let id = this.#names.length - 1; id >= 0; id--) {
      const ends = Object.values(indices(id)?.binIndex ?? {}).flatMap((chunks) => chunks.map(({ maxv }) => maxv));
      const last = ends.toSorted((a, b) => a.compareTo(b)).at(-1);
      if (last && (await isContentEnd(this.#file, last).catch(() => false))) return true;
    }
    return false;
  }

  async *#between(from: VirtualOffset, to: VirtualOffset): AsyncGenerator<Buffer> {
    for await (const { data, start, end } of readBlocks(this.#file, from.blockPosition)) {
      const first = start === from.blockPosition ? from.dataPosition : 0;
      yield data.subarray(first, start === to.blockPosition ? to.dataPosition : data.length);
      if (end > to.blockPosition || (end === to.blockPosition && to.dataPosition === 0)) return;
    }
  }
}

async function isHandy(path: string): Promise<boolean> {
  const content = await readStart(await inspectFile(path), MOST_INDEX_BYTES + 1);
  const chromosomesAt = path.endsWith('.csi') ? 16 + content.readInt32LE(12) : 4;
  return content.length <= MOST_INDEX_BYTES && content.readInt32LE(chromosomesAt) <= MOST_CHROMOSOMES;
}

async function isContentEnd(file: SourceFile, { blockPosition, dataPosition }: VirtualOffset): Promise<boolean> {
  if (blockPosition === file.size) return true;
  for await (const { data, start } of readBlocks(file, blockPosition)) {
    if (data.length !== (start === blockPosition ? dataPosition : 0)) return false;
  }
  return true;
}

export interface VirtualOffset {
  /** Where the block starts in the file. */
  blockPosition: number;
  /** The place within the decompressed block. */
  dataPosition: number;
}
