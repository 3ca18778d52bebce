/*
 * Posts a germline submission through the shared ApiHttp, with the request as the body; the caller
 * gets an Observable and has to handle its failures.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { type ClinvarQuickSubmissionRequest, type ClinvarSubmissionResponse, submitGermline } from '#shared/api/tools';
import { ApiHttp } from '../../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class ClinvarSubmissionService {
  private readonly http = inject(ApiHttp);

  submitGermline(request: ClinvarQuickSubmissionRequest): Observable<ClinvarSubmissionResponse> {
    return this.http.call(submitGermline, { body: request });
  }
}
