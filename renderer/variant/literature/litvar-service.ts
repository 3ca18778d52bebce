/*
 * Sends the publication requests of the literature list: by rs number, by a list of PubMed ids, or
 * by the variant itself with paging.
 */
import { inject, Injectable } from '@angular/core';
import type { BodyOf } from '#shared/api/outgoing';
import {
  findPublicationsByRs,
  findPublicationsByVariant,
  findPublicationsWithoutVariant,
  getPublications,
  type PubmedId,
} from '#shared/api/publications';
import { ApiHttp } from '../../frame/api/api-http';

export const PUBLICATIONS_PER_PAGE = 100;

@Injectable({ providedIn: 'root' })
export class LitvarService {
  private readonly http = inject(ApiHttp);

  fetch2(rs?: string | number) {
    return this.http.call(findPublicationsByRs, { query: { rs: String(rs ?? '') } });
  }

  fetchPubmedsByIds(ids: readonly PubmedId[]) {
    return this.http.call(getPublications, { body: ids });
  }

  /**
   * The place goes into the query in both cases, with empty texts for what is absent. Only a given
   * variant is also sent whole, as the body, and that decides which endpoint is called.
   */
  fetchByVariant(variant?: BodyOf<typeof findPublicationsByVariant>, page = 1, size = PUBLICATIONS_PER_PAGE) {
    const { chr = '', pos = '', ref = '', alt = '' } = variant ?? {};
    const query = { chr, pos: String(pos), ref, alt, page, size };
    return variant
      ? this.http.call(findPublicationsByVariant, { query, body: variant })
      : this.http.call(findPublicationsWithoutVariant, { query });
  }
}
