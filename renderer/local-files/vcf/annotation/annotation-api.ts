import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { AnnotateRequest, AnnotationCatalogEntry, AnnotationJob, AnnotationLayer } from '#shared/annotation';
import { ApiHttp } from '../../../frame/api/api-http';
import { path } from '../../../frame/api/api-path';

@Injectable({ providedIn: 'root' })
export class AnnotationApi {
  private readonly api = inject(ApiHttp);

  getCatalog(): Observable<AnnotationCatalogEntry[]> {
    return this.api.get('/api-x/v1/desktop/annotations/catalog');
  }

  annotate(importId: string, request: AnnotateRequest): Observable<AnnotationJob> {
    return this.api.post(path`/api-x/v1/desktop/annotations/imports/${importId}/annotate`, request);
  }

  getJobStatus(jobId: string): Observable<AnnotationJob> {
    return this.api.get(path`/api-x/v1/desktop/annotations/jobs/${jobId}/status`);
  }

  getLayers(importId: string): Observable<AnnotationLayer[]> {
    return this.api.get(path`/api-x/v1/desktop/annotations/imports/${importId}/layers`);
  }
}
