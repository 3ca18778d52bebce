// Texts that have an order of their own: chromosomes, and impacts from the mildest to the most severe.
import { chromosomeRank } from '#shared/chromosome-key';
import { IMPACTS } from '#shared/consequence-terms';
import type { ColumnConfigEntry } from '#shared/table-database';
import { chromosomeRankSql, isChromosome } from './chromosome-names.ts';
import { valueKind } from './columns.ts';
import { quoteText } from './sql.ts';

const MILDEST_FIRST: string[] = IMPACTS.toReversed();

export interface Ranking {
  sql: (text: string) => string;
  rankOf: (text: string) => number | undefined;
  /** What has a rank, for a refusal. */
  known: string;
}

export function rankingOf(column: ColumnConfigEntry): Ranking | undefined {
  if (isChromosome(column)) return { sql: chromosomeRankSql, rankOf: chromosomeRank, known: 'a number, X, Y or M' };
  const isImpact = column.template === 'IMPACT' || column.role === 'FUNCTIONAL_CLASS';
  if (!isImpact || column.multiValued || valueKind(column) !== 'text') return undefined;
  return {
    sql: (text) =>
      `CASE ${text} ${MILDEST_FIRST.map((impact, index) => `WHEN ${quoteText(impact)} THEN ${index + 1}`).join(' ')} END`,
    rankOf: (text) => MILDEST_FIRST.indexOf(text.toUpperCase()) + 1 || undefined,
    known: 'MODIFIER, LOW, MODERATE or HIGH',
  };
}
