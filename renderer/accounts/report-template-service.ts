import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { renderReportTemplate } from '#shared/api/reports';
import { ApiHttp } from '../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class ReportTemplateService {
  private readonly http = inject(ApiHttp);

  /** The stored DOCX template, filled with the data by the server. */
  renderWithData(templateId: string, data: object): Observable<Blob> {
    return this.http.call(renderReportTemplate, { params: { id: templateId }, body: { data } });
  }
}
