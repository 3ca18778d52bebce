/*
 * Sends the typed text and the wanted number of places to `suggestPlaces`. It does not check the
 * text's length; `OriginLocationInput` does.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { type PlaceSuggestion, suggestPlaces } from '#shared/api/places';
import { ApiHttp } from '../../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class GeoNamesService {
  private readonly http = inject(ApiHttp);

  autocomplete(query: string, limit: number): Observable<PlaceSuggestion[]> {
    return this.http.call(suggestPlaces, { query: { q: query, limit } });
  }
}
