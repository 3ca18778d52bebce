import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import {
  getGeneGenes,
  getHpoGenes,
  getMondoGenes,
  getPanelAppGenes,
  listTermSources,
  suggestTerms,
} from '#shared/api/terms';
import { ApiHttp } from '../../frame/api/api-http';

/** The client of the terms and their genes. */
@Injectable({ providedIn: 'root' })
export class GenePanelBuilderService {
  private readonly http = inject(ApiHttp);

  autosuggest(q: string, excludeEmptyResults: boolean, limit?: number) {
    return firstValueFrom(this.http.call(suggestTerms, { query: { q, excludeEmptyResults, limit } }));
  }

  sources() {
    return firstValueFrom(this.http.call(listTermSources));
  }

  getHpoGenes(termId: string) {
    return firstValueFrom(this.http.call(getHpoGenes, { params: { termId } }));
  }

  getMondoGenes(termId: string) {
    return firstValueFrom(this.http.call(getMondoGenes, { params: { termId } }));
  }

  getPanelAppGenes(number: number) {
    return firstValueFrom(this.http.call(getPanelAppGenes, { params: { number } }));
  }

  getGeneGenes(number: number) {
    return firstValueFrom(this.http.call(getGeneGenes, { params: { number } }));
  }
}
