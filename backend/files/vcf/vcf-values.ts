// Writes one value of a line into a row's cell. The engine would round 1.5 into an integer column, so numbers are
// checked here.
import { isDecimal } from '#shared/decimal';
import { ITEM_SEPARATOR, type RowWriter } from '../../tables/row-writer.ts';
import { DOT, find, isDigit, isMissing, wholeNumber } from './vcf-line.ts';

const [PERCENT, AMPERSAND, MINUS, SLASH, ZERO, ONE] = [37, 38, 45, 47, 48, 49];

/** Only what has a meaning in a line's syntax, so that "5%41" stays as it is. Tabs and line breaks stay encoded. */
const ENCODED = /%(20|25|2C|3A|3B|3D|7C)/gi;

export function writeText(rows: RowWriter, text: Buffer, start: number, end: number): void {
  if (find(text, PERCENT, start, end) === end) return rows.copy(text, start, end);
  rows.text(text.toString('utf8', start, end).replace(ENCODED, (code) => decodeURIComponent(code)));
}

/** Items joined by "&". */
export function writeList(rows: RowWriter, text: Buffer, start: number, end: number): void {
  let first = true;
  for (let from = start, to; from < end; from = to + 1) {
    to = find(text, AMPERSAND, from, end);
    if (to === from) continue;
    if (!first) rows.byte(ITEM_SEPARATOR);
    writeText(rows, text, from, to);
    first = false;
  }
}

/** The first of the items that is an rs number. */
export function writeRsNumber(rows: RowWriter, text: Buffer, start: number, end: number): void {
  for (let from = start, to; from < end; from = to + 1) {
    to = find(text, AMPERSAND, from, end);
    const isRsNumber = text[from] === 114 && text[from + 1] === 115 && wholeNumber(text, from + 2, to) >= 0;
    if (isRsNumber) return rows.copy(text, from, to);
  }
}

/** False, with nothing written, for a value that is no such number. */
export function writeNumber(rows: RowWriter, text: Buffer, start: number, end: number, whole: boolean): boolean {
  if (isPlainNumber(text, start, end, whole)) {
    rows.copy(text, start, end);
    return true;
  }
  const written = text.toString('latin1', start, end);
  const number = readNumber(written);
  if (!(whole ? Number.isSafeInteger(number) : Number.isFinite(number))) return /^-?nan$/i.test(written);
  rows.text(String(number));
  return true;
}

/** Annotators give a number for each source or transcript, joined by "&": the largest one is what filters go by. */
export function writeLargest(rows: RowWriter, text: Buffer, start: number, end: number): boolean {
  if (find(text, AMPERSAND, start, end) === end) return writeNumber(rows, text, start, end, false);
  const items = text.toString('latin1', start, end).split('&');
  const numbers = items.filter((item) => item !== '' && item !== '.').map(readNumber);
  if (!numbers.every(Number.isFinite)) return false;
  if (numbers.length > 0) rows.text(String(numbers.reduce((a, b) => Math.max(a, b))));
  return true;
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
  if (!isPlainNumber(text, start, end, false) || !isDigit(text[start])) {
    return Math.floor(readNumber(text.toString('latin1', start, end)));
  }
  return wholeNumber(text, start, digitsEnd(text, start, end));
}

function digitsEnd(text: Buffer, start: number, end: number): number {
  let at = start;
  while (at < end && isDigit(text[at])) at++;
  return at;
}

function isPlainNumber(text: Buffer, start: number, end: number, whole: boolean): boolean {
  const first = text[start] === MINUS ? start + 1 : start;
  const point = digitsEnd(text, first, end);
  if (point === first || point - first > 15) return false;
  return point === end || (!whole && text[point] === DOT && digitsEnd(text, point + 1, end) === end);
}

function readNumber(text: string): number {
  return isDecimal(text) ? Number(text) : NaN;
}
