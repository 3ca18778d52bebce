/*
 * Offers the shared organizations endpoint as an injectable service, with one instance for the
 * whole application and the request itself left to `ApiHttp`.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { listMyShortNames } from '#shared/api/organizations';
import { ApiHttp } from '../../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class OrganizationApiService {
  private readonly http = inject(ApiHttp);

  /** The short names of the user's organisations. */
  ids(): Observable<string[]> {
    return this.http.call(listMyShortNames);
  }
}
