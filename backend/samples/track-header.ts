/*
 * Recognises BAM, CRAM and BigWig files by their first bytes, and reads sample names and genome
 * from the SAM text that the first two carry. `readTrackHeader` picks the kind and cuts out or
 * unpacks the text, and `samFacts` parses it. A BigWig has no such text, so a separate job works
 * out its genome from its chromosomes.
 */
import { constants, inflateRawSync } from 'node:zlib';
import type { ServedGenome } from '#shared/backend-access';
import type { LocalImportStatus } from '#shared/local-import';
import { readBigWigChromosomes } from '../files/bed/checked-big-bed.ts';
import { readStart } from '../files/compression/read-content.ts';
import type { SourceFile } from '../files/compression/source-file.ts';
import { FoundInFiles, TOO_MUCH } from '../files/imports/file-jobs.ts';
import type { ReaderJob } from '../reader/reader-job.ts';
import { genomeByLengths } from '#shared/genome-by-lengths';

const MAX_HEADER_BYTES = 4 * 1024 * 1024;
/**
 * Matched against text decoded as latin1, where each byte stays one character. UTF-8 would not
 * keep bytes such as 0xfc.
 */
const BIG_WIG_MAGIC = '\x26\xfc\x8f\x88';
/**
 * The fourth byte holds the gzip flags. Zero means no optional fields, so the header is exactly
 * ten bytes long and the packed data follows at once.
 */
const GZIP_MAGIC = Buffer.of(0x1f, 0x8b, 0x08, 0x00);
const GZIP_HEADER_BYTES = 10;

/** A CRAM's header text follows its 26-byte definition and two short headings. */
const CRAM_TEXT_START = { from: 26, to: 100 };

export interface TrackHeader {
  fileType: 'BAM' | 'CRAM' | 'BIGWIG';
  sampleNames: string[];
  genome?: ServedGenome;
}

/**
 * Another genome wins over an assumed build, and that over a known one. The empty default lets
 * callers pass on an undefined result when no genome matched.
 */
export function servedGenome({
  genomeBuild,
  genomeBuildAssumed,
  otherGenome,
}: Pick<LocalImportStatus, 'genomeBuild' | 'genomeBuildAssumed' | 'otherGenome'> = {}): ServedGenome | undefined {
  if (otherGenome) return 'other';
  return genomeBuildAssumed ? 'assumed' : genomeBuild;
}

/** Of a track. Undefined for a file of any other kind. */
export const findTrackHeader: ReaderJob<SourceFile, TrackHeader | undefined> = {
  name: 'find track header',
  tooMuch: TOO_MUCH,
  run: readTrackHeader,
};

export const trackHeaders = new FoundInFiles(findTrackHeader);

export async function readTrackHeader(file: SourceFile): Promise<TrackHeader | undefined> {
  const start = await readStart(file, 8);
  const magic = start.toString('latin1', 0, 4);
  if (magic === BIG_WIG_MAGIC) return { fileType: 'BIGWIG', sampleNames: [] };

  if (magic === 'BAM\x01' && start.length >= 8) {
    // The text's length is stored at byte 4 and the text starts at byte 8, so a length of 1000
    // ends it at 1008. A longer text than the limit is cut, and its last lines are missed.
    const textEnd = Math.min(8 + start.readUInt32LE(4), MAX_HEADER_BYTES);
    return { fileType: 'BAM', ...samFacts((await readStart(file, textEnd)).subarray(8, textEnd)) };
  }
  // A BED line may begin with these letters too, but no version number follows them there.
  if (magic === 'CRAM' && (start[4] ?? 0) < 9) {
    return { fileType: 'CRAM', ...samFacts(cramHeader(await readStart(file, MAX_HEADER_BYTES))) };
  }
  return undefined;
}

export const findBigWigGenome: ReaderJob<SourceFile, ServedGenome | undefined> = {
  name: 'find BigWig genome',
  tooMuch: TOO_MUCH,
  run: async (file) => servedGenome(genomeByLengths(await readBigWigChromosomes(file))),
};

export const bigWigGenomes = new FoundInFiles(findBigWigGenome);

function cramHeader(bytes: Buffer): Buffer {
  const packedAt = bytes.subarray(0, CRAM_TEXT_START.to).indexOf(GZIP_MAGIC, CRAM_TEXT_START.from);
  if (packedAt < 0) return bytes;
  try {
    // The input may be cut off at the header limit or run on into other blocks. With a sync flush,
    // zlib returns what it could unpack instead of failing at an early end. Output above 64 MiB
    // throws, and the raw bytes are used instead.
    const options = { finishFlush: constants.Z_SYNC_FLUSH, maxOutputLength: 16 * MAX_HEADER_BYTES };
    // Read as gzip, the blocks that follow would count as damage.
    return inflateRawSync(bytes.subarray(packedAt + GZIP_HEADER_BYTES), options);
  } catch {
    return bytes;
  }
}

function samFacts(header: Buffer): Omit<TrackHeader, 'fileType'> {
  const lines = header
    .toString()
    .split(/[\n\0]/)
    .map((line) => line.split('\t'));
  const valuesOf = (kind: string, tag: string) =>
    lines
      .filter(([first = '']) => first.endsWith(kind))
      .map((fields) => fields.find((field) => field.startsWith(`${tag}:`))?.slice(tag.length + 1) ?? '');
  const lengths = valuesOf('@SQ', 'LN');
  return {
    sampleNames: [...new Set(valuesOf('@RG', 'SM').filter(Boolean))],
    genome: servedGenome(
      genomeByLengths(valuesOf('@SQ', 'SN').map((name, index) => ({ name, length: Number(lengths[index]) }))),
    ),
  };
}
