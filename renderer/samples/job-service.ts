import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { EMPTY, expand, type Observable, of, retry, switchMap, throwError, timer } from 'rxjs';
import { cancelJob, getJob, listJobs, submitJob } from '#shared/api/jobs';
import type { OrchestratorJobStatus } from '#shared/enumerations';
import { isJobActive, type OrchestratorJob, PIPELINE_TYPES, type PipelineType } from '#shared/orchestrator-job';
import { ApiHttp } from '../frame/api/api-http';

/** Of a list with the newest first. */
export function latestJobOf(type: PipelineType, jobs: readonly OrchestratorJob[]): OrchestratorJob | undefined {
  return jobs.find(({ pipelineType }) => pipelineType === type);
}

const POLL_PERIOD_MS = 3000;
/** For a minute, a lost connection is not worth a word. */
const MOST_RETRIES = 20;

/** The service has answered: the sample is gone, or no longer the user's to see. */
const isDenied = (failure: unknown) =>
  failure instanceof HttpErrorResponse && failure.status >= 400 && failure.status < 500;

/** The client of the pipeline runs. */
@Injectable({ providedIn: 'root' })
export class JobService {
  private readonly http = inject(ApiHttp);

  submitJob(type: PipelineType, samplePublicId: string): Observable<void> {
    return this.http.call(submitJob, { body: { job: { type, samplePublicId } } });
  }

  /** Newest first. */
  listJobs(samplePublicId?: string, status?: OrchestratorJobStatus | ''): Observable<{ content: OrchestratorJob[] }> {
    return this.http.call(listJobs, {
      query: { samplePublicId: samplePublicId || undefined, status: status || undefined },
    });
  }

  /** The sample's list, again and again while the latest job of any type is active. */
  followJobs(samplePublicId: string): Observable<{ content: OrchestratorJob[] }> {
    const list = this.listJobs(samplePublicId);
    const next = timer(POLL_PERIOD_MS).pipe(
      switchMap(() => list),
      retry({
        count: MOST_RETRIES,
        delay: (failure: unknown) => (isDenied(failure) ? throwError(() => failure) : of(failure)),
      }),
    );
    const isUnderWay = (jobs: OrchestratorJob[]) => PIPELINE_TYPES.some((type) => isJobActive(latestJobOf(type, jobs)));
    return list.pipe(expand(({ content }) => (isUnderWay(content) ? next : EMPTY)));
  }

  getJob(publicId: string): Observable<OrchestratorJob> {
    return this.http.call(getJob, { params: { id: publicId } });
  }

  cancelJob(publicId: string): Observable<void> {
    return this.http.call(cancelJob, { params: { id: publicId } });
  }
}
