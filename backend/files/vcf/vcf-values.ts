// Writes one value of a line into a row's cell. One that the engine cannot read would fail the import, so numbers are
// checked here.
import { isDecimal } from '#shared/decimal';
import type { RowWriter } from '../../tables/row-writer.ts';
import { AMPERSAND, DOT, find, isDigit, isMissing, SLASH, wholeNumber } from './vcf-line.ts';

export const PERCENT = 37;
const [MINUS, ZERO, ONE, LOWER_A, LOWER_Z] = [45, 48, 49, 97, 122];

/** How a value went into its cell: as it is, as a number that is not whole, or not at all; a list has several numbers. */
export type Fit = 'fits' | 'fraction' | 'misfit' | 'list';

/** What programs write where they have no number. */
const NO_NUMBER = /^([+-]?nan|n\/?a|null|none|[-.]?)$/i;

/** Only what has a meaning in a line's syntax, so that "5%41" stays as it is. Tabs and line breaks stay encoded. */
const ENCODED = /(?:%|\\x(?=2C|3B|3D))(20|25|2C|3A|3B|3D|7C)/gi;

export const decoded = (text: string) => text.replace(ENCODED, (_, code: string) => decodeURIComponent(`%${code}`));

export function writeText(rows: RowWriter, text: Buffer, start: number, end: number): void {
  if (find(text, PERCENT, start, end) === end) return rows.copy(text, start, end);
  rows.text(decoded(text.toString('utf8', start, end)));
}

/** A reference in which repeats are in small letters leaves them in its variants. Symbolic alleles keep their names. */
export function writeBases(rows: RowWriter, text: Buffer, start: number, end: number): void {
  let at = start;
  while (at < end && !isSmallLetter(text[at])) at++;
  const bases = at < end ? text.toString('latin1', start, end) : '';
  if (/^[a-z,*]+$/i.test(bases)) rows.text(bases.toUpperCase());
  else rows.copy(text, start, end);
}

const isSmallLetter = (byte = 0) => byte >= LOWER_A && byte <= LOWER_Z;

export function isRsNumber(text: Buffer, start: number, end: number): boolean {
  return text[start] === 114 && text[start + 1] === 115 && wholeNumber(text, start + 2, end) >= 0;
}

export function isNumber(text: Buffer, start: number, end: number): boolean {
  return plainPoint(text, start, end) >= 0 || !Number.isNaN(readNumber(text.toString('latin1', start, end)));
}

export function writeNumber(rows: RowWriter, text: Buffer, start: number, end: number): Fit {
  const point = plainPoint(text, start, end);
  if (point < 0) return writeLargestOf(rows, [text.toString('latin1', start, end)]);
  rows.copy(text, start, end);
  for (let at = point + 1; at < end; at++) if (text[at] !== ZERO) return 'fraction';
  return 'fits';
}

/** Annotators give a number for each source or transcript, joined by "&": the largest one is what filters go by. */
export function writeLargest(rows: RowWriter, text: Buffer, start: number, end: number): Fit {
  if (find(text, AMPERSAND, start, end) === end) return writeNumber(rows, text, start, end);
  return writeLargestOf(rows, text.toString('latin1', start, end).split('&'));
}

function writeLargestOf(rows: RowWriter, items: string[]): Fit {
  const numbers = items.filter((item) => !NO_NUMBER.test(item)).map(readNumber);
  if (numbers.length === 0) return 'fits';
  const largest = numbers.reduce((a, b) => Math.max(a, b));
  if (Number.isNaN(largest)) return 'misfit';
  rows.text(String(largest));
  return largest % 1 ? 'fraction' : 'fits';
}

/**
 * A row stands for one alternate allele, so that allele is 1 and every other one 0, as `bcftools norm` has it. Left as
 * it is, "0/1" on the row of the second allele would show a variant that the sample does not carry.
 */
export function writeGenotype(rows: RowWriter, text: Buffer, start: number, end: number, allele: number): void {
  if (isMissing(text, start, end)) return;
  const slash = find(text, SLASH, start, end);
  const [first, second] = [wholeNumber(text, start, slash), wholeNumber(text, slash + 1, end)];
  // Without a phase the order means nothing, and filters and the notebook know a heterozygous call as "0/1".
  if (first === allele + 1 && second >= 0 && second !== first) return rows.text('0/1');
  for (let at = start; at < end;) {
    const to = digitsEnd(text, at, end);
    if (to > at) rows.byte(wholeNumber(text, at, to) === allele + 1 ? ONE : ZERO);
    else rows.byte(text[at] ?? DOT);
    at = Math.max(to, at + 1);
  }
}

export function carries(text: Buffer, start: number, end: number, allele: number): boolean {
  for (let at = start; at < end;) {
    const to = digitsEnd(text, at, end);
    if (wholeNumber(text, at, to) === allele + 1) return true;
    at = to + 1;
  }
  return false;
}

/** The whole part of a number; NaN for a missing value. */
export function wholePart(text: Buffer, start: number, end: number): number {
  if (isMissing(text, start, end)) return NaN;
  if (plainPoint(text, start, end) < 0 || !isDigit(text[start])) {
    return Math.floor(readNumber(text.toString('latin1', start, end)));
  }
  return wholeNumber(text, start, digitsEnd(text, start, end));
}

function digitsEnd(text: Buffer, start: number, end: number): number {
  let at = start;
  while (at < end && isDigit(text[at])) at++;
  return at;
}

/** Where the whole part ends of a number that the engine reads as it stands; -1 for anything else. */
function plainPoint(text: Buffer, start: number, end: number): number {
  const first = text[start] === MINUS ? start + 1 : start;
  const point = digitsEnd(text, first, end);
  if (point === first || point - first > 15) return -1;
  return point === end || (text[point] === DOT && digitsEnd(text, point + 1, end) === end) ? point : -1;
}

function readNumber(text: string): number {
  if (isDecimal(text)) return Number(text);
  return /^[+-]?inf(inity)?$/i.test(text) ? (text.startsWith('-') ? -Infinity : Infinity) : NaN;
}
