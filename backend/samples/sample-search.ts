import type { listAnalyses } from '#shared/api/samples';
import { tidyLabels } from '#shared/sample-labels';
import { LOCAL_OWNER_ID } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import { HttpError } from '../http/http-error.ts';
import type { Asked } from '../http/route.ts';

export type SampleSearch = Asked<typeof listAnalyses>['query'];

/** SQLite nests a thousand conditions at most. */
const MAX_WORDS = 500;

/** No sample has any of these facts, so none passes a filter on one. */
const UNKEPT_FACTS = ['tag', 'analysisStatus'] as const;

/** A condition on the table `samples`. */
export function conditionOf(search: Partial<SampleSearch>, status: Sql): Sql {
  const { q = '', qOperator, sampleName, projectName, sequencingId, target, path, experimentType } = search;
  const { assignment, computationalStatus, organization, createdBefore, createdAfter } = search;
  if (UNKEPT_FACTS.some((fact) => search[fact])) return sql`FALSE`;
  const words = wordsIn(q).map(matchesWord);
  const labels = [
    ...labelsIn(search.labels).map((label) => sql`position IN (${labelled(label)})`),
    ...labelsIn(search.labelsExcluded).map((label) => sql`position NOT IN (${labelled(label)})`),
  ];
  if (words.length + labels.length > MAX_WORDS) throw new HttpError(400, `Search for ${MAX_WORDS} words at most.`);

  return [
    !search.includeDeleted && sql`deletedDate IS NULL`,
    experimentType && sql`experimentType = ${experimentType}`,
    assignment !== undefined && sql`assignment = ${assignment}`,
    organization !== undefined && sql`ownerId = ${organization} OR position IN (${sharedWith(organization)})`,
    createdBefore && sql`createdDate < ${createdBefore}`,
    createdAfter && sql`createdDate > ${createdAfter}`,
    ...labels,
    sampleName && contains(sql`name`, sampleName),
    projectName && contains(sql`project`, projectName),
    sequencingId && contains(sql`sequencingId`, sequencingId),
    target && contains(sql`target`, target),
    path && contains(sql`path`, path),
    words.length > 0 &&
      words.reduce((all, one) => (qOperator === 'OR' ? sql`${all} OR ${one}` : sql`${all} AND ${one}`)),
    computationalStatus && sql`${status} = ${computationalStatus}`,
  ].reduce<Sql>((all, one) => (one ? sql`${all} AND (${one})` : all), sql`TRUE`);
}

/** The samples whose own numbers are searched for, then the newest. */
export function searchedOrder({ q }: Partial<SampleSearch>): Sql {
  const numbers = JSON.stringify(wordsIn(q).flatMap((word) => numberIn(word) ?? []));
  const newest = sql`createdDate DESC, position DESC`;
  return numbers === '[]' ? newest : sql`position IN (SELECT value FROM json_each(${numbers})) DESC, ${newest}`;
}

/** A row of `samples` as the JSON of an `AnalysisListItem`. The patch drops the members that are null. */
export function listItem(status: Sql): Sql {
  const person = (column: Sql) => sql`
    json((SELECT json_object('id', id, 'name', ${ASSIGNEE_NAME}) FROM accounts WHERE id = ${column}))`;
  return sql`json_patch('{}', json_object(
    'id', position, 'publicId', publicId, 'name', name, 'path', nullif(path, ''), 'project', project, 'sequencingId', sequencingId,
    'experimentType', experimentType, 'status', ${status}, 'deletedDate', deletedDate,
    'assignment', ${person(sql`assignment`)}, 'reviewAssignment', ${person(sql`reviewAssignment`)},
    'labels', json((SELECT json_group_array(label ORDER BY position) FROM sample_labels WHERE sampleId = samples.position)),
    'organizations', json((SELECT json_group_array(json_object('name', name)) FROM organizations
      WHERE ${belongsTo(sql`organizations.id`)}))))`;
}

/** Whether the organisation owns the row of `samples`, or has it shared. */
export function belongsTo(organizationId: Sql): Sql {
  return sql`(samples.ownerId = ${organizationId} OR EXISTS (
    SELECT 1 FROM sample_shares WHERE sampleId = samples.position AND organizationId = ${organizationId}))`;
}

/**
 * Whether the account, beside the row of `samples`, can open the sample. Whoever was given one of this computer's own
 * sits at this computer.
 */
export const CAN_OPEN = sql`(accounts.document ->> 'enabled' AND (
  samples.ownerId IN (accounts.id, ${LOCAL_OWNER_ID}) OR EXISTS (
    SELECT 1 FROM memberships WHERE accountId = accounts.id AND (organizationId = samples.ownerId OR organizationId IN (
      SELECT sample_shares.organizationId FROM sample_shares WHERE sampleId = samples.position)))))`;

/** A colleague can lose a sample that they were given. It must not seem to be in good hands then. */
export const ASSIGNEE_NAME = sql`accounts.document ->> 'name' || iif(${CAN_OPEN}, '', ' (no access)')`;

const labelsIn = (joined = '') => tidyLabels(joined.split(','));

const labelled = (label: string) => sql`SELECT sampleId FROM sample_labels WHERE label = ${label}`;

/** Gathered once, which over all samples is a third faster than `belongsTo`. */
const sharedWith = (id: number) => sql`SELECT sampleId FROM sample_shares WHERE organizationId = ${id}`;

const wordsIn = (q = ''): string[] => q.match(/\S+/g) ?? [];

const numberIn = (word: string) => (/^\d+$/.test(word) ? Number(word) : undefined);

/** What all public ids begin with tells none apart. */
const COMMON_START = /^(sample-?|local-?)$/i;
const MIN_ID_START = 6;

/** No list shows the public ids, so that a number that stood anywhere in them would find strangers. */
function matchesWord(word: string): Sql {
  const texts = [sql`name`, sql`project`, sql`sequencingId`].map((column) => contains(column, word));
  const isIdStart = word.length >= MIN_ID_START && !COMMON_START.test(word);
  if (isIdStart) texts.push(sql`publicId GLOB ${`${patternOf(word)}*`}`);
  return sql`(${texts.reduce((any, one) => sql`${any} OR ${one}`, sql`position IS ${numberIn(word)}`)})`;
}

/** LIKE takes a quarter of the time, but ignores the case of ASCII alone and would miss "Müller" in "MÜLLER". */
function contains(column: Sql, text: string): Sql {
  return /^\p{ASCII}*$/u.test(text)
    ? sql`${column} LIKE ${`%${text.replace(/[\\%_]/g, '\\$&')}%`} ESCAPE '\\'`
    : sql`${column} GLOB ${`*${patternOf(text)}*`}`;
}

/** Ignores case. */
function patternOf(text: string): string {
  return text.replace(/[\p{L}*?[]/gu, (sign) => {
    const forms = new Set([sign, sign.toLowerCase(), sign.toUpperCase()].filter((form) => form.length === sign.length));
    return `[${[...forms].join('')}]`;
  });
}
