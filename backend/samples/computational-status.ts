import { sql, type Sql } from '../database/sql.ts';
import type { FileImport } from '../files/imports/file-import.ts';

/** One state in two spellings: the list and its filter use the codes, details and suggestions the texts. */
export const STATUS_TEXTS = { IN_COMPUTE: 'Running', QC_FAILED: 'Failed', READY: 'Finished' } as const;

export type StatusCode = keyof typeof STATUS_TEXTS;

/** The code of a row of `samples`, from its jobs and from those of the open files that are the sample's. */
export function statusCode(open: FileImport[]): Sql {
  const statuses = open.map((one) => ({ ...one.status(one.fileId), fileId: one.fileId }));
  const running = statuses.filter(({ phase }) => phase);
  const failed = statuses.filter(({ state }) => state === 'FAILED' || state === 'INDEXING_FAILED');
  return sql`CASE
    WHEN ${holdsOneOf(running)} OR samples.position IN (SELECT sampleId FROM jobs WHERE isActive) THEN 'IN_COMPUTE'
    WHEN ${holdsOneOf(failed)} THEN 'QC_FAILED' ELSE 'READY' END`;
}

/** Searches the list of files as a text, which is many times faster than parsing that of every sample. */
function holdsOneOf(files: { fileId: string }[]): Sql {
  if (files.length === 0) return sql`FALSE`;
  const members = files.map(({ fileId }) => `"id":${JSON.stringify(fileId)}`);
  return sql`EXISTS (SELECT 1 FROM json_each(${JSON.stringify(members)}) WHERE instr(samples.files, value))`;
}
