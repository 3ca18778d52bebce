import { hasImportFailed } from '#shared/failed-import';
import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';
import type { Caller } from '../http/caller.ts';
import { holdsOneOf } from './holdings.ts';
import { isIncomplete } from './sample-links.ts';

/** One state in two spellings: the list and its filter use the codes, details and suggestions the texts. */
export const STATUS_TEXTS = { IN_COMPUTE: 'Running', QC_FAILED: 'Failed', READY: 'Finished' } as const;

export type StatusCode = keyof typeof STATUS_TEXTS;

/** A job closes its files again, so their imports no longer tell. */
const UNREAD_BY_LAST_JOB = sql`SELECT sampleId FROM jobs WHERE hasUnreadFile
  AND position = (SELECT max(position) FROM jobs AS others WHERE others.sampleId = jobs.sampleId)`;

/** Files that were already found cut short when they arrived. */
const FAULTY = sql`SELECT sampleId FROM sample_files JOIN sample_holdings ON fileId = id WHERE document ->> 'fault' NOT NULL`;

const READS = ['.fastq', '.fq', '.fastq.gz', '.fq.gz'];
const LETTERS = ['.pdf', '.doc', '.docx', '.txt', '.png', '.jpg', '.jpeg'];
const endsLike = (endings: string[]) => sql`EXISTS (SELECT 1 FROM json_each(${JSON.stringify(endings)}) AS ending
  WHERE coalesce(file.value ->> 'place', file.value ->> 'path') LIKE '%' || ending.value)`;

/**
 * Raw reads wait for a pipeline, and none runs here: with nothing else but letters, a sample is neither finished nor on
 * its way. The first comparison spares most samples the others.
 */
const HOLDS_MORE_THAN_READS = sql`(samples.files <> '[]' AND (samples.files NOT LIKE '%.f%q%'
  OR NOT EXISTS (SELECT 1 FROM json_each(samples.files) AS file WHERE ${endsLike(READS)})
  OR EXISTS (SELECT 1 FROM json_each(samples.files) AS file WHERE NOT ${endsLike([...READS, ...LETTERS])})))`;

/**
 * The code of a row of `samples`, from its jobs, from those of the open files that are the sample's, and from what it
 * lacks. Before there is a file there is nothing to tell.
 */
export function statusCode(caller: Caller, open: FileImport[]): Sql {
  const statuses = open.map((one) => ({ ...one.status(one.fileId), fileId: one.fileId }));
  const running = statuses.filter(({ phase }) => phase).map(({ fileId }) => fileId);
  const failed = statuses.filter(hasImportFailed).map(({ fileId }) => fileId);
  return sql`CASE
    WHEN ${holdsOneOf(running)} OR samples.position IN (SELECT sampleId FROM jobs WHERE isActive) THEN 'IN_COMPUTE'
    WHEN ${holdsOneOf(failed)} OR samples.position IN (${UNREAD_BY_LAST_JOB}) OR samples.position IN (${FAULTY})
      OR ${isIncomplete(caller)} THEN 'QC_FAILED'
    WHEN ${HOLDS_MORE_THAN_READS} THEN 'READY' END`;
}
