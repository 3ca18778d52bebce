// The spellings and the order of chromosomes, by the same rules in TypeScript and in SQL.
import { chromosomeKey } from '#shared/chromosome-key';
import type { ColumnConfigEntry } from '#shared/table-database';
import { valueKind } from './columns.ts';

const NAMED_RANKS = new Map([
  ['X', 1001],
  ['Y', 1002],
  ['M', 1003],
]);

export function isChromosome(column: ColumnConfigEntry): boolean {
  return column.role === 'CHROMOSOME' && valueKind(column) === 'text';
}

export function chromosomeKeySql(expression: string): string {
  const upper = `upper(${expression})`;
  const key = `if(starts_with(${upper}, 'CHR'), ${upper}[4:], ${upper})`;
  return `if(${upper} IN ('MT', 'CHRMT'), 'M', ${key})`;
}

/** Every way to write the chromosome, in upper case. */
export function chromosomeSpellings(name: string): string[] {
  const key = chromosomeKey(name);
  return (key === 'M' ? ['M', 'MT'] : [key]).flatMap((bare) => [bare, `CHR${bare}`]);
}

/** None for a contig that has no place in the order. */
export function chromosomeRank(name: string): number | undefined {
  const key = chromosomeKey(name);
  return /^\d{1,3}$/.test(key) ? Number(key) : NAMED_RANKS.get(key);
}

/** Sorts 1, 2 ... 22, X, Y, M, and other contigs after them. */
export function chromosomeRankSql(expression: string): string {
  const key = chromosomeKeySql(expression);
  const named = `CASE ${key} ${[...NAMED_RANKS].map(([name, rank]) => `WHEN '${name}' THEN ${rank}`).join(' ')} ELSE 1004 END`;
  return `if(${expression} IS NULL, NULL, coalesce(try_cast(${key} AS UTINYINT), ${named}))`;
}
