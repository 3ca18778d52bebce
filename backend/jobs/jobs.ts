import { randomUUID } from 'node:crypto';
import type { OrchestratorJobStatus, SampleEventType } from '#shared/enumerations';
import { isJobActive, type OrchestratorJob } from '#shared/orchestrator-job';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { LOCAL_OWNER_ID, ofReadableSample } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import type { SampleEvents } from '../samples/sample-events.ts';
import type { LocalSample } from '../samples/local-sample.ts';
import type { RunningServices } from '../running-services.ts';

export const SERVICE_ENDED = 'Mirevo was closed before this job had ended. Run it again.';

export type Outcome = { status: 'SUCCEEDED' } | { status: 'FAILED'; errorMessage: string; hasUnreadFile?: boolean };

type JobState = Pick<OrchestratorJob, 'status' | 'errorMessage'> & { hasUnreadFile?: boolean };

const ENDINGS: Record<Outcome['status'], [SampleEventType, string]> = {
  SUCCEEDED: ['job_succeeded', 'Annotation finished.'],
  FAILED: ['job_failed', 'Annotation failed.'],
};

/** An administrator also watches over the other accounts' jobs. Those on a desktop's own files stay on that desktop. */
function watchedBy(caller: Caller): Sql {
  const isAdministrator = caller.rights.includes('administrator');
  const theirs = ofReadableSample(caller, sql`jobs.sampleId`);
  return isAdministrator ? sql`(${theirs} OR ownerId <> ${LOCAL_OWNER_ID})` : theirs;
}

/** The record of every job. A job belongs to whom its sample belongs. */
export class Jobs {
  private readonly database: Database;
  private readonly events: SampleEvents;
  private readonly services: RunningServices;

  constructor(database: Database, events: SampleEvents, services: RunningServices) {
    this.database = database;
    this.events = events;
    this.services = services;
  }

  /** Newest first. */
  list(caller: Caller, sample?: LocalSample, status?: OrchestratorJobStatus): OrchestratorJob[] {
    const ofSample = sample ? sql`sampleId = ${sample.id}` : sql`TRUE`;
    return this.select(sql`${watchedBy(caller)} AND ${ofSample} AND ${status ? sql`status = ${status}` : sql`TRUE`}`);
  }

  get(caller: Caller, publicId: string): OrchestratorJob {
    return found(this.select(sql`${watchedBy(caller)} AND publicId = ${publicId}`)[0], 'The job');
  }

  isCancelled(publicId: string): boolean {
    return this.select(sql`publicId = ${publicId} AND status = 'CANCELLED'`).length > 0;
  }

  /** Returns the new job's id. */
  queueAnnotation(caller: Caller, sample: LocalSample): string {
    return this.database.atomically(() => {
      if (this.select(sql`sampleId = ${sample.id} AND pipelineType = 'ANNOTATE' AND isActive`).length > 0) {
        throw new HttpError(409, 'This sample is already being annotated.');
      }
      const [publicId, now] = [randomUUID(), new Date().toISOString()];
      this.database.run`
        INSERT INTO jobs (publicId, ownerId, sampleId, pipeline, pipelineType, status, runnerPid, createdAt, updatedAt)
        SELECT ${publicId}, ownerId, position, 'local-annotation', 'ANNOTATE', 'QUEUED', ${process.pid}, ${now}, ${now}
        FROM samples WHERE position = ${sample.id}`;
      this.events.add(caller, sample, 'job_queued', 'Annotation was requested.');
      const metadata = { sampleId: sample.id };
      audit(this.database, caller, { type: 'JOB_SUBMITTED', subject: { type: 'JOB', id: publicId }, metadata });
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

  cancel(caller: Caller, publicId: string): void {
    this.database.atomically(() => {
      if (!isJobActive(this.get(caller, publicId))) throw new HttpError(409, 'This job has already ended.');
      const sample = this.update(publicId, { status: 'CANCELLED' });
      if (sample) this.events.add(caller, sample, 'job_cancelled', 'Annotation was cancelled.');
      const metadata = { sampleId: sample?.id };
      audit(this.database, caller, { type: 'JOB_CANCELLED', subject: { type: 'JOB', id: publicId }, metadata });
    });
  }

  /** For the start of the service: nothing else would ever end what a run that is gone has left active. */
  failAbandoned(): void {
    const active = this.database.all<{ publicId: string; runnerPid?: number }>`
      SELECT publicId, runnerPid FROM jobs WHERE isActive ORDER BY position DESC`;
    for (const { publicId, runnerPid } of active) {
      // Another service on the same data may be at it.
      const isGone = runnerPid === undefined || !this.services.isOther(runnerPid);
      if (isGone) this.end(publicId, { status: 'FAILED', errorMessage: SERVICE_ENDED });
    }
  }

  /** Returns the job's sample, unless the job was cancelled: that is its last word. */
  private update(publicId: string, { status, errorMessage, hasUnreadFile = false }: JobState) {
    return this.database.get<{ id: number }>`
      UPDATE jobs SET status = ${status}, errorMessage = ${errorMessage}, updatedAt = ${new Date().toISOString()},
        hasUnreadFile = ${Number(hasUnreadFile)}
      WHERE publicId = ${publicId} AND status <> 'CANCELLED' RETURNING sampleId AS id`;
  }

  /** A duration is read up to `updatedAt`, or without it up to now: so an active job has none. */
  private select(condition: Sql): OrchestratorJob[] {
    return this.database.all`
      SELECT publicId, status, pipeline, pipelineType, 0 AS retryCount, createdAt, errorMessage,
        iif(isActive, NULL, updatedAt) AS updatedAt,
        (SELECT samples.publicId FROM samples WHERE samples.position = sampleId) AS primarySamplePublicId
      FROM jobs WHERE ${condition} ORDER BY position DESC`;
  }
}
