// A file made of records, each on a line or in binary form: what reading it in parallel and by region needs to know.
import { isUtf8 } from 'node:buffer';
import { RowWriter, type RowBatch, type TextGroup } from '../../tables/row-writer.ts';
import { NEWLINE } from '../compression/read-content.ts';
import type { Span } from '../compression/region-index.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { hasQuotedCell, QUOTED_CELLS, withoutCellQuotes } from './quoted-cells.ts';

/** The only sign of a plain file that lost its end, but scripts and editors write whole files so too. */
export const MAY_BE_CUT = 'The last line has no line break after it: the file may be cut short.';

/** Counts the lines that are no records. They cost only themselves, and a warning names them. */
export const LEFT_OUT = 'lines left out';

export interface RecordFormat {
  /**
   * Writes the rows of one line that is not empty; a comment has none. Throws a `FileFault` that ends "Line 7 ...".
   * `breaksOff`: no line break follows, so that the line may have lost its end.
   */
  writeRows(text: Buffer, start: number, end: number, rows: RowWriter, breaksOff: boolean): void;
  /** Called after the last line of a batch, for counts that were kept aside. */
  finish?(rows: RowWriter): void;
  /** The long texts of the rows since the last call, for a format that was asked to keep them out of the rows. */
  takeTexts?(): TextGroup[];
  /** Where on the genome a record lies, given as it is in the file. Undefined for a comment. */
  locate(bytes: Buffer, start: number, end: number): Span | undefined;
  binary?: BinaryRecords;
}

/** What finding the records takes. */
export type RecordBorders = Pick<RecordFormat, 'binary'>;

export interface BinaryRecords {
  headerBytes: number;
  /** The chromosomes by the numbers that an index knows them by. */
  contigs: string[];
  /** Where the next record starts; -1 when this one is not all there. */
  recordEnd(bytes: Buffer, start: number): number;
  /** The line that the record stands for, a character for each byte. */
  toLine(record: Buffer): string;
}

export interface Converted {
  /** After a fault: the rows before it. */
  batch: RowBatch;
  /** Lines or binary records that were read, a faulty one included. */
  lines: number;
  /** How much of the content was read. */
  share: number;
  fault?: string;
}

/** About this much of the uncompressed content is converted at a time. */
export const PIECE_BYTES = 2 * 1024 * 1024;

const CARRIAGE_RETURN = 13;

export function recordEnd(format: RecordBorders, bytes: Buffer, start: number): number {
  if (format.binary) return format.binary.recordEnd(bytes, start);
  return bytes.indexOf(NEWLINE, start) + 1 || -1;
}

/** Ends with the line whose rows exceed `mostRowBytes`. */
export function convertRecords(
  format: RecordFormat,
  records: Buffer,
  { compression }: SourceFile,
  mostRowBytes = Infinity,
): Converted {
  const rows = new RowWriter(records.length + 1024);
  let lines = 0;
  let share = 1;
  let fault: string | undefined;
  try {
    const text = toText(format, records, (warning) => rows.warn(warning));
    const firstZero = text.indexOf(0);
    for (let start = 0; start < text.length;) {
      const lineBreak = text.indexOf(NEWLINE, start);
      const end = lineBreak < 0 ? text.length : lineBreak;
      lines++;
      if (firstZero >= 0 && firstZero < end) throw new FileFault('is not text');
      const rowsBefore = rows.rows;
      if (end > start) format.writeRows(text, start, end, rows, lineBreak < 0);
      // A compressed file has an end marker, which was checked. A plain one has only its last line break.
      if (lineBreak < 0 && compression === 'plain' && rows.rows > rowsBefore) rows.warn(MAY_BE_CUT);
      start = end + 1;
      if (rows.bytes > mostRowBytes && start < text.length) {
        share = start / text.length;
        break;
      }
    }
  } catch (error) {
    if (!(error instanceof FileFault) || lines === 0) throw error;
    fault = error.message;
  }
  format.finish?.(rows);
  return { batch: { ...rows.batch(), texts: format.takeTexts?.() }, lines, share, fault };
}

export function lineFault(format: RecordBorders, line: number, fault: string): FileFault {
  return new FileFault(`${format.binary ? 'Record' : 'Line'} ${line.toLocaleString('en')} ${fault}.`);
}

/** Whole records as UTF-8 lines. */
export function toText(format: RecordBorders, records: Buffer, warn?: (warning: string) => void): Buffer {
  const { binary } = format;
  if (!binary) return cleanText(records, warn);
  const lines: string[] = [];
  for (let start = 0, end; (end = binary.recordEnd(records, start)) > 0; start = end) {
    lines.push(binary.toLine(records.subarray(start, end)), '\n');
  }
  return cleanText(Buffer.from(lines.join(''), 'latin1'), warn);
}

/** UTF-8 without carriage returns and a spreadsheet's quotation marks. A line that is not UTF-8 is read as Latin-1. */
export function cleanText(bytes: Buffer, warn?: (warning: string) => void): Buffer {
  const plain = bytes.includes(CARRIAGE_RETURN)
    ? Buffer.from(bytes.toString('latin1').replaceAll('\r', ''), 'latin1')
    : bytes;
  const text = hasQuotedCell(plain) ? Buffer.from(withoutCellQuotes(plain.toString('latin1')), 'latin1') : plain;
  if (text.length < plain.length) warn?.(QUOTED_CELLS);
  if (isUtf8(text)) return text;
  warn?.('Some text in the file is not UTF-8 and was read as Latin-1.');
  const lines = text.toString('latin1').split('\n');
  const decode = (line: string) => {
    const original = Buffer.from(line, 'latin1');
    return isUtf8(original) ? original.toString() : line;
  };
  return Buffer.from(lines.map(decode).join('\n'));
}
