// A spreadsheet that saves a table as text puts cells with a comma or a quotation mark between quotation marks.
import { TAB } from '../../tables/row-writer.ts';
import { NEWLINE } from '../compression/read-content.ts';

export const QUOTED_CELLS =
  'Cells stand in quotation marks, as a spreadsheet writes them. They are read without these.';

export const QUOTE = 34;
const HASH = 35;

/** A mark before a blank ends a word of a line that has no tabs. */
const QUOTED_CELL = /(?<=^|\t)"([^"\t\n]*(?:"(?! )[^"\t\n]*)*)"(?=\t|$)/gm;

/** Marks that were doubled inside a cell become one. */
export function withoutCellQuotes(text: string): string {
  return text.includes('"') ? text.replace(QUOTED_CELL, (_, cell: string) => cell.replaceAll('""', '"')) : text;
}

/** Costs next to nothing for the texts that have none. */
export function hasQuotedCell(text: Buffer): boolean {
  for (let at = text.indexOf(QUOTE); at >= 0; at = text.indexOf(QUOTE, at + 1)) {
    const before = text[at - 1];
    if (before === undefined || before === TAB || before === NEWLINE) return true;
  }
  return false;
}

/** Spreadsheets quote header lines too. */
export function isComment(text: Buffer, start: number): boolean {
  return text[text[start] === QUOTE ? start + 1 : start] === HASH;
}
