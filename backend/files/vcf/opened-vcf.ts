/*
 * Gathers what is known of a variant file once its records have been found: the source, header,
 * samples, calls, column setup and record file. The constructor takes these over from its
 * arguments and reads nothing itself. Judging the genome build is passed on to `buildByAlleles`,
 * which gets the table engine with each call.
 */
import type { GenomeBuild } from '#shared/local-import';
import type { ColumnConfig } from '#shared/table-database';
import type { TableEngine } from '../../tables/table-engine.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import type { FoundRecords } from '../imports/found-records.ts';
import type { RecordFile } from '../imports/record-file.ts';
import { buildByAlleles } from './build-by-alleles.ts';
import type { RecordsHeader } from './vcf-header.ts';
import type { VcfRecipe } from './vcf-records.ts';

/** A VCF or BCF. */
export class OpenedVcf implements OpenedFile {
  readonly kind = 'vcf';
  readonly format: string;
  readonly file: SourceFile;
  readonly header: RecordsHeader;
  readonly sampleNames: string[];
  readonly calls: OpenedFile['calls'];
  readonly config: ColumnConfig;
  /**
   * Unlike the other fields, this one can be replaced after construction.
   */
  details: OpenedFile['details'];
  readonly rows: RecordFile;

  constructor(file: SourceFile, found: FoundRecords, { header }: VcfRecipe, rows: RecordFile) {
    this.format = found.format;
    this.file = file;
    this.header = header;
    this.sampleNames = found.sampleNames;
    this.calls = found.calls;
    this.config = found.config;
    this.details = found.details;
    this.rows = rows;
  }

  /**
   * Here `rows` is a string for `buildByAlleles`, not the record file kept in `this.rows`.
   */
  judgeGenome(engine: TableEngine, rows: string, signal: AbortSignal): Promise<GenomeBuild | undefined> {
    return buildByAlleles(engine, rows, signal);
  }
}
