/*
 * Pairs hub endpoints with the arguments their callers hold and hands each pair to `ApiHttp.call`,
 * whose result goes back unchanged; it keeps no state of its own. Lookups by owner and name first
 * fold these parts into one id through `databaseId` or `versionId`.
 */
import { inject, Injectable } from '@angular/core';
import * as api from '#shared/api/hub';
import type { BodyOf } from '#shared/api/outgoing';
import { ApiHttp } from '../../frame/api/api-http';
import { databaseId, versionId, type HubId } from './hub-id';

/** The client of the hub, through which all its screens read and write. */
@Injectable({ providedIn: 'root' })
export class HubService {
  private readonly http = inject(ApiHttp);

  save(database: BodyOf<typeof api.saveHubDatabase>) {
    return this.http.call(api.saveHubDatabase, { body: database });
  }

  findById(id: string) {
    return this.http.call(api.findHubDatabase, { query: { id } });
  }

  deleteById(id: string) {
    return this.http.call(api.deleteHubDatabase, { query: { id } });
  }

  findByOwner(owner: string, showAllTypes = false, page = 0, size = 10) {
    return this.http.call(api.listHubDatabasesOf, { params: { owner }, query: { page, size, showAllTypes } });
  }

  /** Its versions, the newest first. */
  findByOwnerAndName(owner: string, name: string) {
    return this.http.call(api.listHubVersions, { query: { id: databaseId({ owner, name }) } });
  }

  /**
   * Goes through `findById`, so a version looked up by its parts and one looked up by its full id
   * send the same request.
   */
  findByOwnerAndNameAndVersion(id: HubId) {
    return this.findById(versionId(id));
  }

  browse(query: BodyOf<typeof api.browseHub>) {
    return this.http.call(api.browseHub, { body: query });
  }

  query(region: BodyOf<typeof api.viewHubRows>) {
    return this.http.call(api.viewHubRows, { body: region });
  }
}
