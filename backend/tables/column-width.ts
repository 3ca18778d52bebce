import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry, ColumnWidth } from '#shared/table-database';
import { valueKind } from './columns.ts';

/** All in widths of a digit. */
const CELL_PADDING = 2.5;
/** Of a chromosome and a position, which are written in a narrower font. */
const NARROW_DIGIT = 0.9;
const NARROW_PADDING = 2;
/** For a genotype's symbol, or the count of further genes and terms. */
const MARK = 3;
const LONGEST_HEADING = 32;
/** Of a person's name, over their genotypes and figures. */
const LONGEST_PERSON = 9;
const LONGEST_TEXT = 26;

/** The first rows lie at the start of one chromosome, and later ones need more: the least and the most room. */
const ROOM: Partial<Record<ColumnSemantic, [number, number]>> = {
  CHROMOSOME: [5, LONGEST_TEXT],
  POSITION: [11, 15],
  END: [11, 15],
  SV_LENGTH: [11, 15],
  REFERENCE_ALLELE: [4, 4],
  ALTERNATE_ALLELE: [4, 6],
  GENE_SYMBOL: [8, 10],
  CONSEQUENCE: [16, 18],
  FUNCTIONAL_CLASS: [9, 9],
  HGVS_C: [0, 20],
  HGVS_P: [0, 22],
};

/** Room for the heading, for every number among the values and for most of the texts. */
export function fittingWidth(column: ColumnConfigEntry, values: readonly string[]): ColumnWidth {
  const isNumber = valueKind(column) === 'number';
  const lengths = values.map((value) => (isNumber ? numberLength(Number(value), column) : textLength(value)));
  const typical = lengths.toSorted((a, b) => a - b)[Math.ceil(lengths.length * (isNumber ? 1 : 0.9)) - 1] ?? 0;
  const numberRoom = column.type === 'INTEGER' ? 7 : 10;
  const [least, most] = (column.role && ROOM[column.role]) ?? (isNumber ? [numberRoom, 24] : [3, LONGEST_TEXT]);
  const hasMark = column.template === 'GENOTYPE' || column.role === 'GENE_SYMBOL' || column.role === 'CONSEQUENCE';
  const content = Math.max(Math.min(typical, most), least) + (hasMark ? MARK : 0);
  // Everybody knows them without their headings, and what decides stands further to the right.
  if (column.role === 'CHROMOSOME' || column.role === 'POSITION') {
    return { value: Math.ceil(NARROW_DIGIT * content + NARROW_PADDING), unit: 'CH' };
  }
  return { value: Math.ceil(Math.max(content, headingLength(column)) + CELL_PADDING), unit: 'CH' };
}

/** A long name would push the next person's call off the screen. It is cut, and over genotypes it stands alone. */
function headingLength({ label, name, call, template }: ColumnConfigEntry): number {
  const whole = textLength(label ?? name);
  if (!call) return Math.min(whole, LONGEST_HEADING);
  const person = textLength(call.sample);
  return Math.min(person, LONGEST_PERSON) + (template === 'GENOTYPE' ? 0 : Math.max(0, whole - person));
}

/** As the table writes it: with separators and up to four decimals, and below 1 with three significant digits. */
function numberLength(number: number, { type }: ColumnConfigEntry): number {
  if (!Number.isFinite(number)) return '-Infinity'.length;
  const magnitude = number === 0 ? 0 : Math.floor(Math.log10(Math.abs(number)));
  const length =
    magnitude < 0 ? 4 - magnitude : magnitude + 1 + Math.floor(magnitude / 3) + (type === 'INTEGER' ? 0 : 5);
  return length + (number < 0 ? 1 : 0);
}

/** Capitals are wider than digits, small letters narrower. */
function textLength(text: string): number {
  const start = text.slice(0, 2 * LONGEST_HEADING);
  const count = (letters: RegExp) => start.match(letters)?.length ?? 0;
  return start.length + 0.08 * count(/[A-Z]/g) - 0.1 * count(/[a-z]/g);
}
