import { sql, type Sql } from '../database/sql.ts';

/** Whether the row of `samples` lists one of these files. */
export function holdsOneOf(fileIds: string[]): Sql {
  if (fileIds.length === 0) return sql`FALSE`;
  return sql`samples.position IN (
    SELECT sampleId FROM sample_holdings WHERE fileId IN (SELECT value FROM json_each(${JSON.stringify(fileIds)})))`;
}

/** Of a row of `samples`: without a file, and none is on its way. */
export const IS_EMPTY = sql`(samples.files = '[]' AND NOT EXISTS (
  SELECT 1 FROM awaited_files WHERE sampleId = samples.position AND receiverPid NOT NULL))`;
