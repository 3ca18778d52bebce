import { inject, Injectable } from '@angular/core';
import { type Observable, of, switchMap, throwError } from 'rxjs';
import { deleteViewPreset, getViewPreset, listViewPresets, saveViewPreset } from '#shared/api/presets';
import type { ViewPreset } from '#shared/view-preset';
import { ApiHttp } from '../../frame/api/api-http';

const PAGE_SIZE = 10;

/** The client of the view presets resource. */
@Injectable({ providedIn: 'root' })
export class SavedColumnsService {
  private readonly api = inject(ApiHttp);

  createSelectedColumns(preset: ViewPreset | null | undefined): Observable<unknown> {
    if (!preset) return throwError(() => new Error('Selected columns cannot be null or undefined'));
    return this.api.call(saveViewPreset, { body: preset });
  }

  /** The record's id decides which one the server writes, so a renamed preset is a new one. */
  updateSelectedColumns(preset: ViewPreset | null | undefined): Observable<unknown> {
    return this.createSelectedColumns(preset);
  }

  /** One page only; `getEveryViewPreset` reads them all. */
  getAllSelectedColumns(page = 0, pageSize = PAGE_SIZE): Observable<ViewPreset[]> {
    return this.api.call(listViewPresets, { query: { page, pageSize } });
  }

  getEveryViewPreset(): Observable<ViewPreset[]> {
    return this.readFrom(0, []);
  }

  getSelectedColumnsById(id: string): Observable<ViewPreset> {
    return this.api.call(getViewPreset, { query: { id } });
  }

  deleteSelectedColumns(id: string): Observable<unknown> {
    return this.api.call(deleteViewPreset, { query: { id } });
  }

  private readFrom(page: number, known: ViewPreset[]): Observable<ViewPreset[]> {
    return this.getAllSelectedColumns(page).pipe(
      switchMap((presets) => {
        // A server that ignores paging answers the same list for ever.
        const fresh = presets.filter((preset) => !known.some(({ fullName }) => fullName === preset.fullName));
        const all = [...known, ...fresh];
        return presets.length < PAGE_SIZE || fresh.length === 0 ? of(all) : this.readFrom(page + 1, all);
      }),
    );
  }
}
