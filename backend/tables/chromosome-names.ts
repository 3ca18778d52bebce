// The spellings and the order of chromosomes in SQL, by the rules of `chromosome-key.ts`.
import { chromosomeKey, NAMED_RANKS } from '#shared/chromosome-key';
import type { ColumnConfigEntry } from '#shared/table-database';
import { valueKind } from './columns.ts';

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

/** Sorts 1, 2 ... 22, X, Y, M, and other contigs after them. */
export function chromosomeRankSql(expression: string): string {
  const key = chromosomeKeySql(expression);
  const named = `CASE ${key} ${[...NAMED_RANKS].map(([name, rank]) => `WHEN '${name}' THEN ${rank}`).join(' ')} ELSE 1004 END`;
  return `if(${expression} IS NULL, NULL, coalesce(try_cast(${key} AS UTINYINT), ${named}))`;
}
