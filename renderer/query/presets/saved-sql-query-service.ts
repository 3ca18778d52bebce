import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { FilterPreset } from '#shared/filter-preset';
import { ApiHttp } from '../../frame/api/api-http';

const RESOURCE = '/api-x/sql-queries';

/** The client of the filter presets resource. */
@Injectable({ providedIn: 'root' })
export class SavedSqlQueryService {
  private readonly api = inject(ApiHttp);

  createSqlQuery(preset: FilterPreset | null | undefined): Observable<unknown> {
    if (!preset) throw new Error('SQL query cannot be null or undefined');
    return this.api.post(RESOURCE, preset);
  }

  /** The server stores a preset under its id, so a renamed one is a new one and the old one stays. */
  updateSqlQuery(preset: FilterPreset | null | undefined): Observable<unknown> {
    return this.createSqlQuery(preset);
  }

  getSqlQueryById(id: string): Observable<FilterPreset> {
    return this.api.get(RESOURCE, { params: { id } });
  }

  getAllSqlQueries(page = 0, pageSize = 100): Observable<FilterPreset[]> {
    return this.api.get(RESOURCE, { params: { page, pageSize } });
  }

  deleteSqlQuery(id: string): Observable<unknown> {
    return this.api.delete(RESOURCE, { params: { id } });
  }
}
