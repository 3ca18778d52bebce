/*
 * Turns calls about a sample's tables into requests, and hands back what the API client returns.
 * The service keeps no state of its own besides that client. Some methods pass a shared endpoint
 * description to `call`, with path parameters, query and body kept apart. The others build their
 * path from the helpers below and use `get` or `post`, where the result type is only declared here
 * or left `unknown`.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import {
  exportRecords,
  getColumnTemplatesByKeys,
  getDatabaseColumns,
  getDistinctValues,
  getRecordByRowId,
  getRecordsByRowIds,
  searchRecords,
} from '#shared/api/tables';
import type { StructuredQuery } from '#shared/query-model';
import type { ColumnTemplate, ExportFormat } from '#shared/table-database';
import { ApiHttp } from '../frame/api/api-http';
import { path } from '../frame/api/api-path';

const TEMPLATES = '/api-x/v1/table/column-templates';
/**
 * The id goes through the `path` tag here once. Longer paths are appended with plain templates, so
 * that it is not treated twice.
 */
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

  getColumnTemplatesByKeys(keys: readonly string[]) {
    // The keys travel as one parameter, `a,b` for two of them, so a key must not hold a comma
    // itself.
    return this.api.call(getColumnTemplatesByKeys, { query: { keys: keys.join(',') } });
  }

  getDatabaseColumns(sampleId: string, databaseId: string) {
    return this.api.call(getDatabaseColumns, { params: { sampleId }, query: { databaseId } });
  }

  searchRecords(sampleId: string, query: StructuredQuery, databaseId: string) {
    return this.api.call(searchRecords, { params: { sampleId }, query: { databaseId }, body: query });
  }

  exportRecords(sampleId: string, query: StructuredQuery, databaseId: string, format: ExportFormat, force = false) {
    // The format selects the endpoint, as `csv` leads to `export-csv`. `force` is sent even when
    // it is false.
    return this.api.call(exportRecords(format), { params: { sampleId }, query: { databaseId, force }, body: query });
  }

  /** The complete row, whichever columns the query allows. */
  getRecordByRowId(
    sampleId: string,
    { conditions, offset, orderByColumns }: StructuredQuery,
    databaseId: string,
    rowId: number,
  ) {
    // `columns` is left out on purpose, as it would limit the row. `pageSize` and `skipCount` are
    // dropped too, while conditions, order and offset still go along.
    const body = { conditions, offset, orderByColumns };
    return this.api.call(getRecordByRowId, { params: { sampleId }, query: { databaseId, rowId }, body });
  }

  getRecordsByRowIds(sampleId: string, databaseId: string, rowIds: number[]) {
    return this.api.call(getRecordsByRowIds, { params: { sampleId }, query: { databaseId }, body: { rowIds } });
  }

  getDistinctValues(sampleId: string, databaseId: string, column: string, maxDistinctValues = 100) {
    return this.api.call(getDistinctValues, { params: { sampleId }, query: { databaseId, column, maxDistinctValues } });
  }

  getDistinctValuesFiltered(
    sampleId: string,
    query: StructuredQuery,
    databaseId: string,
    column: string,
    maxDistinctValues = 100,
  ): Observable<unknown> {
    // These three go into the URL and the whole query becomes the body, so its conditions reach
    // the server unchanged.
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
