import type { BigBed } from '@gmod/bbi';
import { chromosomeKey } from '#shared/chromosome-key';
import { getBigBedContent } from '#shared/api/imports';
import { addressOf } from '#shared/api/outgoing';
import { bedValue, bigBedFields } from '#shared/bed-fields';
import type { Contig } from '#shared/genome-build';
import type { BedFieldDescriptor } from '#shared/local-import';
import { RowWriter, type RowBatch } from '../../tables/row-writer.ts';
import type { Span } from '../compression/region-index.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { genomeByLengths } from '#shared/genome-by-lengths';
import type { OpenedFile, RowSource } from '../imports/file-format.ts';
import { fileIdOf } from '../imports/file-identity.ts';
import { bedColumnConfig, bedSpanSql } from './bed-columns.ts';
import { damaged, openCheckedBigBed } from './checked-big-bed.ts';

const MAGIC = '\xeb\xf2\x89\x87';
const PREVIEW_ROWS = 1000;

/** The whole file is read in windows that hold about this many intervals, so that it is never in memory at once. */
const WINDOW_ROWS = 20_000;

interface Interval {
  start: number;
  end: number;
  rest?: string;
}

interface BigBedContent {
  reader: BigBed;
  chromosomes: Contig[];
  fields: BedFieldDescriptor[];
  /** As the file declares it. */
  count: number;
}

export async function openBigBed(file: SourceFile, start: Buffer): Promise<OpenedFile | undefined> {
  if (start.toString('latin1', 0, 4) !== MAGIC) return undefined;
  if (file.compression !== 'plain') throw new FileFault('A BigBed file is read in place: unpack it first.');
  const { reader, header, count } = await openCheckedBigBed(file);
  const chromosomes: Contig[] = Object.values(header.refsByNumber);
  const fields = bigBedFields(header.autoSql, header.fieldCount);
  const config = bedColumnConfig(fields);
  const { genomeBuild, otherGenome } = genomeByLengths(chromosomes) ?? {};

  return {
    kind: 'bed',
    format: 'bigbed',
    file,
    sampleNames: [],
    config,
    details: {
      profile: `BigBed${fields.length}`,
      schemaSource: fields[0]?.description === undefined ? 'inferred' : 'autoSql',
      genomeBuild: genomeBuild ?? 'hg38',
      genomeBuildAssumed: !genomeBuild,
      otherGenome,
      contentUrl: addressOf(getBigBedContent, { params: { id: fileIdOf(file.path) } }),
    },
    rows: rowSource({ reader, chromosomes, fields, count }, bedSpanSql(config)),
  };
}

function rowSource(content: BigBedContent, spanSql: RowSource['spanSql']): RowSource {
  const write = (rows: RowWriter, chromosome: string, intervals: Interval[]): RowBatch => {
    for (const { start, end, rest } of intervals) {
      const cells = [chromosome, String(start), String(end), ...(rest ? rest.split('\t') : [])];
      rows.addRow(content.fields.map(({ type }, index) => bedValue(cells[index], type)));
    }
    return rows.batch();
  };

  async function* rowsIn(span: Span): AsyncGenerator<RowBatch> {
    for (const { name } of content.chromosomes) {
      if (chromosomeKey(name) !== chromosomeKey(span.chromosome)) continue;
      yield write(new RowWriter(), name, await readIntervals(content, { ...span, chromosome: name }));
    }
  }

  return {
    spanSql,
    findIndex: async () => ({ rows: rowsIn }),

    async preview() {
      const rows = new RowWriter();
      for await (const { chromosome, intervals } of readWindows(content)) {
        write(rows, chromosome, intervals.slice(0, PREVIEW_ROWS - rows.rows));
        if (rows.rows === PREVIEW_ROWS) break;
      }
      if (rows.rows === 0 && content.count > 0) damaged();
      return { batch: rows.batch(), estimatedRows: content.count, estimatedBytes: Infinity };
    },

    async *all(signal) {
      let read = 0;
      for await (const { chromosome, intervals } of readWindows(content)) {
        signal.throwIfAborted();
        read += intervals.length;
        yield write(new RowWriter(), chromosome, intervals);
      }
      if (read !== content.count) damaged();
    },
  };
}

/** A window owns the intervals that start in it. */
async function* readWindows(content: BigBedContent) {
  const bases = content.chromosomes.reduce((sum, { length }) => sum + length, 0);
  const step = Math.max(Math.ceil((bases * WINDOW_ROWS) / Math.max(content.count, 1)), 1);
  for (const { name: chromosome, length } of content.chromosomes) {
    for (let start = 0; start < length; start += step) {
      const end = start + step < length ? start + step : Infinity;
      const overlapping = await readIntervals(content, { chromosome, start, end });
      yield { chromosome, intervals: overlapping.filter((interval) => interval.start >= start) };
    }
  }
}

/** The library also gives the intervals that end where the span starts, and gives its blocks in any order. */
async function readIntervals({ reader }: BigBedContent, { chromosome, start, end }: Span): Promise<Interval[]> {
  const intervals: Interval[] = await reader.getFeatures(chromosome, start, end).catch(damaged);
  return intervals.filter((one) => one.end > start || one.start === start).sort((a, b) => a.start - b.start);
}
