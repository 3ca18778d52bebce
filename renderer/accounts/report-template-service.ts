import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiHttp } from '../frame/api/api-http';
import { path } from '../frame/api/api-path';

@Injectable({ providedIn: 'root' })
export class ReportTemplateService {
  private readonly http = inject(ApiHttp);

  /** The stored DOCX template, filled with the data by the server. */
  renderWithData(templateId: string, data: object): Observable<Blob> {
    return this.http.postForBlob(path`/api-x/v1/report-templates/${templateId}/render`, { data });
  }
}
