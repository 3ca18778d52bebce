import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { cancelJob, getJob, listJobs, submitJob } from '#shared/api/jobs';
import type { OrchestratorJobStatus } from '#shared/enumerations';
import type { OrchestratorJob, PipelineType } from '#shared/orchestrator-job';
import { ApiHttp } from '../frame/api/api-http';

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

  getJob(publicId: string): Observable<OrchestratorJob> {
    return this.http.call(getJob, { params: { id: publicId } });
  }

  cancelJob(publicId: string): Observable<void> {
    return this.http.call(cancelJob, { params: { id: publicId } });
  }
}
