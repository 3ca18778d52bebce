import type { LastWord } from '#shared/desktop-api';
import type { Database } from '../database/database.ts';
import { sql } from '../database/sql.ts';

/**
 * When somebody last wrote something of the patient whose file it is, and of which sample: in a notebook of a sample that
 * has the file, in one with variants of it, or of the sample itself. Undefined while nobody has.
 */
export function lastWordOn(database: Database, fileId: string): LastWord | undefined {
  const holders = sql`SELECT sampleId FROM sample_holdings WHERE fileId = ${fileId}`;
  return database.get<LastWord>`
    SELECT date, name FROM (
      SELECT date, samplePublicId AS publicId FROM workspace_events
      WHERE workspaceEventType NOT IN ('WORKSPACE_CREATED', 'FILE_ADDED') AND (
        samplePublicId IN (SELECT publicId FROM samples WHERE position IN (${holders}))
        OR workspaceId IN (
          SELECT id FROM workspaces WHERE instr(document, ${fileId}) > 0 AND EXISTS (
            SELECT 1 FROM json_each(document, '$.variants') WHERE value ->> '$.variantRef.sourceId' = ${fileId})))
      UNION ALL
      SELECT document ->> 'date', (SELECT publicId FROM samples WHERE position = sampleId) FROM sample_events
      WHERE sampleId IN (${holders}) AND document ->> 'type' NOT LIKE 'job%')
    JOIN samples USING (publicId) ORDER BY date DESC LIMIT 1`;
}
