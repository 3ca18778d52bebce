import { addWarning, type RowBatch } from '../../tables/row-writer.ts';
import { lacksEndBlock, MISSING_END } from '../compression/bgzf.ts';
import { overlaps, RegionIndex, type Span } from '../compression/region-index.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { Preview, RegionReader, RowSource } from './file-format.ts';
import { readInParallel } from './read-in-parallel.ts';
import { isComment } from './quoted-cells.ts';
import { convertRecords, LEFT_OUT, lineFault, toText, type RecordFormat } from './record-format.ts';
import { recordFormatOf, type RecordRecipe } from './record-recipe.ts';
import { RecordWorker } from './record-worker.ts';
import { recordRanges, recordsFromStart, wholeRecords } from './whole-records.ts';

const PREVIEW_RECORDS = 1000;
const FIRST_PAGE_RECORDS = 100;

/** The size is estimated from this much of the content. More is read only for a first page of very long records. */
const SAMPLE_BYTES = 2 * 1024 * 1024;
const MAX_SAMPLE_BYTES = 16 * SAMPLE_BYTES;

/** The rows of a file of records, plain or compressed. A format brings only its recipe. */
export class RecordFile implements RowSource {
  readonly spanSql: RowSource['spanSql'];
  readonly longTexts: RowSource['longTexts'];
  readonly #file: SourceFile;
  readonly #recipe: RecordRecipe;
  readonly #format: RecordFormat;
  #preview: Promise<Preview> | undefined;
  #index: RegionIndex | undefined;

  constructor(
    file: SourceFile,
    recipe: RecordRecipe,
    spanSql: RowSource['spanSql'],
    longTexts: RowSource['longTexts'] = [],
  ) {
    this.spanSql = spanSql;
    this.longTexts = longTexts;
    this.#file = file;
    this.#recipe = recipe;
    this.#format = recordFormatOf(recipe);
  }

  preview(): Promise<Preview> {
    return (this.#preview ??= this.#readPreview());
  }

  async *all(signal: AbortSignal): AsyncGenerator<RowBatch> {
    const { estimatedBytes } = await this.preview();
    const recipe = { ...this.#recipe, keepsTextsApart: true };
    yield* readInParallel({ file: this.#file, recipe }, recordFormatOf(recipe), estimatedBytes, signal);
  }

  async findIndex(builtPath: string): Promise<RegionReader | undefined> {
    this.#index =
      (await RegionIndex.read(this.#file, builtPath)) ??
      (await RegionIndex.beside(this.#file, this.#format.binary?.contigs));
    return this.#index && { rows: (span) => this.#rowsIn(span) };
  }

  async buildIndex(path: string, onProgress: (share: number) => void, signal: AbortSignal): Promise<void> {
    if (this.#file.compression !== 'bgzf') {
      throw new FileFault('Only a file compressed with bgzip (BGZF) can be indexed. Load the full file instead.');
    }
    const worker = new RecordWorker({ file: this.#file, recipe: this.#recipe }, signal);
    await worker.index(path, onProgress).finally(() => worker.stop());
  }

  /** The file's own data lines, from its start or in a span. */
  async lines(limit: number, span?: Span): Promise<{ lines: string[]; truncated: boolean }> {
    const lines: string[] = [];
    for await (const portion of span ? this.#recordsIn(span) : recordsFromStart(this.#file, this.#format)) {
      for (const line of toText(this.#format, portion.records).toString().split('\n')) {
        if (line === '' || line.startsWith('#')) continue;
        if (lines.length === limit) return { lines, truncated: true };
        lines.push(line);
      }
    }
    return { lines, truncated: false };
  }

  /** Damage does not keep the rows before it from being shown: it becomes a warning. */
  async #readPreview(): Promise<Preview> {
    const [file, format] = [this.#file, this.#format];
    const taken: Buffer[] = [];
    const warnings = (await lacksEndBlock(file)) ? [MISSING_END] : [];
    const sample = { records: 0, bytes: 0, expansion: 1, wholeFile: true };
    let previewBytes = 0;
    try {
      for await (const { records, fileBytes, contentBytes } of recordsFromStart(file, format)) {
        sample.wholeFile = sample.bytes < (sample.records < FIRST_PAGE_RECORDS ? MAX_SAMPLE_BYTES : SAMPLE_BYTES);
        if (!sample.wholeFile) break;
        sample.expansion = contentBytes / fileBytes;
        for (const [start, end] of recordRanges(format, records)) {
          const comment = !format.binary && isComment(records, start);
          if (sample.records < PREVIEW_RECORDS) {
            taken.push(records.subarray(start, end));
            if (!comment) previewBytes += end - start;
          }
          if (comment) continue;
          sample.records++;
          sample.bytes += end - start;
        }
      }
    } catch (error) {
      if (!(error instanceof FileFault)) throw error;
      warnings.push(error.message);
      sample.wholeFile = false;
    }

    const { batch, lines, fault } = convertRecords(format, Buffer.concat(taken), file);
    if (fault) warnings.push(lineFault(format, lines, fault).message);
    for (const warning of warnings) addWarning(batch.warnings, warning);
    const estimatedBytes = Math.ceil(file.size * sample.expansion);
    const recordBytes = sample.wholeFile ? sample.bytes : estimatedBytes;
    const estimatedRows = previewBytes > 0 ? Math.round((batch.rows * recordBytes) / previewBytes) : 0;
    return { batch, estimatedRows, estimatedBytes };
  }

  async *#rowsIn(span: Span): AsyncGenerator<RowBatch> {
    for await (const { records } of this.#recordsIn(span)) {
      const { batch, fault } = convertRecords(this.#format, records, this.#file);
      if (fault) throw new FileFault(`A line in this region ${fault}.`);
      // Only the whole file's warnings are shown, and they name it.
      if (batch.counts.has(LEFT_OUT)) {
        throw new FileFault(
          'A line in this region is not whole. Load the full file to see the others, and which it is.',
        );
      }
      yield batch;
    }
  }

  async *#recordsIn(span: Span): AsyncGenerator<{ records: Buffer }> {
    const format = this.#format;
    if (!this.#index) throw new FileFault('This file has no index, so it cannot be read by region.');
    for await (const stretch of this.#index.stretches(span)) {
      for await (const records of wholeRecords(format, stretch)) {
        const inside = [...recordRanges(format, records)].filter(([start, end]) => {
          const own = format.locate(records, start, end);
          return own && overlaps(own, span);
        });
        yield { records: Buffer.concat(inside.map(([start, end]) => records.subarray(start, end))) };
      }
    }
  }
}
