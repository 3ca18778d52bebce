// Through an index that does not belong to its file, places with reads look like places without any.
import { statSync } from 'node:fs';
import type { MissingReads } from '#shared/backend-access';
import { lacksEndBlock, readBlocks } from '../files/compression/bgzf.ts';
import { readStart } from '../files/compression/read-content.ts';
import type { VirtualOffset } from '../files/compression/region-index.ts';
import { FileFault, inspectFile, type SourceFile } from '../files/compression/source-file.ts';
import { TOO_MUCH, type RunFileJob } from '../files/imports/file-jobs.ts';
import type { ReaderJob } from '../reader/reader-job.ts';
import { cramEnd } from './cram-end.ts';

/** Tools write both "x.bam.bai" and "x.bai". */
const ENDINGS = { BAM: ['.bai', '.csi'], CRAM: ['.crai'] };

/** Ten times that of a whole genome. Any file may be called an index. */
const MOST_INDEX_BYTES = 128 * 1024 * 1024;

export interface AlignmentIndex {
  path: string;
  /** Why places may seem to have no reads. */
  missingReads?: MissingReads;
}

/** Why reads may be missing where this index is asked for them. */
export const findMissingReads: ReaderJob<{ path: string; indexPath: string }, MissingReads | undefined> = {
  name: 'find missing reads',
  tooMuch: TOO_MUCH,
  async run({ path, indexPath }) {
    const file = await inspectFile(path);
    if ((await readStart(file, 4)).toString('latin1', 0, 4) === 'CRAM') return missingInCram(file, indexPath);
    if (await lacksEndBlock(file)) return 'cut';
    return (await belongsTo(file, indexPath).catch(unlessDamaged)) ? undefined : 'index';
  },
};

/** The index beside the file: of several the first one that belongs to it. */
export async function findAlignmentIndex(
  path: string,
  fileType: 'BAM' | 'CRAM',
  run: RunFileJob,
): Promise<AlignmentIndex | undefined> {
  const places = ENDINGS[fileType].flatMap((ending) => [path + ending, path.replace(/\.(bam|cram)$/i, '') + ending]);
  let first: AlignmentIndex | undefined;
  for (const place of places) {
    if (!statSync(place, { throwIfNoEntry: false })?.size) continue;
    const missingReads = await run(findMissingReads, { path, indexPath: place });
    if (!missingReads) return { path: place };
    first ??= { path: place, missingReads };
  }
  return first;
}

async function missingInCram(file: SourceFile, indexPath: string): Promise<MissingReads | undefined> {
  const end = await cramEnd(file, indexPath, MOST_INDEX_BYTES).catch(unlessDamaged);
  if (!end) return 'index';
  if (end.mark === undefined) return 'cut';
  return end.indexed === end.mark ? undefined : 'index';
}

/** By where its last read ends. Dates tell nothing: copying changes them. */
async function belongsTo(file: SourceFile, indexPath: string): Promise<boolean> {
  const end = lastOffset(await readStart(await inspectFile(indexPath), MOST_INDEX_BYTES));
  return end ? endsPlacedReads(file, end) : hasNoPlacedRead(file);
}

/** Damaged, or it leads into the middle of a block. */
function unlessDamaged(error: unknown): undefined {
  if (!(error instanceof FileFault || error instanceof RangeError)) throw error;
}

/** Where the last read of any chromosome ends, by a BAI or a CSI index. Undefined when no read has a place. */
function lastOffset(index: Buffer): VirtualOffset | undefined {
  const isCsi = index.toString('latin1', 0, 4) === 'CSI\x01';
  if (!isCsi && index.toString('latin1', 0, 4) !== 'BAI\x01') throw new RangeError('Neither a BAI nor a CSI index.');
  const depth = isCsi ? index.readInt32LE(8) : 5;
  /** Not a stretch of the file, but a summary of the chromosome. */
  const summaryBin = (8 ** (depth + 1) - 1) / 7 + 1;

  let last: VirtualOffset | undefined;
  let at = isCsi ? 16 + index.readInt32LE(12) : 4;
  const next = () => index.readUInt32LE((at += 4) - 4);
  for (let chromosomes = next(); chromosomes > 0; chromosomes--) {
    for (let bins = next(); bins > 0; bins--) {
      const bin = next();
      if (isCsi) at += 8;
      for (let chunks = next(); chunks > 0; chunks--, at += 16) {
        const end = { blockPosition: index.readUIntLE(at + 10, 6), dataPosition: index.readUInt16LE(at + 8) };
        if (bin !== summaryBin && (!last || isAfter(end, last))) last = end;
      }
    }
    const intervals = isCsi ? 0 : next();
    at += 8 * intervals;
  }
  return last;
}

function isAfter(a: VirtualOffset, b: VirtualOffset): boolean {
  return a.blockPosition > b.blockPosition || (a.blockPosition === b.blockPosition && a.dataPosition > b.dataPosition);
}

/** Nothing follows there, or only reads that are on no chromosome. */
async function endsPlacedReads(file: SourceFile, { blockPosition, dataPosition }: VirtualOffset): Promise<boolean> {
  // So an old samtools wrote it.
  if (blockPosition === file.size) return true;
  let rest: Buffer = Buffer.alloc(0);
  for await (const { data, start } of readBlocks(file, blockPosition)) {
    if (start === blockPosition && data.length < dataPosition) return false;
    rest = Buffer.concat([rest, start === blockPosition ? data.subarray(dataPosition) : data]);
    if (rest.length >= 8) return rest.readInt32LE(4) === -1;
  }
  return rest.length === 0;
}

/** They stand before all others. */
async function hasNoPlacedRead(file: SourceFile): Promise<boolean> {
  let content: Buffer = Buffer.alloc(0);
  async function numberAt(at: number): Promise<number> {
    if (content.length < at + 4) content = await readStart(file, 2 * at + 8);
    return content.length < at + 4 ? -1 : content.readInt32LE(at);
  }
  let at = 8 + (await numberAt(4));
  let chromosomes = await numberAt(at);
  // The name's length, the name, and the chromosome's length.
  for (at += 4; chromosomes > 0; chromosomes--) at += 8 + (await numberAt(at));
  return (await numberAt(at + 4)) === -1;
}
