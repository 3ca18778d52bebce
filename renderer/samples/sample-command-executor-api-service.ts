import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { executeSampleCommand } from '#shared/api/sample-commands';
import type { SampleCommand } from '#shared/sample-command';
import { ApiHttp } from '../frame/api/api-http';

export interface JoinSamplesRequest {
  /** The first gives the new analysis its name and project. */
  ids: number[];
  newName: string;
  target: string;
  removeSources: boolean;
}

export type LinkedAnalysisRequest = Record<'target' | 'name' | 'projectName' | 'sequencingId', string> &
  (
    | { experimentType: 'TRIO'; childId: number; motherId: number; fatherId: number }
    | { experimentType: 'PAIR'; wildId: number; modifiedId: number }
    | { experimentType: 'JOINT' | 'MULTI'; sampleIds: number[] }
  );

/** The client of commands about one sample, and of new analyses made of existing samples. */
@Injectable({ providedIn: 'root' })
export class SampleCommandExecutorApiService {
  private readonly http = inject(ApiHttp);

  execute(command: SampleCommand): Observable<void> {
    return this.http.call(executeSampleCommand, { body: command });
  }

  join(request: JoinSamplesRequest): Observable<{ id: number }> {
    return this.http.post('/api-x/join', request);
  }

  create(request: LinkedAnalysisRequest): Observable<{ id: number }> {
    return this.http.post('/api2/create-analysis', request);
  }
}
