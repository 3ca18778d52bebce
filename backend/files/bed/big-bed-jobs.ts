// What a reader does with a BigBed. The library follows an index wherever it leads, and unpacks blocks of any size.
import type { BigBed } from '@gmod/bbi';
import { bedValue, bigBedFields } from '#shared/bed-fields';
import { chromosomeKey } from '#shared/chromosome-key';
import { genomeByLengths } from '#shared/genome-by-lengths';
import type { Contig } from '#shared/genome-build';
import type { BedFieldDescriptor } from '#shared/local-import';
import type { ReaderJob } from '../../reader/reader-job.ts';
import { RowWriter, type RowBatch } from '../../tables/row-writer.ts';
import type { Span } from '../compression/region-index.ts';
import type { SourceFile } from '../compression/source-file.ts';
import { FoundInFiles, TOO_MUCH } from '../imports/file-jobs.ts';
import { checkDescription } from '../imports/found-records.ts';
import { damaged, openCheckedBigBed } from './checked-big-bed.ts';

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

export interface FoundBigBed extends Pick<BigBedContent, 'fields' | 'count'> {
  genome: ReturnType<typeof genomeByLengths>;
}

export const findBigBed: ReaderJob<SourceFile, FoundBigBed> = {
  name: 'find BigBed',
  tooMuch: TOO_MUCH,
  async run(file) {
    const { chromosomes, fields, count } = await openContent(file);
    return { fields, count, genome: genomeByLengths(chromosomes) };
  },
};

export const foundBigBeds = new FoundInFiles(findBigBed);

export interface BigBedRows {
  batch: RowBatch;
  /** The window after them. */
  next?: number;
}

/** The rows from a window on: about as many as a window holds, or `most`. */
export const readBigBedRows: ReaderJob<{ file: SourceFile; window: number; most?: number }, BigBedRows> = {
  name: 'read BigBed rows',
  tooMuch: TOO_MUCH,
  async run({ file, window, most = Infinity }) {
    const content = await openContent(file);
    const rows = new RowWriter();
    let next = window;
    for (const span of windowsOf(content).drop(window)) {
      next++;
      // A window owns the intervals that start in it.
      const own = (await readIntervals(content, span)).filter(({ start }) => start >= span.start);
      writeRows(rows, content, span, own.slice(0, most - rows.rows));
      if (rows.rows >= Math.min(most, WINDOW_ROWS)) return { batch: rows.batch(), next };
    }
    return { batch: rows.batch() };
  },
};

export const readBigBedRegion: ReaderJob<{ file: SourceFile; span: Span }, RowBatch> = {
  name: 'read BigBed region',
  tooMuch: TOO_MUCH,
  async run({ file, span }) {
    const content = await openContent(file);
    const rows = new RowWriter();
    for (const { name: chromosome } of content.chromosomes) {
      if (chromosomeKey(chromosome) !== chromosomeKey(span.chromosome)) continue;
      const own = { ...span, chromosome };
      writeRows(rows, content, own, await readIntervals(content, own));
    }
    return rows.batch();
  },
};

async function openContent(file: SourceFile): Promise<BigBedContent> {
  const { reader, header, count } = await openCheckedBigBed(file);
  const fields = bigBedFields(header.autoSql, header.fieldCount);
  checkDescription(fields);
  return { reader, chromosomes: Object.values(header.refsByNumber), fields, count };
}

function* windowsOf({ chromosomes, count }: BigBedContent): Generator<Span> {
  const bases = chromosomes.reduce((sum, { length }) => sum + length, 0);
  const step = Math.max(Math.ceil((bases * WINDOW_ROWS) / Math.max(count, 1)), 1);
  for (const { name: chromosome, length } of chromosomes) {
    for (let start = 0; start < length; start += step) {
      yield { chromosome, start, end: start + step < length ? start + step : Infinity };
    }
  }
}

/** The library also gives the intervals that end where the span starts, and gives its blocks in any order. */
async function readIntervals({ reader }: BigBedContent, { chromosome, start, end }: Span): Promise<Interval[]> {
  const intervals: Interval[] = await reader.getFeatures(chromosome, start, end).catch(damaged);
  return intervals.filter((one) => one.end > start || one.start === start).sort((a, b) => a.start - b.start);
}

function writeRows(rows: RowWriter, { fields }: BigBedContent, { chromosome }: Span, intervals: Interval[]): void {
  for (const { start, end, rest } of intervals) {
    const cells = [chromosome, String(start), String(end), ...(rest ? rest.split('\t') : [])];
    rows.addRow(fields.map(({ type }, index) => bedValue(cells[index], type)));
  }
}
