// The spellings and the order of chromosomes in SQL, by the rules of `chromosome-key.ts`.
import { chromosomeKey, NAMED_RANKS, REFSEQ_LETTERS, REFSEQ_MITOCHONDRION, REFSEQ_NAME } from '#shared/chromosome-key';
import type { ColumnConfigEntry } from '#shared/table-database';
import { valueKind } from './columns.ts';
import type { Bind } from './sql.ts';

export function isChromosome(column: ColumnConfigEntry): boolean {
  return column.role === 'CHROMOSOME' && valueKind(column) === 'text';
}

export function chromosomeKeySql(expression: string): string {
  const upper = `upper(${expression})`;
  const key = `if(starts_with(${upper}, 'CHR'), ${upper}[4:], ${upper})`;
  const number = `try_cast(regexp_extract(${key}, '${REFSEQ_NAME.source}', 1) AS UTINYINT)`;
  const letters = [...REFSEQ_LETTERS].map(([rank, letter]) => `WHEN ${rank} THEN '${letter}'`).join(' ');
  return `CASE WHEN ${key} IN ('MT', '${REFSEQ_MITOCHONDRION}') THEN 'M'
    WHEN starts_with(${key}, 'NC_') THEN coalesce(CASE ${number} ${letters} ELSE ${number}::VARCHAR END, ${key})
    ELSE ${key} END`;
}

/** Writes the test that a text is one of the chromosomes. The spellings are listed, but for NCBI's with their versions. */
export function isAmongChromosomesSql(names: readonly string[], bind: Bind): (text: string) => string {
  const keys = [...new Set(names.map(chromosomeKey))];
  const spellings = keys.flatMap((key) => (key === 'M' ? ['M', 'MT'] : [key])).flatMap((bare) => [bare, `CHR${bare}`]);
  const [listedKeys, listedSpellings] = [keys, spellings].map((texts) => texts.map(bind).join());
  return (text) =>
    `(upper(${text}) IN (${listedSpellings}) OR contains(${text}, '_') AND ${chromosomeKeySql(text)} IN (${listedKeys}))`;
}

/** Sorts 1, 2 ... 22, X, Y, M, and other contigs after them. */
export function chromosomeRankSql(expression: string): string {
  const key = chromosomeKeySql(expression);
  const named = `CASE ${key} ${[...NAMED_RANKS].map(([name, rank]) => `WHEN '${name}' THEN ${rank}`).join(' ')} ELSE 1004 END`;
  return `if(${expression} IS NULL, NULL, coalesce(try_cast(${key} AS UTINYINT), ${named}))`;
}
