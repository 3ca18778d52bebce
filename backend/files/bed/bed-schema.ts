// Which columns an interval file has. Nothing in such a file declares them, so its first lines are asked.
import { STANDARD_BED_COLUMNS } from '#shared/bed-fields';
import { isDecimal } from '#shared/decimal';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { BedFieldDescriptor, GenomeBuild } from '#shared/local-import';
import { FileFault } from '../compression/source-file.ts';
import { withoutCellQuotes } from '../imports/quoted-cells.ts';
import { BUILD_NAMES } from '../vcf/header-build.ts';

export type BedField = Pick<BedFieldDescriptor, 'name' | 'type' | 'description'> & {
  /** Of a column that the file calls otherwise. */
  standardName?: string;
};

export interface BedSchema {
  /** "BED6", "BED4+2", "narrowPeak" and so on. */
  profile: string;
  source: 'track line' | 'file name' | 'header line' | 'inferred';
  fields: BedField[];
  /** A line that names the columns without a "#" in front. */
  bareHeader?: string;
  /** As the track line names it. */
  genomeBuild?: GenomeBuild;
  otherGenome?: string;
}

const fieldsOf = (type: BedField['type'], ...names: string[]) => names.map((name) => ({ name, type }));
const standard = (count: number) => STANDARD_BED_COLUMNS.slice(0, count);
const PEAK_FIELDS = [...standard(6), ...fieldsOf('FLOAT', 'signalValue', 'pValue', 'qValue')];

const PROFILES: Record<string, readonly BedField[]> = {
  narrowPeak: [...PEAK_FIELDS, ...fieldsOf('INTEGER', 'peak')],
  broadPeak: PEAK_FIELDS,
  bedGraph: [...standard(3), ...fieldsOf('FLOAT', 'value')],
  BEDPE: [
    ...standard(3),
    ...fieldsOf('STRING', 'chrom2'),
    ...fieldsOf('INTEGER', 'chromStart2', 'chromEnd2'),
    ...fieldsOf('STRING', 'name'),
    ...fieldsOf('FLOAT', 'score'),
    ...fieldsOf('STRING', 'strand', 'strand2'),
  ],
};

const NOT_DATA = /^(#|(track|browser)(\s|$)|\s*$)/;
/** Of the first three columns. */
const COLUMN_NAMES = [/^(chr|chrom|chromosome|contig|seqnames?)\w*$/i, /start/i, /end|stop/i];
const PAIR_COLUMNS = 6;

/** Statistics programs write 100000 as "1e+05" or "100000.0". */
const isWholeNumber = (cell: string) => isDecimal(cell) && Number.isSafeInteger(Number(cell));

/** Statistics programs have their own words for a missing number. */
export function isMissing(cell: string, type: BedField['type']): boolean {
  return cell === '' || cell === '.' || (type !== 'STRING' && /^(NA|NaN)$/i.test(cell));
}

export function isDataLine(line: string, { bareHeader }: Pick<BedSchema, 'bareHeader'>): boolean {
  return !NOT_DATA.test(line) && line !== bareHeader;
}

/** A leading tab stays: without it, the start of a line that lacks its chromosome would pass for one. */
export function trimLine(line: string): string {
  return line.replace(/^[ \ufeff]+/, '').trimEnd();
}

/** Blanks separate only where a line has no tab: names may hold them. */
export function splitLine(line: string): string[] {
  return line.includes('\t') ? line.split('\t').map((cell) => cell.trim()) : line.split(/ +/).map(withoutCellQuotes);
}

export function fitsType(cell: string, type: BedField['type']): boolean {
  return type === 'STRING' || isMissing(cell, type) || (type === 'INTEGER' ? isWholeNumber(cell) : isDecimal(cell));
}

export const NOT_AN_INTERVAL = 'does not begin with a chromosome, a start and an end that is not before it';

export function isInterval([chromosome, start = '', end = '']: string[]): boolean {
  return Boolean(chromosome) && isWholeNumber(start) && isWholeNumber(end) && Number(start) <= Number(end);
}

/** Undefined when the lines are not those of an interval file, and its name does not say so either. */
export function bedSchemaOf(lines: string[], fileName: string): BedSchema | undefined {
  const header = headerLine(lines);
  const bareHeader = header?.startsWith('#') ? undefined : header;
  const dataRows = lines.filter((line) => isDataLine(line, { bareHeader })).map(splitLine);
  const ending = /\.(bed|bedpe|bedgraph|narrowpeak|broadpeak)(\.\w+)?$/i.exec(fileName)?.[1];
  if (!ending && !isInterval(dataRows[0] ?? [])) return undefined;
  if (dataRows[0] && !isInterval(dataRows[0])) {
    throw new FileFault(`Line ${lines.findIndex((line) => isDataLine(line, { bareHeader })) + 1} ${NOT_AN_INTERVAL}.`);
  }

  const rows = dataRows.filter(isInterval);
  const track = lines.find((line) => line.startsWith('track')) ?? '';
  const genome = /\bdb="?([\w.]+)/.exec(track)?.[1];
  const genomeBuild = GENOME_BUILDS.find((build) => genome && BUILD_NAMES[build].test(genome));

  const width = rows.reduce((widest, row) => Math.max(widest, row.length), 3);
  const cellsAt = (index: number) => rows.map((row) => row[index] ?? '');
  const byTrack = profileNamed(/\btype="?(\w+)/.exec(track)?.[1]);
  const profile = byTrack ?? profileNamed(ending);
  const names = header ? splitLine(header.replace(/^#\s*/, '')) : [];

  const expected = (profile ? PROFILES[profile] : undefined) ?? STANDARD_BED_COLUMNS;
  const known = leadingFits(expected.slice(0, width), cellsAt, names, profile === 'BEDPE' ? PAIR_COLUMNS : 3);
  const further = Array.from({ length: width - known.length }, (_, offset): BedField => {
    const index = known.length + offset;
    const cells = cellsAt(index).filter((cell) => !isMissing(cell, 'FLOAT'));
    const numeric = cells.length > 0 && cells.every((cell) => fitsType(cell, 'FLOAT'));
    return { name: names[index] || `column_${index + 1}`, type: numeric ? 'FLOAT' : 'STRING' };
  });

  return {
    profile: profile ?? `BED${known.length}${further.length > 0 ? `+${further.length}` : ''}`,
    source: byTrack ? 'track line' : profile ? 'file name' : header ? 'header line' : 'inferred',
    fields: [...known, ...further],
    bareHeader,
    genomeBuild,
    otherGenome: genome && !genomeBuild ? `the reference is ${genome}` : undefined,
  };
}

function headerLine(lines: string[]): string | undefined {
  const first = lines.find((line) => !NOT_DATA.test(line)) ?? '';
  const [, start = '', end = ''] = splitLine(first);
  // "1,000" and "NA" are faulty coordinates: taken for names, their line would be lost without a word.
  const namesColumns = [start, end].every((cell) => !/^[+-]?\d/.test(cell) && !isMissing(cell, 'INTEGER'));
  return namesColumns ? first : lines.find(hasColumnNames);
}

function hasColumnNames(line: string): boolean {
  const words = line.replace(/^#?\s*/, '').split(/\s+/, COLUMN_NAMES.length);
  return COLUMN_NAMES.every((name, index) => name.test(words[index] ?? ''));
}

function profileNamed(word: string | undefined): string | undefined {
  return Object.keys(PROFILES).find((name) => name.toLowerCase() === word?.toLowerCase());
}

/**
 * Many files put their own data after the third or fourth column: from the first misfit on, a standard name would lie.
 * The first `fixed` columns are what the format says, whatever they are called.
 */
function leadingFits(
  expected: BedField[],
  cellsAt: (index: number) => string[],
  names: string[],
  fixed: number,
): BedField[] {
  const known = expected.slice(0, 3);
  for (const field of expected.slice(3)) {
    const cells = cellsAt(known.length);
    const named = names[known.length];
    const ownName = named && named.toLowerCase() !== field.name.toLowerCase() ? named : undefined;
    if (ownName && known.length >= fixed) break;
    if (field.name.startsWith('strand') && !cells.every((cell) => /^[+.-]?$/.test(cell))) break;
    // Scores are whole numbers by the standard, and fractions in practice.
    const type = field.name === 'score' && cells.some((cell) => /\d[.e]|\.\d/i.test(cell)) ? 'FLOAT' : field.type;
    if (!cells.every((cell) => fitsType(cell, type))) break;
    known.push({ ...field, type, ...(ownName && { name: ownName, standardName: field.name }) });
  }
  return known;
}
