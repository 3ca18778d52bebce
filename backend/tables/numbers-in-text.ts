// Files keep many numbers in text columns: "3.2e-05", "0.1,0.3", "0.2&.", "deleterious(0.01)", "23.08%", the exon "15/18".
import type { ColumnConfigEntry } from '#shared/table-database';
import { textSql } from './columns.ts';

/** What the first values of a text column turn out to be. A column without any value counts as holding numbers. */
export type TextContent = 'numbers' | 'some numbers' | 'words';

const SURVEYED_CELLS = 1000;

/** The engine reads "1_2" as 12, and takes NaN for the greatest of all numbers. */
function numberSql(text: string): string {
  return `if(contains(${text}, '_'), NULL, nullif(try_cast(${text} AS DOUBLE), 'nan'::DOUBLE))`;
}

/** A list with a NULL for each piece that is no number. */
export function numbersSql(column: ColumnConfigEntry): string {
  const text = textSql(column);
  const numbersOf = (pieces: string) => `list_transform(${pieces}, lambda _piece: ${numberSql('_piece')})`;
  switch (column.meaning) {
    case 'place_in_transcript':
      // These say "15/18" or "600-602/766": a place, out of so many.
      return numbersOf(`regexp_split_to_array(regexp_replace(${text}, '/\\d*', '', 'g'), '[,&-]')`);
    case 'spliceai': {
      // "A|BRCA1|0.01|0.00|0.91|0.00|12|-4|33|2": four scores, then how far away each effect is.
      const scores = `regexp_replace(${text}, '((?:\\|[\\d.]+){4})(?:\\|(?:-?\\d+|\\.)){4}(,|$)', '\\1\\2', 'g')`;
      return numbersOf(`string_split_regex(${scores}, '[,|]')`);
    }
  }
  const pieces = `regexp_split_to_array(${text}, '[,&|;()%]')`;
  return numbersOf(column.beginsWithReference ? `if(len(${pieces}) > 1, (${pieces})[2:], ${pieces})` : pieces);
}

/** The least or the greatest of a cell's numbers. Most cells are one number, and are spared the splitting. */
export function extremeSql(column: ColumnConfigEntry, extreme: 'min' | 'max'): string {
  const text = textSql(column);
  const among = `if(regexp_matches(${text}, '\\d|(?i:inf)'), list_${extreme}(${numbersSql(column)}), NULL)`;
  return `coalesce(${numberSql(text)}, ${among})`;
}

/** The cell is empty, or says in one of the usual ways that there is no number. */
export function lacksNumberSql(column: ColumnConfigEntry): string {
  // "30,." counts the reference's reads alone, as merged files do for whoever was not asked about the variant.
  const ofReference = column.beginsWithReference ? '\\d*' : '';
  return `coalesce(regexp_full_match(${textSql(column)}, '(?i)${ofReference}([,&|;.? -]|na|n/a|nan|none|null)*'), TRUE)`;
}

/** `ask` gives the rows of a statement. */
export async function surveyText(
  column: ColumnConfigEntry,
  relation: string,
  ask: (sql: string) => Promise<unknown[][]>,
): Promise<TextContent> {
  const number = extremeSql(column, 'max');
  const filled = `FROM ${relation} WHERE NOT ${lacksNumberSql(column)}`;
  const [[cells, numbers] = []] = await ask(
    `SELECT count(*), count(${number}) FROM (${filled} LIMIT ${SURVEYED_CELLS})`,
  );
  if (2 * Number(numbers) >= Number(cells)) return 'numbers';
  return Number(numbers) > 0 ? 'some numbers' : 'words';
}
