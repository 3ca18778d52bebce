import { inject, Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { deleteFilterPreset, getFilterPresets, saveFilterPreset } from '#shared/api/presets';
import type { FilterPreset } from '#shared/filter-preset';
import { ApiHttp } from '../../frame/api/api-http';

/** The client of the filter presets resource. */
@Injectable({ providedIn: 'root' })
export class SavedSqlQueryService {
  private readonly api = inject(ApiHttp);

  createSqlQuery(preset: FilterPreset | null | undefined): Observable<unknown> {
    if (!preset) throw new Error('SQL query cannot be null or undefined');
    return this.api.call(saveFilterPreset, { body: preset });
  }

  /** The server stores a preset under its id, so a renamed one is a new one and the old one stays. */
  updateSqlQuery(preset: FilterPreset | null | undefined): Observable<unknown> {
    return this.createSqlQuery(preset);
  }

  getSqlQueryById(id: string): Observable<FilterPreset | undefined> {
    return this.api.call(getFilterPresets, { query: { id } }).pipe(map((answer) => [answer].flat()[0]));
  }

  getAllSqlQueries(page = 0, pageSize = 100): Observable<FilterPreset[]> {
    return this.api.call(getFilterPresets, { query: { page, pageSize } }).pipe(map((answer) => [answer].flat()));
  }

  deleteSqlQuery(id: string): Observable<unknown> {
    return this.api.call(deleteFilterPreset, { query: { id } });
  }
}
