/*
 * Fetches what a gene's page shows and edits its penetrance evidences. Each method builds one
 * request and returns the result of the HTTP layer as it is, so handling answers and failures is
 * left to the caller. Some requests go through HttpClientWrapperService and the others straight
 * through ApiHttp.
 */
import type { BodyOf } from '#shared/api/outgoing';
import { inject, Injectable } from '@angular/core';
import { getGene, getGenePage, listClinvarByTranscript, listGenesByPrefix } from '#shared/api/genes';
import {
  createPenetranceEvidence,
  deletePenetranceEvidence,
  listPenetranceEvidences,
  updatePenetranceEvidence,
} from '#shared/api/penetrance';
import type { ClinvarGeneVariant, PenetranceEvidence } from '#shared/gene-page';
import { ApiHttp } from './api-http';
import { HttpClientWrapperService } from './http-client-wrapper-service';

@Injectable({ providedIn: 'root' })
export class PageGeneService {
  private readonly wrapper = inject(HttpClientWrapperService);
  private readonly http = inject(ApiHttp);

  search(q: string) {
    return this.wrapper.call(getGenePage, { query: { q } });
  }

  listGeneseByPrefix(q: string) {
    return this.wrapper.call(listGenesByPrefix, { query: { q } });
  }

  /**
   * The HGNC number wins over the symbol when it is given: geneDetails('BRCA1', 1100) asks for the
   * key "HGNC:1100", geneDetails('BRCA1') for "BRCA1".
   */
  geneDetails(symbol: string, hgncNumber?: number) {
    return this.wrapper.call(getGene, { params: { key: hgncNumber === undefined ? symbol : `HGNC:${hgncNumber}` } });
  }

  geneVariants(gene: string, page: number) {
    return this.http.get<ClinvarGeneVariant[]>('/api-x/gene/variants', { params: { gene, page } });
  }

  /**
   * The ids travel in the body and only the gene in the parameters, so a long list doesn't
   * lengthen the address.
   */
  geneVariantsByIds(ids: readonly (string | number)[], gene: string) {
    return this.http.post<ClinvarGeneVariant[]>('/api-x/gene/variants_by_ids', ids, { params: { gene } });
  }

  getEvidences(hgncId: number) {
    return this.http.call(listPenetranceEvidences, { params: { hgncId } });
  }

  createEvidence(hgncId: number, body: PenetranceEvidence) {
    return this.http.make(createPenetranceEvidence, { params: { hgncId }, body });
  }

  /**
   * The evidence is addressed by gene and id together, as in deleteEvidence.
   */
  updateEvidence(hgncId: number, evidenceId: string, body: BodyOf<typeof updatePenetranceEvidence>) {
    return this.http.call(updatePenetranceEvidence, { params: { hgncId, evidenceId }, body });
  }

  deleteEvidence(hgncId: number, evidenceId: string) {
    return this.http.call(deletePenetranceEvidence, { params: { hgncId, evidenceId } });
  }

  clinvarByTranscript(transcript: string, genome = 'hg38') {
    return this.http.call(listClinvarByTranscript, { query: { transcript, genome } });
  }
}
