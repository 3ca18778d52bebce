// Where a row lies on the genome: from its first base to its last, and for a breakend at its mate's place too.
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfigEntry } from '#shared/table-database';
import { readRegion } from '#shared/variant-text';
import { HttpError } from '../http/http-error.ts';
import { quoteName, type Bind } from './sql.ts';
import { equalsAnySql } from './text-equality.ts';

type Columns = readonly ColumnConfigEntry[];

/** Of these, END is where the other end lies, perhaps on another chromosome. */
export const TWO_PLACES = /^(BND|TRA|CTX)/;

/** The SVLEN of an insertion is not a stretch of the reference. */
export const SPANNING_ALLELE = /^<(DEL|DUP|INV|CN)/;

function cellsOf(columns: Columns) {
  const text = (role: ColumnSemantic) => {
    const column = columns.find((one) => one.role === role);
    return column ? quoteName(column.name) : 'NULL::VARCHAR';
  };
  const number = (role: ColumnSemantic) => `try_cast(${text(role)} AS BIGINT)`;
  return { text, number, hasTwoPlaces: `coalesce(regexp_matches(${text('SV_TYPE')}, '${TWO_PLACES.source}'), FALSE)` };
}

/** SQL: the first base, counted from 0, and the end after the last, of a table whose rows have a POSITION. */
export function spanSql(columns: Columns): { start: string; end: string } {
  const { text, number, hasTwoPlaces } = cellsOf(columns);
  const position = number('POSITION');
  const isSpanning = `regexp_matches(${text('ALTERNATE_ALLELE')}, '${SPANNING_ALLELE.source}')`;
  const byLength = `if(${isSpanning}, ${position} + abs(${number('SV_LENGTH')}), NULL)`;
  const declaredEnd = `if(${hasTwoPlaces}, NULL, coalesce(${number('END')}, ${byLength}))`;
  const start = `greatest(${position} - 1, 0)`;
  const byReference = `${start} + coalesce(length(${text('REFERENCE_ALLELE')}), 1)`;
  return { start, end: `if(${declaredEnd} > ${start}, ${declaredEnd}, ${byReference})` };
}

/** SQL: where a breakend is joined to, and NULL of any other row. */
export function mateSql(columns: Columns): { chromosome: string; position: string } {
  const { text, number, hasTwoPlaces } = cellsOf(columns);
  const allele = text('ALTERNATE_ALLELE');
  const inAllele = (part: number) => `regexp_extract(${allele}, '[\\[\\]](.+):(\\d+)[\\[\\]]', ${part})`;
  const either = (written: string, declared: string) =>
    `CASE WHEN contains(${allele}, '[') OR contains(${allele}, ']') THEN ${written} WHEN ${hasTwoPlaces} THEN ${declared} END`;
  return {
    chromosome: either(inAllele(1), text('CHROMOSOME_2')),
    position: either(`try_cast(${inAllele(2)} AS BIGINT)`, `coalesce(${number('START_2')}, ${number('END')})`),
  };
}

/**
 * "chr2:100-200" finds every row that overlaps the range, or whose mate lies in it; "chr2:100" what begins or ends there.
 */
export function placeSql(place: string, columns: Columns, bind: Bind): string {
  const region = place.includes(':') ? readRegion(place) : undefined;
  const chromosome = columns.find(({ role }) => role === 'CHROMOSOME');
  if (!region || !chromosome) {
    throw new HttpError(
      400,
      `"${place}" is no place in this table. Write it as chr2:29223528 or chr2:29190000-29930000.`,
    );
  }
  const { number } = cellsOf(columns);
  const { chr, start, end = start } = region;
  const [first, last] = [bind(start), bind(end)];
  const isHere = equalsAnySql(chromosome, [chr], bind);

  const span = spanSql(columns);
  const covers =
    'end' in region
      ? `${span.start} < ${last} AND ${span.end} >= ${first}`
      : `(${number('POSITION')} = ${first} OR ${span.end} = ${first})`;
  const mate = mateSql(columns);
  const mateIsHere = `coalesce(${isHere(mate.chromosome)} AND ${mate.position} BETWEEN ${first} AND ${last}, FALSE)`;
  return `((${isHere(quoteName(chromosome.name))} AND ${covers}) OR ${mateIsHere})`;
}
