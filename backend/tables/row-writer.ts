import type { CellValue } from '#shared/table-database';

export const TAB = 9;
export const ITEM_SEPARATOR = 31;
const LINE_END = 10;

const MAX_KEPT_KEYS = 1000;
const MAX_NAMED_KEYS = 100;

/** The long texts of some rows, with a page for each column. */
export interface TextGroup {
  rows: number;
  pages: TextPage[];
}

/** Compressed as `TextFile` holds it. */
export interface TextPage {
  packed: Uint8Array;
  plainBytes: number;
}

/** Rows on their way into a table, and what was learned while making them. Plain data, so that a worker can send it. */
export interface RowBatch {
  /** UTF-8: a line for each row, a tab between cells, `ITEM_SEPARATOR` between a list's items; empty is missing. */
  text: Uint8Array<ArrayBuffer>;
  rows: number;
  /** Named sums for the file's statistics. */
  counts: Map<string, number>;
  /** Each kind of warning once, with the keys or columns that it is about. */
  warnings: Map<string, Set<string>>;
  /** Of these rows, the texts that are kept beside the table. */
  texts?: TextGroup[];
  /** How much of the file has been read with this batch, from 0 to 1. */
  progress?: number;
  /** Nobody else holds the text, nor anything beside it in its memory, which can be given back once it is stored. */
  isHandedOver?: boolean;
}

/**
 * Gives the memory back at once. The collector runs again and again for buffers of megabytes, and hands them back late:
 * each new one is then fresh memory, which costs the system more than filling it.
 */
export function release({ buffer }: Uint8Array): void {
  if (buffer instanceof ArrayBuffer) buffer.transfer(0);
}

export type Findings = Pick<RowBatch, 'counts' | 'warnings'>;

export function addFindings(total: Findings, more: Findings): void {
  for (const [name, count] of more.counts) total.counts.set(name, (total.counts.get(name) ?? 0) + count);
  for (const [message, keys] of more.warnings) addWarning(total.warnings, message, keys);
}

export function addWarning(warnings: Findings['warnings'], message: string, keys: Iterable<string> = []): void {
  const kept = warnings.get(message) ?? new Set();
  for (const key of keys) {
    if (kept.size >= MAX_KEPT_KEYS) break;
    kept.add(key);
  }
  warnings.set(message, kept);
}

/** A message with keys goes on with them. */
export function warningTexts({ warnings }: Findings): string[] {
  return [...warnings].map(([message, keys]) => {
    const named = [...keys].slice(0, MAX_NAMED_KEYS).map((key) => `"${key.slice(0, 60)}"`);
    return keys.size > 0 ? `${message}: ${named.join(', ')}${keys.size > named.length ? ' and more' : ''}.` : message;
  });
}

/** Builds a batch: `addRow` from values, or byte by byte where speed counts. Values must fit their column's type. */
export class RowWriter {
  #bytes: Buffer<ArrayBuffer>;
  #length = 0;
  #finishedLength = 0;
  #rows = 0;
  readonly #counts = new Map<string, number>();
  readonly #warnings: Findings['warnings'] = new Map();

  constructor(expectedBytes = 4096) {
    this.#bytes = Buffer.allocUnsafeSlow(expectedBytes);
  }

  get rows(): number {
    return this.#rows;
  }

  get bytes(): number {
    return this.#length;
  }

  /** In the order of the columns. Tabs and line breaks within a text become blanks. */
  addRow(cells: readonly (CellValue | undefined)[]): void {
    const cellText = (cell: CellValue | undefined): string =>
      Array.isArray(cell)
        ? cell.map(cellText).join(String.fromCharCode(ITEM_SEPARATOR))
        : String(cell ?? '').replace(/[\t\n\r\0]/g, ' ');
    this.text(cells.map(cellText).join('\t'));
    this.endRow();
  }

  byte(value: number): void {
    this.#reserve(1);
    this.#bytes[this.#length++] = value;
  }

  copy(source: Buffer, start: number, end: number): void {
    this.#reserve(end - start);
    // A native copy pays only for long values.
    if (end - start > 96) {
      this.#length += source.copy(this.#bytes, this.#length, start, end);
      return;
    }
    const bytes = this.#bytes;
    let length = this.#length;
    for (let at = start; at < end; at++) bytes[length++] = source[at] ?? 0;
    this.#length = length;
  }

  text(value: string): void {
    this.#reserve(value.length * 3);
    this.#length += this.#bytes.write(value, this.#length);
  }

  endRow(): void {
    this.byte(LINE_END);
    this.#finishedLength = this.#length;
    this.#rows++;
  }

  count(name: string, amount = 1): void {
    this.#counts.set(name, (this.#counts.get(name) ?? 0) + amount);
  }

  /** Equal texts count as one warning. */
  warn(message: string, keys?: readonly string[] | ReadonlySet<string>): void {
    addWarning(this.#warnings, message, keys);
  }

  /** Holds the rows that were ended. */
  batch(): RowBatch {
    const text = this.#bytes.subarray(0, this.#finishedLength);
    return { text, rows: this.#rows, counts: this.#counts, warnings: this.#warnings };
  }

  #reserve(more: number): void {
    if (this.#length + more <= this.#bytes.length) return;
    const larger = Buffer.allocUnsafeSlow(2 * (this.#length + more));
    this.#bytes.copy(larger, 0, 0, this.#length);
    this.#bytes = larger;
  }
}
