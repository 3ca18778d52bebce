// What the start of a VCF or BCF tells: its header, and which columns its first records need.
import { spanSql } from '../../tables/place-sql.ts';
import type { ReaderJob } from '../../reader/reader-job.ts';
import { readStart } from '../compression/read-content.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { TOO_MUCH } from '../imports/file-jobs.ts';
import { firstRecords, previewOf } from '../imports/first-rows.ts';
import { checkCount, checkDescription, type FoundRecords } from '../imports/found-records.ts';
import { withoutCellQuotes } from '../imports/quoted-cells.ts';
import { cleanText, toText } from '../imports/record-format.ts';
import type { ShownLines } from '../imports/record-jobs.ts';
import { bcfHeader } from './bcf-decoder.ts';
import { firstCalls } from './first-calls.ts';
import { filledCells, impliedDeclarations, widened } from './first-records.ts';
import { headerBuild, mitochondrionNames } from './header-build.ts';
import { pedigreeChild } from './pedigree.ts';
import { isLongText, vcfColumns, type VcfColumn } from './vcf-columns.ts';
import { parseHeader, recordsHeader, type ParsedHeader, type RecordsHeader } from './vcf-header.ts';
import { arranged, vcfColumnConfig } from './vcf-layout.ts';
import { vcfRecordFormat, type VcfRecipe } from './vcf-records.ts';

/**
 * What both header readers hand on. `binaryBytes` is the offset at which the records of a BCF
 * begin, and its absence is what makes `settleColumns` treat the file as text.
 */
interface HeaderRead {
  header: ParsedHeader;
  /** Only of a BCF. */
  binaryBytes?: number;
}

/** By which a file is known. */
export const START_BYTES = 0x10000;
/**
 * Limits what `showHeader` returns, not what is parsed.
 */
const MAX_HEADER_LINES = 10_000;
const MAX_HEADER_BYTES = 64 * 1024 * 1024;
const BCF_MAGIC = 'BCF\x02';
/**
 * Four bytes of magic, one more byte, then four bytes with the length of the text.
 */
const BCF_TEXT_START = 9;

/** Undefined for a file of another kind. `start` is about the first 64 kB of its content. */
export async function findVcf(file: SourceFile, start: Buffer): Promise<FoundRecords | undefined> {
  // Quotation marks around a cell would hide a leading "##fileformat" from the patterns below.
  const text = withoutCellQuotes(start.toString());
  if (!text.startsWith(BCF_MAGIC) && !isMeantAsVcf(file.path, text)) return undefined;
  return settleColumns(file, await readHeader(file, start));
}

export const showHeader: ReaderJob<SourceFile, ShownLines> = {
  name: 'show header',
  tooMuch: TOO_MUCH,
  async run(file) {
    const { lines } = (await readHeader(file, await readStart(file, START_BYTES))).header;
    // Of 12,000 lines the first 9,999 and the last come back, which makes 10,000.
    const truncated = lines.length > MAX_HEADER_LINES;
    // The last line names the columns and the samples.
    return { lines: truncated ? [...lines.slice(0, MAX_HEADER_LINES - 1), ...lines.slice(-1)] : lines, truncated };
  },
};

/** Without a header only the name tells, and records with numbers for ids must not pass for intervals. */
function isMeantAsVcf(path: string, start: string): boolean {
  if (/^\s*(##fileformat=VCF|#CHROM\tPOS\t)|\n#CHROM\tPOS\tID\tREF\t/.test(start)) return true;
  // A record whose id is a number starts like an interval, and only the reference bases after it
  // tell them apart: "1 100 200 A" with a tab behind it is a record, "1 100 200 gene" an interval.
  const holdsIntervals = /^[^#\s]+[ \t]\d+[ \t]\d+\s(?![ACGTN]+\t)/im.test(start);
  // A ".vcf" name without a header is still claimed here, so that `parseHeader` can say that the
  // "#CHROM" line is missing. A NUL byte rules out binary content.
  return /\.vcf(\.b?gz)?$/i.test(path) && !start.includes('\0') && !holdsIntervals;
}

/** Reads the first records by the header's word, and again once the columns have been made to fit them. */
async function settleColumns(file: SourceFile, { header: read, binaryBytes }: HeaderRead): Promise<FoundRecords> {
  const binary = binaryBytes === undefined ? undefined : bcfHeader(read, binaryBytes);
  const recipeOf = (header: RecordsHeader, columns: VcfColumn[]): VcfRecipe => ({
    kind: 'vcf',
    header,
    columns,
    binary,
  });
  const own = recordsHeader(read);
  checkCount('samples', own.samples.length);
  checkCount('columns', vcfColumns(own, false).length);
  checkDescription([own, binary]);
  // No columns are needed to cut out the first records. Each `attempt` below decodes these same
  // records with other columns.
  const first = await firstRecords(file, vcfRecordFormat(recipeOf(own, [])));
  function attempt(header: RecordsHeader, columns = vcfColumns(header, false)) {
    const recipe = recipeOf(header, columns);
    const preview = previewOf(file, vcfRecordFormat(recipe), first);
    return { recipe, preview, cells: filledCells(columns, preview.batch) };
  }

  const asDeclared = attempt(own);
  const implied = impliedDeclarations(asDeclared.preview.batch);
  // The implied ones go last because `declared` keeps the first of each id, so what the header
  // itself declares wins.
  const header = { ...own, declarations: [...own.declarations, ...implied] };
  const trial = implied.length > 0 ? attempt(header) : asDeclared;

  const ids = trial.cells.get('id') ?? [];
  // More than half must be rs numbers: 3 of 5 are enough, 2 of 4 are not, and without ids 0 > 0 is
  // false.
  const idsAreRsNumbers = ids.filter((id) => /(^|;)rs\d/i.test(id)).length > ids.length / 2;
  // The columns are built again because the role of `id` depends on the line above. They are
  // widened by the trial's batch, which knows the implied keys too.
  const fitting = vcfColumns(header, idsAreRsNumbers).map((column) => widened(column, trial.preview.batch));
  const { columns, leading } = arranged(fitting, trial.cells);
  const { recipe, preview, cells } = attempt(header, columns);
  const chromosomes = cells.get('chrom');
  // This takes `read`, since `recordsHeader` has left the contigs out of `own`.
  const details = headerBuild(read, chromosomes);
  const mayBeHg19 = details.genomeBuild === 'hg19' || details.genomeBuildAssumed;
  const names = mayBeHg19 && mitochondrionNames(read, chromosomes);
  const config = vcfColumnConfig(columns, leading, cells);
  return {
    format: binary ? 'bcf' : 'vcf',
    sampleNames: read.samples,
    calls: firstCalls(toText({ binary: vcfRecordFormat(recipe).binary }, first.records).toString()),
    config: {
      ...config,
      columns: config.columns.map((one) =>
        names && one.role === 'CHROMOSOME' ? { ...one, mitochondrionNames: names } : one,
      ),
      samples: { count: read.samples.length, child: pedigreeChild(read) },
    },
    details,
    recipe: { ...recipe, isHeaderWrong: preview.batch.rows === 0 },
    spanSql: spanSql(columns),
    longTexts: columns.filter(isLongText).map(({ name }) => name),
    preview,
  };
}

function readHeader(file: SourceFile, start: Buffer): Promise<HeaderRead> {
  return start.toString('latin1', 0, BCF_MAGIC.length) === BCF_MAGIC
    ? readBinaryHeader(file, start)
    : readTextHeader(file, start);
}

async function readTextHeader(file: SourceFile, start: Buffer): Promise<HeaderRead> {
  // Latin-1 gives one character for each byte, so a place in the string is also an offset in the
  // buffer. Blank lines do not end the header, nor does a quotation mark at the very end of the
  // buffer, as a "#" may follow it.
  for (let bytes = start, searched = 0; ;) {
    // The header ends before the first line that is not a comment.
    const place = bytes.toString('latin1', searched).search(/\n(?!"?(#|$))\S/);
    const end = place < 0 ? -1 : searched + place;
    const more = end < 0 && bytes.length < MAX_HEADER_BYTES ? await readStart(file, 4 * bytes.length) : bytes;
    // The length stays the same once the end is found, the file has no more to give or the limit
    // is reached. Otherwise each round reads four times as much, from 64 kB to 256 kB and so on.
    if (more.length === bytes.length) return { header: headerOf(end < 0 ? bytes : bytes.subarray(0, end)) };
    // Steps back two bytes, for a line break and a quotation mark that the search could not judge
    // without the next byte.
    searched = bytes.length - 2;
    bytes = more;
  }
}

async function readBinaryHeader(file: SourceFile, start: Buffer): Promise<HeaderRead> {
  // A text of 1000 bytes makes the length 1009. With fewer than nine bytes there is no length to
  // read, and Infinity lets the check below fail.
  const length = start.length < BCF_TEXT_START ? Infinity : BCF_TEXT_START + start.readUInt32LE(5);
  const bytes = await readStart(file, Math.min(length, MAX_HEADER_BYTES));
  if (bytes.length < length) throw new FileFault('The BCF file is cut short or damaged inside its header.');
  return { header: headerOf(bytes.subarray(BCF_TEXT_START, length)), binaryBytes: length };
}

function headerOf(bytes: Buffer): ParsedHeader {
  const lines = cleanText(bytes)
    .toString()
    .replaceAll('\0', '')
    .trimStart()
    .split('\n')
    .filter((line) => line.trim() !== '');
  // Drops what follows the "#CHROM" line. Without that line -1 + 1 gives an empty list, for which
  // `parseHeader` throws.
  return parseHeader(lines.slice(0, lines.findIndex((line) => /^#CHROM\t/i.test(line)) + 1));
}
