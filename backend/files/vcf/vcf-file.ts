import type { GenomeBuild } from '#shared/local-import';
import type { ColumnConfig } from '#shared/table-database';
import { spanSql } from '../../tables/place-sql.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import { readStart } from '../compression/read-content.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import { RecordFile } from '../imports/record-file.ts';
import { withoutCellQuotes } from '../imports/quoted-cells.ts';
import { cleanText } from '../imports/record-format.ts';
import { buildByAlleles } from './build-by-alleles.ts';
import { filledCells, impliedDeclarations, widened } from './first-records.ts';
import { headerBuild, mitochondrionNames } from './header-build.ts';
import { pedigreeChild } from './pedigree.ts';
import { isLongText, vcfColumns } from './vcf-columns.ts';
import { parseHeader, type ParsedHeader } from './vcf-header.ts';
import { arranged, vcfColumnConfig } from './vcf-layout.ts';
import type { VcfRecipe } from './vcf-records.ts';

type HeaderRead = Omit<VcfRecipe, 'columns'>;

const MAX_HEADER_BYTES = 64 * 1024 * 1024;
const BCF_MAGIC = 'BCF\x02';
const BCF_TEXT_START = 9;

/** A VCF or BCF whose header has been read. */
export class VcfFile implements OpenedFile {
  readonly kind = 'vcf';
  readonly format: string;
  readonly file: SourceFile;
  readonly header: ParsedHeader;
  readonly sampleNames: string[];
  readonly config: ColumnConfig;
  details: OpenedFile['details'];
  readonly rows: RecordFile;

  constructor(
    file: SourceFile,
    { header, binaryHeaderBytes }: HeaderRead,
    config: ColumnConfig,
    rows: RecordFile,
    chromosomes: readonly string[] = [],
  ) {
    this.format = binaryHeaderBytes ? 'bcf' : 'vcf';
    this.file = file;
    this.header = header;
    this.sampleNames = header.samples;
    this.details = headerBuild(header, chromosomes);
    const mayBeHg19 = this.details.genomeBuild === 'hg19' || this.details.genomeBuildAssumed;
    const names = mayBeHg19 && mitochondrionNames(header, chromosomes);
    this.config = {
      ...config,
      columns: config.columns.map((one) =>
        names && one.role === 'CHROMOSOME' ? { ...one, mitochondrionNames: names } : one,
      ),
      samples: { count: header.samples.length, child: pedigreeChild(header) },
    };
    this.rows = rows;
  }

  judgeGenome(engine: TableEngine, rows: string, signal: AbortSignal): Promise<GenomeBuild | undefined> {
    return buildByAlleles(engine, rows, signal);
  }
}

export async function openVcf(file: SourceFile, start: Buffer): Promise<VcfFile | undefined> {
  const text = withoutCellQuotes(start.toString());
  if (text.startsWith(BCF_MAGIC)) return settleColumns(file, await readBinaryHeader(file, start));
  return isMeantAsVcf(file.path, text) ? settleColumns(file, await readTextHeader(file, start)) : undefined;
}

/** Without a header only the name tells, and records with numbers for ids must not pass for intervals. */
function isMeantAsVcf(path: string, start: string): boolean {
  if (/^\s*(##fileformat=VCF|#CHROM\tPOS\t)|\n#CHROM\tPOS\tID\tREF\t/.test(start)) return true;
  const holdsIntervals = /^[^#\s]+[ \t]\d+[ \t]\d+\s(?![ACGTN]+\t)/im.test(start);
  return /\.vcf(\.b?gz)?$/i.test(path) && !start.includes('\0') && !holdsIntervals;
}

/** Reads the first records by the header's word, and again once the columns have been made to fit them. */
async function settleColumns(file: SourceFile, read: HeaderRead): Promise<VcfFile> {
  async function attempt(header: ParsedHeader, columns = vcfColumns(header, false)) {
    const longTexts = columns.filter(isLongText).map(({ name }) => name);
    const rows = new RecordFile(file, { ...read, header, columns }, spanSql(columns), longTexts);
    const { batch } = await rows.preview();
    return { rows, batch, cells: filledCells(columns, batch) };
  }

  const asDeclared = await attempt(read.header);
  const implied = impliedDeclarations(asDeclared.batch);
  const header = { ...read.header, declarations: [...read.header.declarations, ...implied] };
  const trial = implied.length > 0 ? await attempt(header) : asDeclared;

  const ids = trial.cells.get('id') ?? [];
  const idsAreRsNumbers = ids.filter((id) => /(^|;)rs\d/i.test(id)).length > ids.length / 2;
  const fitting = vcfColumns(header, idsAreRsNumbers).map((column) => widened(column, trial.batch));
  const { columns, leading } = arranged(fitting, trial.cells);
  const { rows, cells } = await attempt(header, columns);
  return new VcfFile(file, read, vcfColumnConfig(columns, leading, cells), rows, cells.get('chrom'));
}

async function readTextHeader(file: SourceFile, start: Buffer): Promise<HeaderRead> {
  for (let bytes = start, searched = 0; ;) {
    // The header ends before the first line that is not a comment.
    const place = bytes.toString('latin1', searched).search(/\n(?!"?(#|$))\S/);
    const end = place < 0 ? -1 : searched + place;
    const more = end < 0 && bytes.length < MAX_HEADER_BYTES ? await readStart(file, 4 * bytes.length) : bytes;
    if (more.length === bytes.length)
      return { kind: 'vcf', header: headerOf(end < 0 ? bytes : bytes.subarray(0, end)) };
    searched = bytes.length - 2;
    bytes = more;
  }
}

async function readBinaryHeader(file: SourceFile, start: Buffer): Promise<HeaderRead> {
  const length = start.length < BCF_TEXT_START ? Infinity : BCF_TEXT_START + start.readUInt32LE(5);
  const bytes = await readStart(file, Math.min(length, MAX_HEADER_BYTES));
  if (bytes.length < length) throw new FileFault('The BCF file is cut short or damaged inside its header.');
  return { kind: 'vcf', header: headerOf(bytes.subarray(BCF_TEXT_START, length)), binaryHeaderBytes: length };
}

function headerOf(bytes: Buffer): ParsedHeader {
  const lines = cleanText(bytes)
    .toString()
    .replaceAll('\0', '')
    .trimStart()
    .split('\n')
    .filter((line) => line.trim() !== '');
  return parseHeader(lines.slice(0, lines.findIndex((line) => /^#CHROM\t/i.test(line)) + 1));
}
