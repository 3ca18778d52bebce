import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { StructuredQuery } from '#shared/query-model';
import type { ColumnConfig, ColumnTemplate, DistinctValues, ExportFormat, RecordsPage } from '#shared/table-database';
import { ApiHttp } from '../frame/api/api-http';
import { path } from '../frame/api/api-path';

const TEMPLATES = '/api-x/v1/table/column-templates';
const table = (sampleId: string) => path`/api-x/v1/sample/${sampleId}/table`;
const records = (sampleId: string) => `${table(sampleId)}/databases/records`;

/** The client of a sample's table databases. */
@Injectable({ providedIn: 'root' })
export class VBrowserService {
  private readonly api = inject(ApiHttp);

  getAllColumnTemplates(): Observable<ColumnTemplate[]> {
    return this.api.get(TEMPLATES);
  }

  getColumnTemplate(key: string): Observable<ColumnTemplate> {
    return this.api.get(TEMPLATES + path`/${key}`);
  }

  getColumnTemplatesByKeys(keys: readonly string[]): Observable<ColumnTemplate[]> {
    return this.api.get(`${TEMPLATES}/by-keys`, { params: { keys: keys.join(',') } });
  }

  getDatabaseColumns(sampleId: string, databaseId: string): Observable<ColumnConfig> {
    return this.api.get(`${table(sampleId)}/databases/columns`, { params: { databaseId } });
  }

  searchRecords(sampleId: string, query: StructuredQuery, databaseId: string): Observable<RecordsPage> {
    return this.api.post(`${records(sampleId)}/search`, query, { params: { databaseId } });
  }

  /** The body of a failure arrives as raw bytes too. */
  exportRecords(
    sampleId: string,
    query: StructuredQuery,
    databaseId: string,
    format: ExportFormat,
    force = false,
  ): Observable<Blob> {
    return this.api.postForBlob(`${records(sampleId)}/export-${format}`, query, { params: { databaseId, force } });
  }

  /** The complete row, whichever columns the query allows. */
  getRecordByRowId(
    sampleId: string,
    { conditions, offset, orderByColumns }: StructuredQuery,
    databaseId: string,
    rowId: number,
  ): Observable<RecordsPage> {
    const body = { conditions, offset, orderByColumns };
    return this.api.post(`${records(sampleId)}/by-row-id`, body, { params: { databaseId, rowId } });
  }

  getDistinctValues(
    sampleId: string,
    databaseId: string,
    column: string,
    maxDistinctValues = 100,
  ): Observable<DistinctValues> {
    return this.api.post(
      `${records(sampleId)}/distinct-values`,
      {},
      { params: { databaseId, column, maxDistinctValues } },
    );
  }

  getDistinctValuesFiltered(
    sampleId: string,
    query: StructuredQuery,
    databaseId: string,
    column: string,
    maxDistinctValues = 100,
  ): Observable<unknown> {
    const params = { databaseId, column, maxDistinctValues };
    return this.api.post(`${records(sampleId)}/distinct-values-filtered`, query, { params });
  }

  schema(sampleId: string, file: string): Observable<unknown> {
    return this.api.get(`${table(sampleId)}/schema`, { params: { file } });
  }

  vars(sampleId: string, body: unknown, file: string): Observable<unknown> {
    return this.api.post(`${table(sampleId)}/vars`, body, { params: { file } });
  }
}
