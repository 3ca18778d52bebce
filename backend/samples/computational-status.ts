import { hasImportFailed } from '#shared/failed-import';
import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';
import { holdsOneOf } from './holdings.ts';

/** One state in two spellings: the list and its filter use the codes, details and suggestions the texts. */
export const STATUS_TEXTS = { IN_COMPUTE: 'Running', QC_FAILED: 'Failed', READY: 'Finished' } as const;

export type StatusCode = keyof typeof STATUS_TEXTS;

/** A job closes its files again, so their imports no longer tell. */
const UNREAD_BY_LAST_JOB = sql`SELECT sampleId FROM jobs WHERE hasUnreadFile
  AND position = (SELECT max(position) FROM jobs AS others WHERE others.sampleId = jobs.sampleId)`;

/** A linked sample lacks what a member lacks. */
const LOST_A_FILE = sql`SELECT sampleId FROM awaited_files WHERE receiverPid IS NULL
  UNION SELECT sample_links.sampleId FROM awaited_files JOIN sample_links ON memberId = awaited_files.sampleId
  WHERE receiverPid IS NULL`;

/** Of a row of `samples`: without a file, and none is on its way. */
export const IS_EMPTY = sql`(samples.files = '[]' AND NOT EXISTS (
  SELECT 1 FROM awaited_files WHERE sampleId = samples.position AND receiverPid NOT NULL))`;

/**
 * The code of a row of `samples`, from its jobs, from those of the open files that are the sample's, and from what was
 * sent and did not arrive. Before there is a file there is nothing to tell.
 */
export function statusCode(open: FileImport[]): Sql {
  const statuses = open.map((one) => ({ ...one.status(one.fileId), fileId: one.fileId }));
  const running = statuses.filter(({ phase }) => phase).map(({ fileId }) => fileId);
  const failed = statuses.filter(hasImportFailed).map(({ fileId }) => fileId);
  return sql`CASE
    WHEN ${holdsOneOf(running)} OR samples.position IN (SELECT sampleId FROM jobs WHERE isActive) THEN 'IN_COMPUTE'
    WHEN ${holdsOneOf(failed)} OR samples.position IN (${UNREAD_BY_LAST_JOB}) OR samples.position IN (${LOST_A_FILE})
      THEN 'QC_FAILED'
    WHEN samples.files <> '[]' THEN 'READY' END`;
}
