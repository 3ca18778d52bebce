/*
 * Reads single lines of an interval file, either into table rows or into a position on a
 * chromosome. Both ways split a line with the same helper and apply the same interval test, so
 * they agree on which lines count.
 */
import { NEWLINE } from '../compression/read-content.ts';
import { FileFault } from '../compression/source-file.ts';
import { withoutCellQuotes } from '../imports/quoted-cells.ts';
import { LEFT_OUT, type RecordFormat } from '../imports/record-format.ts';
import {
  fitsType,
  isDataLine,
  isInterval,
  isMissing,
  NOT_AN_INTERVAL,
  splitLine,
  trimLine,
  type BedSchema,
} from './bed-schema.ts';

const NO_INTERVAL =
  'Some lines do not begin with a chromosome, a start and an end that is not before it. They are left out';

export interface BedRecipe {
  kind: 'bed';
  schema: BedSchema;
}

export function bedRecordFormat({ schema }: BedRecipe): RecordFormat {
  // Undefined stands for a line without data, such as a comment, a track line or the bare header,
  // and is passed over without a warning.
  function cellsOf(text: string): string[] | undefined {
    const line = trimLine(text);
    return isDataLine(line, schema) ? splitLine(line) : undefined;
  }

  return {
    writeRows(text, start, end, rows, breaksOff) {
      const cells = cellsOf(text.toString('utf8', start, end));
      if (!cells) return;
      if (!isInterval(cells)) {
        // A faulty line at the point where the text breaks off means a cut file, so it fails the
        // import instead of being counted as left out.
        if (breaksOff) throw new FileFault(NOT_AN_INTERVAL);
        rows.count(LEFT_OUT);
        return rows.warn(NO_INTERVAL, [cells.join(' ')]);
      }
      if (cells.length > schema.fields.length) {
        rows.warn(
          `Some lines have more than the ${schema.fields.length} columns of the first ones. The rest is not shown.`,
        );
      }
      // Runs over the fields and not the cells, so each row has the same width: a line of four
      // cells under six fields ends in two empty values.
      const values = schema.fields.map(({ name, type }, index) => {
        const cell = cells[index] ?? '';
        if (isMissing(cell, type)) return '';
        // Number turns "1e+05" into 100000 for a whole-number column. Fractions keep the spelling
        // of the file.
        if (fitsType(cell, type)) return type === 'INTEGER' ? Number(cell) : cell;
        rows.warn(
          `Some values of "${name}" are not ${type === 'INTEGER' ? 'whole ' : ''}numbers and are shown as empty.`,
        );
        return '';
      });
      rows.text(values.join('\t'));
      rows.endRow();
    },

    locate(bytes, start, end) {
      const cells = cellsOf(withoutCellQuotes(bytes.toString('utf8', start, end)));
      if (!cells) return undefined;
      if (!isInterval(cells)) {
        if (bytes[end - 1] === NEWLINE) return undefined;
        throw new FileFault(`The last line ${NOT_AN_INTERVAL}.`);
      }
      // A pair whose first end is unknown has -1 there.
      const from = Math.max(Number(cells[1]), 0);
      // The end is at least one past the start, as in bedSpanSql: 5 to 5 gives 5 to 6, and -1 to
      // -1 gives 0 to 1.
      return { chromosome: cells[0] ?? '', start: from, end: Math.max(Number(cells[2]), from + 1) };
    },
  };
}
