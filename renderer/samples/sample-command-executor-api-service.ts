import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { BodyOf } from '#shared/api/outgoing';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { joinSamples, linkSamples } from '#shared/api/submission';
import { ApiHttp } from '../frame/api/api-http';

/** A command before it is addressed to a sample. */
export type BulkCommand = Omit<BodyOf<typeof executeSampleCommand>, 'sampleId'>;
export type JoinSamplesRequest = BodyOf<typeof joinSamples>;
export type LinkedAnalysisRequest = BodyOf<typeof linkSamples>;

/** The client of commands about one sample, and of new analyses made of existing samples. */
@Injectable({ providedIn: 'root' })
export class SampleCommandExecutorApiService {
  private readonly http = inject(ApiHttp);

  execute(command: BodyOf<typeof executeSampleCommand>): Observable<void> {
    return this.http.call(executeSampleCommand, { body: command });
  }

  join(request: JoinSamplesRequest): Observable<{ id: number }> {
    return this.http.makeSample(joinSamples, request);
  }

  create(request: LinkedAnalysisRequest): Observable<{ id: number }> {
    return this.http.makeSample(linkSamples, request);
  }
}
