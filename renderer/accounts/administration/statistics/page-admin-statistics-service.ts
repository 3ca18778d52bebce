/*
 * Turns a range of days into the two statistics calls, one for API usage and one for counts of an
 * audit event. It keeps no state; callers subscribe to what it returns.
 */
import { inject, Injectable } from '@angular/core';
import { getEventCounts, getUsageStatistics } from '#shared/api/usage';
import type { AuditEventType } from '#shared/enumerations';
import { HttpClientWrapperService } from '../../../frame/api/http-client-wrapper-service';

@Injectable({ providedIn: 'root' })
export class PageAdminStatisticsService {
  private readonly http = inject(HttpClientWrapperService);

  /**
   * topLimit is sent as 10 unless the caller names another.
   */
  usage(from: string, to: string, topLimit = 10) {
    return this.http.call(getUsageStatistics, { query: { from, to, topLimit } });
  }

  eventCounts(type: AuditEventType, from: string, to: string) {
    return this.http.call(getEventCounts, { query: { type, from, to } });
  }
}
