import { inject, Injectable } from '@angular/core';
import { getGene } from '#shared/api/genes';
import type { GenomeVersion } from '#shared/enumerations';
import { ApiHttp } from './api-http';
import { path } from './api-path';
import type { Gene } from '#shared/genome-records';
import { HttpClientWrapperService } from './http-client-wrapper-service';

export type ClinvarVariant = Record<string, unknown>;

export interface GenePage {
  title?: string;
  userQuery?: string;
  description?: string;
  canonicalUrl?: string;
  redirectUrl?: string;
  gene?: Gene;
  clinvarAnnotations?: ClinvarVariant[];
}

export interface PenetranceEvidence {
  id?: number;
  incompletePenetrance: boolean;
  level?: string;
  pmids?: number[];
  comment?: string;
  accountId?: number;
}

const options = { withCredentials: true };

@Injectable({ providedIn: 'root' })
export class PageGeneService {
  private readonly wrapper = inject(HttpClientWrapperService);
  private readonly http = inject(ApiHttp);

  search(q: string) {
    return this.wrapper.get<GenePage>({ endpoint: 'api-x/gene', params: { q }, options });
  }

  listGeneseByPrefix(q: string) {
    return this.wrapper.get<string[]>({ endpoint: 'api-x/genesByPrefix', params: { q }, options });
  }

  geneDetails(symbol: string, hgncNumber?: number) {
    return this.wrapper.call(getGene, { params: { key: hgncNumber === undefined ? symbol : `HGNC:${hgncNumber}` } });
  }

  geneVariants(gene: string, page: number) {
    return this.http.get<ClinvarVariant[]>('/api-x/gene/variants', { params: { gene, page } });
  }

  geneVariantsByIds(ids: readonly (string | number)[], gene: string) {
    return this.http.post<ClinvarVariant[]>('/api-x/gene/variants_by_ids', ids, { params: { gene } });
  }

  getEvidences(hgncId: number) {
    return this.http.get<PenetranceEvidence[]>(path`/api-x/gene/${hgncId}/penetrance-evidence`);
  }

  createEvidence(hgncId: number, evidence: PenetranceEvidence) {
    return this.http.post(path`/api-x/gene/${hgncId}/penetrance-evidence`, evidence);
  }

  updateEvidence(hgncId: number, evidenceId: number, evidence: PenetranceEvidence) {
    return this.http.put(path`/api-x/gene/${hgncId}/penetrance-evidence/${evidenceId}`, evidence);
  }

  deleteEvidence(hgncId: number, evidenceId: number) {
    return this.http.delete(path`/api-x/gene/${hgncId}/penetrance-evidence/${evidenceId}`);
  }

  clinvarByTranscript(transcript: string, genome: GenomeVersion = 'hg38') {
    return this.http.post<ClinvarVariant[]>('/api-x/clinvar/by-transcript', null, { params: { transcript, genome } });
  }
}
