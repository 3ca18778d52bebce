import { randomUUID } from 'node:crypto';
import type { OrchestratorJobStatus, SampleEventType } from '#shared/enumerations';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import type { Database } from '../database/database.ts';
import { ownedBy } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { SampleEvents } from '../samples/sample-events.ts';
import type { LocalSample } from '../samples/samples.ts';

export const SERVICE_ENDED = 'Mirevo was closed before this job had ended. Run it again.';

export type Outcome = { status: 'SUCCEEDED' } | { status: 'FAILED'; errorMessage: string };

const ENDINGS: Record<Outcome['status'], [SampleEventType, string]> = {
  SUCCEEDED: ['job_succeeded', 'Annotation finished.'],
  FAILED: ['job_failed', 'Annotation failed.'],
};

/** The record of every job. A job belongs to whom its sample belongs. */
export class Jobs {
  private readonly database: Database;
  private readonly events: SampleEvents;

  constructor(database: Database, events: SampleEvents) {
    this.database = database;
    this.events = events;
  }

  /** Newest first. */
  list(caller: Caller, sample?: LocalSample, status?: OrchestratorJobStatus): OrchestratorJob[] {
    const ofSample = sample ? sql`sampleId = ${sample.id}` : sql`TRUE`;
    return this.select(sql`${ownedBy(caller)} AND ${ofSample} AND ${status ? sql`status = ${status}` : sql`TRUE`}`);
  }

  /** Returns the new job's id. */
  queueAnnotation(caller: Caller, sample: LocalSample): string {
    return this.database.atomically(() => {
      if (this.select(sql`sampleId = ${sample.id} AND pipelineType = 'ANNOTATE' AND isActive`).length > 0) {
        throw new HttpError(409, 'This sample is already being annotated.');
      }
      const [publicId, now] = [randomUUID(), new Date().toISOString()];
      this.database.run`
        INSERT INTO jobs (publicId, ownerId, sampleId, pipeline, pipelineType, status, createdAt, updatedAt)
        SELECT ${publicId}, ownerId, position, 'local-annotation', 'ANNOTATE', 'QUEUED', ${now}, ${now}
        FROM samples WHERE position = ${sample.id}`;
      this.events.add(caller, sample, 'job_queued', 'Annotation was requested.');
      return publicId;
    });
  }

  markRunning(publicId: string): void {
    this.update(publicId, { status: 'RUNNING' });
  }

  end(publicId: string, outcome: Outcome): void {
    const [type, text] = ENDINGS[outcome.status];
    const comment = outcome.status === 'FAILED' ? `${text} ${outcome.errorMessage}` : text;
    this.database.atomically(() => {
      const sample = this.update(publicId, outcome);
      if (sample) this.events.add(undefined, sample, type, comment);
    });
  }

  /**
   * For the start of the service: nothing else would ever end what its last run left active. Should another process
   * on the same data still be at one of them, its outcome replaces this one.
   */
  failAbandoned(): void {
    for (const { publicId } of this.select(sql`isActive`)) {
      this.end(publicId, { status: 'FAILED', errorMessage: SERVICE_ENDED });
    }
  }

  /** Returns the job's sample. */
  private update(publicId: string, { status, errorMessage }: Pick<OrchestratorJob, 'status' | 'errorMessage'>) {
    return this.database.get<{ id: number }>`
      UPDATE jobs SET status = ${status}, errorMessage = ${errorMessage}, updatedAt = ${new Date().toISOString()}
      WHERE publicId = ${publicId} RETURNING sampleId AS id`;
  }

  private select(condition: Sql): OrchestratorJob[] {
    return this.database.all`
      SELECT publicId, status, pipeline, pipelineType, 0 AS retryCount, createdAt, updatedAt, errorMessage,
        (SELECT samples.publicId FROM samples WHERE samples.position = sampleId) AS primarySamplePublicId
      FROM jobs WHERE ${condition} ORDER BY position DESC`;
  }
}
