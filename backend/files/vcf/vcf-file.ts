import type { ColumnConfig } from '#shared/table-database';
import { quoteName } from '../../tables/sql.ts';
import { readStart } from '../compression/read-content.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import { RecordFile } from '../imports/record-file.ts';
import { cleanText } from '../imports/record-format.ts';
import { pedigreeChild } from './pedigree.ts';
import { vcfColumnConfig, vcfColumns } from './vcf-columns.ts';
import { detectBuild, parseHeader, type ParsedHeader } from './vcf-header.ts';
import { ID } from './vcf-line.ts';
import type { VcfRecipe } from './vcf-records.ts';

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
  readonly details: OpenedFile['details'];
  readonly rows: RecordFile;

  constructor(file: SourceFile, { header, binaryHeaderBytes }: VcfRecipe, rows: RecordFile, idsAreRsNumbers: boolean) {
    const build = detectBuild(header);
    this.format = binaryHeaderBytes ? 'bcf' : 'vcf';
    this.file = file;
    this.header = header;
    this.sampleNames = header.samples;
    this.config = {
      ...vcfColumnConfig(vcfColumns(header, idsAreRsNumbers)),
      samples: { count: header.samples.length, child: pedigreeChild(header) },
    };
    this.details = { genomeBuild: build ?? 'hg38', genomeBuildAssumed: !build };
    this.rows = rows;
  }
}

export async function openVcf(file: SourceFile, start: Buffer): Promise<VcfFile | undefined> {
  const opening = start.toString('utf8', 0, 64);
  const binary = opening.startsWith(BCF_MAGIC);
  if (!binary && !/^\s*(##fileformat=VCF|#CHROM\tPOS\t)/.test(opening) && !start.includes('\n#CHROM\tPOS\tID\tREF\t')) {
    return undefined;
  }
  const recipe = binary ? await readBinaryHeader(file, start) : await readTextHeader(file, start);
  const rows = new RecordFile(file, recipe, spanSql(recipe.header));
  return new VcfFile(file, recipe, rows, await hasRsNumbers(rows));
}

async function readTextHeader(file: SourceFile, start: Buffer): Promise<VcfRecipe> {
  for (let bytes = start; ;) {
    // The header ends before the first line that is not a comment.
    const end = bytes.toString('latin1').search(/\n[^#\s]/);
    const more = end < 0 && bytes.length < MAX_HEADER_BYTES ? await readStart(file, 4 * bytes.length) : bytes;
    if (more.length === bytes.length)
      return { kind: 'vcf', header: headerOf(end < 0 ? bytes : bytes.subarray(0, end)) };
    bytes = more;
  }
}

async function readBinaryHeader(file: SourceFile, start: Buffer): Promise<VcfRecipe> {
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

/** Judged by the first records. */
async function hasRsNumbers(rows: RecordFile): Promise<boolean> {
  const { batch } = await rows.preview();
  const lines = new TextDecoder().decode(batch.text).split('\n');
  const ids = lines.map((line) => line.split('\t', ID + 1)[ID]).filter((id) => id);
  return ids.filter((id) => /^rs\d/.test(id ?? '')).length > ids.length / 2;
}

function spanSql(header: ParsedHeader): { start: string; end: string } {
  const column = vcfColumns(header, false).find(({ role }) => role === 'END');
  const declaredEnd = column ? `try_cast(${quoteName(column.name)} AS BIGINT)` : 'NULL';
  const start = 'greatest(pos - 1, 0)';
  return { start, end: `if(${declaredEnd} > ${start}, ${declaredEnd}, ${start} + length(ref))` };
}
