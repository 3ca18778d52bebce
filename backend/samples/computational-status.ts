import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';
import { holdsOneOf } from './holdings.ts';

/** One state in two spellings: the list and its filter use the codes, details and suggestions the texts. */
export const STATUS_TEXTS = { IN_COMPUTE: 'Running', QC_FAILED: 'Failed', READY: 'Finished' } as const;

export type StatusCode = keyof typeof STATUS_TEXTS;

/** A job closes its files again, so their imports no longer tell. */
const UNREAD_BY_LAST_JOB = sql`SELECT sampleId FROM jobs WHERE hasUnreadFile
  AND position = (SELECT max(position) FROM jobs AS others WHERE others.sampleId = jobs.sampleId)`;

/** The code of a row of `samples`, from its jobs and from those of the open files that are the sample's. */
export function statusCode(open: FileImport[]): Sql {
  const statuses = open.map((one) => ({ ...one.status(one.fileId), fileId: one.fileId }));
  const running = statuses.filter(({ phase }) => phase).map(({ fileId }) => fileId);
  const failed = statuses
    .filter(({ state }) => state === 'FAILED' || state === 'INDEXING_FAILED')
    .map(({ fileId }) => fileId);
  return sql`CASE
    WHEN ${holdsOneOf(running)} OR samples.position IN (SELECT sampleId FROM jobs WHERE isActive) THEN 'IN_COMPUTE'
    WHEN ${holdsOneOf(failed)} OR samples.position IN (${UNREAD_BY_LAST_JOB}) THEN 'QC_FAILED' ELSE 'READY' END`;
}
