// Writes the hidden cells by which filters find what a row does not show, as `OtherEntries` describes them: what its
// further annotation entries say, and the lists of which no value is surely its allele's own.
import { isDecimal } from '#shared/decimal';
import { TAB, type RowWriter } from '../../tables/row-writer.ts';
import type { TranscriptEntries } from './transcript-entries.ts';
import { LISTS_KEY, type VcfColumn } from './vcf-columns.ts';
import { AMPERSAND, find, isMissing, sameBytes } from './vcf-line.ts';
import { writeText } from './vcf-values.ts';

interface Part {
  field: number;
  part: number;
  mark: Buffer;
  /** The cell of "0.2&0.001" holds only the largest. */
  isNumber: boolean;
}

/**
 * A cell can read `&&3&a&b&&5&c`: part 3 with two values, then part 5 with one.
 */
export class OtherEntryCells {
  readonly #cells: { key: string; parts: Part[] }[];
  #lists = '';

  constructor(columns: readonly VcfColumn[]) {
    const withOthers = columns.filter(({ otherEntries }) => otherEntries);
    this.#cells = [...Map.groupBy(withOthers, ({ otherEntries }) => otherEntries?.key ?? '')].map(([key, own]) => ({
      key,
      parts: own.flatMap(({ otherEntries, cell }) => {
        // A column read from elsewhere adds no part, but its group stays, since `write` must still
        // give that cell its tab.
        const source = cell.from === 'transcript' && cell.sources[0];
        const mark = Buffer.from(`&&${otherEntries?.part}`);
        return source ? { ...source, mark, isNumber: cell.read === 'number' } : [];
      }),
    }));
  }

  /** For the row that is written next. */
  addList(slot: number, items: string[]): void {
    // Items `0.1` and `0.3` in slot 2 add `&&2&0.1&0.3`; items that aren't decimal are dropped.
    const numbers = items.filter(isDecimal);
    if (numbers.length > 0) this.#lists += `&&${slot}&${numbers.join('&')}`;
  }

  /**
   * Writes a tab for each cell even if it stays empty, so that the columns keep their places. The
   * lists are cleared once written, or they would appear again in the next row.
   */
  write(text: Buffer, fields: readonly TranscriptEntries[], rows: RowWriter): void {
    for (const { key, parts } of this.#cells) {
      rows.byte(TAB);
      if (key === LISTS_KEY && this.#lists) {
        rows.text(this.#lists);
        this.#lists = '';
      }
      for (const part of parts) {
        const entries = fields[part.field];
        if (entries) writePart(text, entries, part, rows);
      }
    }
  }
}

function writePart(text: Buffer, entries: TranscriptEntries, { part, mark, isNumber }: Part, rows: RowWriter): void {
  let knownStart = entries.start(entries.shown, part);
  let knownEnd = entries.end(entries.shown, part);
  // For a shown `0.2&0.001` nothing counts as known, so the full list is written, the shown
  // entry's too.
  if (isNumber && find(text, AMPERSAND, knownStart, knownEnd) < knownEnd) knownEnd = knownStart;
  let isMarked = false;
  for (const entry of entries.own) {
    const start = entries.start(entry, part);
    const end = entries.end(entry, part);
    // Compared with the value taken last, so a run of equal entries is written once, but a value
    // that returns after another is written again.
    if (start === end || sameBytes(text, start, end, text, knownStart, knownEnd)) continue;
    knownStart = start;
    knownEnd = end;
    for (let from = start, to; from < end; from = to + 1) {
      to = find(text, AMPERSAND, from, end);
      if (isMissing(text, from, to)) continue;
      // The mark waits for the first value that isn't missing, so a part without one leaves no
      // trace.
      if (!isMarked) rows.copy(mark, 0, mark.length);
      isMarked = true;
      rows.byte(AMPERSAND);
      writeText(rows, text, from, to);
    }
  }
}
