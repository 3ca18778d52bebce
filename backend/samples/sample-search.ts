import type { listAnalyses } from '#shared/api/samples';
import { sql, type Sql } from '../database/sql.ts';
import { HttpError } from '../http/http-error.ts';
import type { Asked } from '../http/route.ts';

export type SampleSearch = Asked<typeof listAnalyses>['query'];

/** SQLite nests a thousand conditions at most. */
const MAX_WORDS = 500;

/** No sample has any of these facts, so none passes a filter on one. */
const UNKEPT_FACTS = [
  'projectName',
  'sequencingId',
  'target',
  'experimentType',
  'tag',
  'labels',
  'assignment',
  'computationalStatus',
  'analysisStatus',
] as const;

/** A condition on the table `samples`. */
export function conditionOf(search: Partial<SampleSearch>): Sql {
  const { q = '', qOperator, sampleName, path, organization, createdBefore, createdAfter } = search;
  if (UNKEPT_FACTS.some((fact) => (search[fact] ?? '') !== '')) return sql`FALSE`;
  const words = q.match(/\S+/g)?.map(matchesWord) ?? [];
  if (words.length > MAX_WORDS) throw new HttpError(400, `Search for ${MAX_WORDS} words at most.`);

  return [
    words.length > 0 &&
      words.reduce((all, one) => (qOperator === 'OR' ? sql`${all} OR ${one}` : sql`${all} AND ${one}`)),
    sampleName && contains(sql`name`, sampleName),
    path && contains(sql`path`, path),
    organization !== undefined && sql`ownerId = ${organization}`,
    createdBefore && sql`createdDate < ${createdBefore}`,
    createdAfter && sql`createdDate > ${createdAfter}`,
  ].reduce<Sql>((all, one) => (one ? sql`${all} AND (${one})` : all), sql`TRUE`);
}

function matchesWord(word: string): Sql {
  const number = /^\d+$/.test(word) ? Number(word) : undefined;
  return sql`(${contains(sql`name`, word)} OR ${contains(sql`publicId`, word)} OR position IS ${number})`;
}

/** Ignores case. LIKE would do so for ASCII only, and miss "Müller" in "MÜLLER". */
function contains(column: Sql, text: string): Sql {
  const pattern = text.replace(/[\p{L}*?[]/gu, (sign) => {
    const forms = new Set([sign, sign.toLowerCase(), sign.toUpperCase()].filter((form) => form.length === sign.length));
    return `[${[...forms].join('')}]`;
  });
  return sql`${column} GLOB ${`*${pattern}*`}`;
}
