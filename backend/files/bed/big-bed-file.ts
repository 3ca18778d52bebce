/*
 * Recognises a BigBed by its first bytes, takes its fields and genome from a reader job, and
 * describes it as an opened file. Rows are fetched later through further jobs: a region, a
 * preview, or the whole file portion by portion. What the preview and the full read deliver is
 * held against the interval count that the file declares.
 */
import { getBigBedContent } from '#shared/api/imports';
import { addressOf } from '#shared/api/outgoing';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { OpenedFile, RowSource } from '../imports/file-format.ts';
import type { RunFileJob } from '../imports/file-jobs.ts';
import { fileIdOf } from '../imports/file-identity.ts';
import { bedColumnConfig, bedSpanSql } from './bed-columns.ts';
import { foundBigBeds, readBigBedRegion, readBigBedRows, type BigBedRows, type FoundBigBed } from './big-bed-jobs.ts';
import { damaged } from './checked-big-bed.ts';

const MAGIC = '\xeb\xf2\x89\x87';
const PREVIEW_ROWS = 1000;

export async function openBigBed(file: SourceFile, start: Buffer, run: RunFileJob): Promise<OpenedFile | undefined> {
  // Latin1 maps each byte to one character, so the signature can be compared as a string.
  if (start.toString('latin1', 0, 4) !== MAGIC) return undefined;
  if (file.compression !== 'plain') throw new FileFault('A BigBed file is read in place: unpack it first.');
  const found = await foundBigBeds.find(file, run);
  const { fields, genome } = found;
  const config = bedColumnConfig(fields);

  return {
    kind: 'bed',
    format: 'bigbed',
    file,
    sampleNames: [],
    config,
    details: {
      profile: `BigBed${fields.length}`,
      schemaSource: fields[0]?.description === undefined ? 'inferred' : 'autoSql',
      genomeBuild: genome?.genomeBuild ?? 'hg38',
      genomeBuildAssumed: !genome?.genomeBuild,
      otherGenome: genome?.otherGenome,
      contentUrl: addressOf(getBigBedContent, { params: { id: fileIdOf(file.path) } }),
    },
    rows: rowSource(file, found, bedSpanSql(config), run),
  };
}

function rowSource(
  file: SourceFile,
  { count }: FoundBigBed,
  spanSql: RowSource['spanSql'],
  run: RunFileJob,
): RowSource {
  return {
    spanSql,
    // The file carries its own index, so there is nothing to build: a region is one job and comes
    // as one batch.
    findIndex: async () => ({
      async *rows(span) {
        yield await run(readBigBedRegion, { file, span });
      },
    }),

    async preview() {
      const { batch } = await run(readBigBedRows, { file, window: 0, most: PREVIEW_ROWS });
      // No rows at all is right for a file that declares none, and otherwise a sign of damage.
      if (batch.rows === 0 && count > 0) damaged();
      return { batch, estimatedRows: count, estimatedBytes: Infinity };
    },

    async *all(signal) {
      let read = 0;
      let window: number | undefined = 0;
      // Compared with undefined because the first window is 0, which a plain truth test would take
      // for the end.
      while (window !== undefined) {
        signal.throwIfAborted();
        const portion: BigBedRows = await run(readBigBedRows, { file, window });
        read += portion.batch.rows;
        yield portion.batch;
        window = portion.next;
      }
      // The total is known after the last portion, so batches have already been handed on by then.
      // The caller may count them as complete once the generator ends without an error.
      if (read !== count) damaged();
    },
  };
}
