import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { renderReportTemplate, renderSampleReport, renderSampleReportById } from '#shared/api/reports';
import { ApiHttp } from '../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class ReportTemplateService {
  private readonly http = inject(ApiHttp);

  /** A template that is not stored, filled with an example patient. */
  renderSample(template: File): Observable<Blob> {
    return this.http.call(renderSampleReport, { body: { template } });
  }

  renderSampleById(id: string): Observable<Blob> {
    return this.http.call(renderSampleReportById, { params: { id } });
  }

  /** The stored DOCX template, filled with the data by the server. */
  renderWithData(templateId: string, data: object): Observable<Blob> {
    return this.http.call(renderReportTemplate, { params: { id: templateId }, body: { data } });
  }
}
