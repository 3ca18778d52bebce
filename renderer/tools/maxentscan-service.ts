/*
 * Sends one sequence as the request body and returns its scores as an observable; no result is
 * kept between calls.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { type MaxentscanScores, scoreSpliceSites } from '#shared/api/tools';
import { ApiHttp } from '../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class MaxentscanService {
  private readonly http = inject(ApiHttp);

  computeMaxentscanForSequence(sequence: string): Observable<MaxentscanScores> {
    return this.http.call(scoreSpliceSites, { body: sequence });
  }
}
