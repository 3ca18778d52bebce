/*
 * Serves the rows of one record file in three ways: a stored preview, the whole file through the
 * parallel reader, and the rows of a span through a region index. `findIndex` must have found an
 * index before a span can be read. Rows and lines of a span share one generator, which reads the
 * stretches that the index names, cuts them into whole records and keeps those that overlap.
 */
import type { RowBatch } from '../../tables/row-writer.ts';
import { overlaps, RegionIndex, type Span } from '../compression/region-index.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { Preview, RegionReader, RowSource } from './file-format.ts';
import type { RunFileJob } from './file-jobs.ts';
import { findRegionIndex } from './find-region-index.ts';
import type { FoundRecords } from './found-records.ts';
import { readInParallel } from './read-in-parallel.ts';
import { LEFT_OUT, PIECE_BYTES, type RecordFormat } from './record-format.ts';
import { convertApart, showLines, type ShownLines } from './record-jobs.ts';
import { recordFormatOf } from './record-recipe.ts';
import { RecordWorker, type WorkerSetup } from './record-worker.ts';
import { recordRanges, wholeRecords } from './whole-records.ts';

/** The rows of a file of records, plain or compressed. A format brings only its recipe. */
export class RecordFile implements RowSource {
  readonly spanSql: RowSource['spanSql'];
  readonly longTexts: RowSource['longTexts'];
  readonly #setup: WorkerSetup;
  readonly #format: RecordFormat;
  readonly #preview: Preview;
  readonly #run: RunFileJob;
  /**
   * Set by `findIndex` alone. While it is undefined, reading a span throws.
   */
  #index: RegionIndex | undefined;

  constructor(file: SourceFile, { recipe, spanSql, longTexts = [], preview }: FoundRecords, run: RunFileJob) {
    this.spanSql = spanSql;
    this.longTexts = longTexts;
    this.#setup = { file, recipe };
    this.#format = recordFormatOf(recipe);
    this.#preview = preview;
    this.#run = run;
  }

  preview(): Promise<Preview> {
    return Promise.resolve(this.#preview);
  }

  all(signal: AbortSignal): AsyncGenerator<RowBatch> {
    const { file, recipe } = this.#setup;
    // A changed copy, so that this full read asks for the long texts apart while region reads go
    // on with the recipe as it was given.
    const setup = { file, recipe: { ...recipe, keepsTextsApart: true } };
    return readInParallel(setup, this.#format, this.#preview.estimatedBytes, this.#run, signal);
  }

  async findIndex(builtPath: string): Promise<RegionReader | undefined> {
    const { file } = this.#setup;
    if (file.compression !== 'bgzf') return undefined;
    this.#index = await RegionIndex.read(file, builtPath);
    // An index at `builtPath` wins. The search for another one runs as a job, and its result is
    // read with the contig names of a binary format.
    if (!this.#index) {
      const contigs = this.#format.binary?.contigs;
      const path = await this.#run(findRegionIndex, { file, contigs });
      this.#index = path === undefined ? undefined : await RegionIndex.read(file, path, contigs);
    }
    return this.#index && { rows: (span) => this.#rowsIn(span) };
  }

  async buildIndex(path: string, onProgress: (share: number) => void, signal: AbortSignal): Promise<void> {
    if (this.#setup.file.compression !== 'bgzf') {
      throw new FileFault('Only a file compressed with bgzip (BGZF) can be indexed. Load the full file instead.');
    }
    const worker = new RecordWorker(this.#setup, signal);
    // The worker serves this one task and is stopped after a failure too.
    await worker.index(path, onProgress).finally(() => worker.stop());
  }

  /** The file's own data lines, from its start or in a span. */
  async lines(limit: number, span?: Span): Promise<ShownLines> {
    if (!span) return this.#run(showLines, { ...this.#setup, limit });
    const lines: string[] = [];
    for await (const records of this.#recordsIn(span)) {
      // Each call gets what is left of the limit: of 100, after 60 lines, 40. Once nothing is
      // left, the next data line still sets `truncated`, so that a limit met exactly is not
      // mistaken for a cut.
      const shown = await this.#run(showLines, { ...this.#setup, limit: limit - lines.length, records });
      for (const line of shown.lines) lines.push(line);
      if (shown.truncated) return { lines, truncated: true };
    }
    return { lines, truncated: false };
  }

  async *#rowsIn(span: Span): AsyncGenerator<RowBatch> {
    for await (const records of this.#recordsIn(span)) {
      const task = { kind: 'records', records } as const;
      const { batch, fault } = await this.#run(convertApart, { ...this.#setup, task });
      // Gives no line number, because the count within a stretch says nothing about the line in
      // the file. The rows before the fault are dropped with it.
      if (fault) throw new FileFault(`A line in this region ${fault}.`);
      // Only the whole file's warnings are shown, and they name it.
      if (batch.counts.has(LEFT_OUT)) {
        throw new FileFault(
          'A line in this region lacks columns. Load the full file: that leaves out this line alone, and names it.',
        );
      }
      yield batch;
    }
  }

  async *#recordsIn(span: Span): AsyncGenerator<Buffer> {
    const format = this.#format;
    if (!this.#index) throw new FileFault('This file has no index, so it cannot be read by region.');
    for await (const stretch of this.#index.stretches(span)) {
      for await (const records of wholeRecords(format, stretch, PIECE_BYTES)) {
        // A stretch can hold records beside the span, so each is located and compared. Comments
        // have no location and fall out here.
        const inside = [...recordRanges(format, records)].filter(([start, end]) => {
          const own = format.locate(records, start, end);
          return own && overlaps(own, span);
        });
        // Joins the kept records into one buffer. When none overlaps it is empty, and converting
        // it reads no lines.
        yield Buffer.concat(inside.map(([start, end]) => records.subarray(start, end)));
      }
    }
  }
}
