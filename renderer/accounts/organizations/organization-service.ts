/*
 * Turns each organization request into one `ApiHttp` call, pairing a shared endpoint definition
 * with its path parameters, query and body. It stores no records and passes on the result of the
 * call as it is, so callers hold what comes back.
 */
import { inject, Injectable } from '@angular/core';
import {
  changeOrganizationHead,
  getOrganizationForEdit,
  getOrganizationSummary,
  leaveOrganization,
  patchOrganizationStaff,
  saveOrganization,
} from '#shared/api/organizations';
import type { BodyOf } from '#shared/api/outgoing';
import { ApiHttp } from '../../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class OrganizationService {
  private readonly http = inject(ApiHttp);

  getOrganizationByShortName(shortName: string) {
    return this.http.call(getOrganizationSummary, { query: { shortName } });
  }

  getOrganizationForEdit(id: number) {
    return this.http.call(getOrganizationForEdit, { query: { id } });
  }

  /** Creates one when the record has no id. */
  updateOrganization(record: BodyOf<typeof saveOrganization>) {
    return this.http.call(saveOrganization, { query: { id: record.id }, body: record });
  }

  /**
   * Takes the difference rather than the whole list: an address in neither array is not mentioned
   * to the server.
   */
  patchStaff(id: number, add: string[], remove: string[]) {
    return this.http.call(patchOrganizationStaff, { params: { id }, body: { add, remove } });
  }

  leave(id: number, nextHeadId: number | undefined) {
    return this.http.call(leaveOrganization, { params: { id }, query: { nextHeadId } });
  }

  /** `seen` is the address that stood there. */
  changeHeadEmail(id: number, newHeadEmail: string, seen?: string) {
    const body = { newHeadEmail, seen: { newHeadEmail: seen } };
    return this.http.call(changeOrganizationHead, { params: { id }, body });
  }
}
