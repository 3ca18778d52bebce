import { FileFault } from '../compression/source-file.ts';
import { MAY_BE_CUT, type RecordFormat } from '../imports/record-format.ts';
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

export interface BedRecipe {
  kind: 'bed';
  schema: BedSchema;
}

export function bedRecordFormat({ schema }: BedRecipe): RecordFormat {
  function cellsOf(text: Buffer, start: number, end: number): string[] | undefined {
    const line = trimLine(text.toString('utf8', start, end));
    return isDataLine(line, schema) ? splitLine(line) : undefined;
  }

  return {
    writeRows(text, start, end, rows, mayBeCut) {
      const cells = cellsOf(text, start, end);
      if (!cells) return;
      if (mayBeCut) rows.warn(MAY_BE_CUT);
      if (!isInterval(cells)) throw new FileFault(NOT_AN_INTERVAL);
      if (cells.length > schema.fields.length) {
        rows.warn(
          `Some lines have more than the ${schema.fields.length} columns of the first ones. The rest is not shown.`,
        );
      }
      const values = schema.fields.map(({ name, type }, index) => {
        const cell = cells[index] ?? '';
        if (isMissing(cell, type)) return '';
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
      const cells = cellsOf(bytes, start, end);
      if (!cells) return undefined;
      if (!isInterval(cells)) throw new FileFault(`The line "${cells.join(' ').slice(0, 40)}" ${NOT_AN_INTERVAL}.`);
      // A pair whose first end is unknown has -1 there.
      const from = Math.max(Number(cells[1]), 0);
      return { chromosome: cells[0] ?? '', start: from, end: Math.max(Number(cells[2]), from + 1) };
    },
  };
}
