/*
 * Binds the shared annotation endpoints to ApiHttp, adding the import's id as a path parameter
 * and, to start a job, the chosen sources as the body. It neither caches nor polls, so following a
 * job means asking for its status again.
 */
import { inject, Injectable } from '@angular/core';
import type { AnnotationSourceSelection } from '#shared/annotation';
import { annotateImport, getAnnotationCatalog, getAnnotationJob, getAnnotationLayers } from '#shared/api/annotations';
import { ApiHttp } from '../../../frame/api/api-http';

interface AnnotateRequest {
  sources: AnnotationSourceSelection[];
}

@Injectable({ providedIn: 'root' })
export class AnnotationApi {
  private readonly api = inject(ApiHttp);

  getCatalog() {
    return this.api.call(getAnnotationCatalog);
  }

  annotate(id: string, request: AnnotateRequest) {
    return this.api.call(annotateImport, { params: { id }, body: request });
  }

  getJobStatus(id: string) {
    return this.api.call(getAnnotationJob, { params: { id } });
  }

  getLayers(id: string) {
    return this.api.call(getAnnotationLayers, { params: { id } });
  }
}
