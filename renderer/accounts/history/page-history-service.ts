/*
 * Sends the two history requests, visited variants and API statistics, through the shared HTTP
 * wrapper, with the optional account and IP address passed along as query parameters.
 */
import { inject, Injectable } from '@angular/core';
import { getApiStatistics } from '#shared/api/usage';
import { listVisits } from '#shared/api/visits';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';

@Injectable({ providedIn: 'root' })
export class PageHistoryService {
  private readonly http = inject(HttpClientWrapperService);

  visits(accountId?: number) {
    return this.http.call(listVisits, { query: { accountId } });
  }

  apiStatistics(accountId?: number, ip?: string) {
    return this.http.call(getApiStatistics, { query: { accountId, ip } });
  }
}
