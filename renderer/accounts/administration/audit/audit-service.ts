/*
 * Sends audit searches to the backend, with the request's type taken from the shared endpoint
 * description so that the two cannot drift apart.
 */
import { inject, Injectable } from '@angular/core';
import { searchAuditEvents } from '#shared/api/audit-log';
import type { BodyOf } from '#shared/api/outgoing';
import { ApiHttp } from '../../../frame/api/api-http';

export type AuditEventSearchRequest = BodyOf<typeof searchAuditEvents>;

@Injectable({ providedIn: 'root' })
export class AuditService {
  private readonly http = inject(ApiHttp);

  searchAuditEvents(body: AuditEventSearchRequest) {
    return this.http.call(searchAuditEvents, { body });
  }
}
