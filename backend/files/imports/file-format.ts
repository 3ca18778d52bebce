// What the life of an import needs to know about a kind of file.
import type { ImportKind } from '#shared/api/imports';
import type { GenomeBuild, LocalImportStatus } from '#shared/local-import';
import type { ColumnConfig } from '#shared/table-database';
import type { RowBatches } from '../../tables/load-rows.ts';
import type { RowBatch } from '../../tables/row-writer.ts';
import type { QueryEngine } from '../../tables/query-engine.ts';
import type { TableDefinition } from '../../tables/table.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import type { Span } from '../compression/region-index.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { FirstCalls } from '../vcf/first-calls.ts';
import type { RunFileJob } from './file-jobs.ts';

/**
 * Looks at the file, `start` being the first bytes of its decompressed content. Undefined for a file of another format; a
 * `FileFault` for one of this format that cannot be read. It must keep nothing open, and leaves to a reader what takes long.
 */
export type FileFormat = (file: SourceFile, start: Buffer, run: RunFileJob) => Promise<OpenedFile | undefined>;

export interface OpenedFile {
  kind: ImportKind;
  /** As the status names it: "vcf", "bcf", "bigbed" ... */
  format: string;
  file: SourceFile;
  /** Part of the file's identity. */
  sampleNames: string[];
  /** Of its first rows. They tell it from another patient's under the same path and names. */
  calls?: FirstCalls;
  config: ColumnConfig;
  /** Goes into every status. */
  details?: Pick<
    LocalImportStatus,
    | 'genomeBuild'
    | 'genomeBuildAssumed'
    | 'genomeBuildSource'
    | 'otherGenome'
    | 'profile'
    | 'schemaSource'
    | 'contentUrl'
  >;
  /** By the alleles in all rows of the file, for one whose header names no genome. */
  judgeGenome?(engine: TableEngine, rows: string, signal: AbortSignal): Promise<GenomeBuild | undefined>;
  /** Where the rows come from, or how to query a file in place. */
  rows: RowSource | RowsInPlace;
}

export type RowsInPlace = Pick<TableDefinition, 'relation' | 'guard'> & { engine: QueryEngine };

export interface RowSource {
  /** The first rows. */
  preview(): Promise<Preview>;
  /** The columns of texts that hardly anybody asks for, and that are too long to be stored with the others. */
  readonly longTexts?: readonly string[];
  /** Every row, in file order, with the long texts beside it. */
  all(signal: AbortSignal): AsyncIterable<RowBatch>;
  /** The file's own index, or the one that was built at `builtPath`. */
  findIndex(builtPath: string): Promise<RegionReader | undefined>;
  /** Absent for a file that always has an index. */
  buildIndex?(builtPath: string, onProgress: (share: number) => void, signal: AbortSignal): Promise<void>;
  /** SQL over the columns: a row's `Span`, for taking a region from the cache. */
  readonly spanSql: { start: string; end: string };
}

export interface Preview {
  batch: RowBatch;
  estimatedRows: number;
  /** Of the whole file, uncompressed. Infinity for a file that is cached only on request. */
  estimatedBytes: number;
}

export interface RegionReader {
  rows(span: Span): RowBatches;
}
