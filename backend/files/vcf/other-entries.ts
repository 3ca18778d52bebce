// Writes the hidden cells that hold what a row's further entries say, as `OtherEntries` describes them.
import { TAB, type RowWriter } from '../../tables/row-writer.ts';
import type { TranscriptEntries } from './transcript-entries.ts';
import type { VcfColumn } from './vcf-columns.ts';
import { AMPERSAND, find, isMissing, sameBytes } from './vcf-line.ts';
import { writeText } from './vcf-values.ts';

interface Part {
  field: number;
  part: number;
  mark: Buffer;
  /** The cell of "0.2&0.001" holds only the largest. */
  isNumber: boolean;
}

export class OtherEntryCells {
  readonly #cells: Part[][];

  constructor(columns: readonly VcfColumn[]) {
    const parts = columns.flatMap(({ otherEntries, cell }) => {
      const source = cell.from === 'transcript' && cell.sources[0];
      if (!otherEntries || !source) return [];
      const mark = Buffer.from(`&&${otherEntries.part}`);
      return { key: otherEntries.key, ...source, mark, isNumber: cell.read === 'number' };
    });
    this.#cells = [...Map.groupBy(parts, ({ key }) => key).values()];
  }

  write(text: Buffer, fields: readonly TranscriptEntries[], rows: RowWriter): void {
    for (const parts of this.#cells) {
      rows.byte(TAB);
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
  if (isNumber && find(text, AMPERSAND, knownStart, knownEnd) < knownEnd) knownEnd = knownStart;
  let isMarked = false;
  for (const entry of entries.own) {
    const start = entries.start(entry, part);
    const end = entries.end(entry, part);
    if (start === end || sameBytes(text, start, end, text, knownStart, knownEnd)) continue;
    knownStart = start;
    knownEnd = end;
    for (let from = start, to; from < end; from = to + 1) {
      to = find(text, AMPERSAND, from, end);
      if (isMissing(text, from, to)) continue;
      if (!isMarked) rows.copy(mark, 0, mark.length);
      isMarked = true;
      rows.byte(AMPERSAND);
      writeText(rows, text, from, to);
    }
  }
}
