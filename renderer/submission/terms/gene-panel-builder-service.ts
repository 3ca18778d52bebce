import { inject, Injectable } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import {
  getGeneGenes,
  getHpoGenes,
  getMondoGenes,
  getPanelAppGenes,
  listTermSources,
  suggestTerms,
} from '#shared/api/terms';
import { ApiHttp } from '../../frame/api/api-http';

/** A pasted panel asks for thousands of genes, and a browser refuses what goes far beyond this. */
const MOST_AT_ONCE = 20;

/** The client of the terms and their genes. */
@Injectable({ providedIn: 'root' })
export class GenePanelBuilderService {
  private readonly http = inject(ApiHttp);
  private readonly waiting: (() => void)[] = [];
  private underWay = 0;

  /** With `orNearest` it is for a list to choose from, and never for what is taken without being looked at. */
  autosuggest(q: string, excludeEmptyResults: boolean, limit?: number, orNearest?: boolean) {
    return this.inTurn(() => this.http.call(suggestTerms, { query: { q, excludeEmptyResults, limit, orNearest } }));
  }

  sources() {
    return this.inTurn(() => this.http.call(listTermSources));
  }

  getHpoGenes(termId: string) {
    return this.inTurn(() => this.http.call(getHpoGenes, { params: { termId } }));
  }

  getMondoGenes(termId: string) {
    return this.inTurn(() => this.http.call(getMondoGenes, { params: { termId } }));
  }

  getPanelAppGenes(number: number) {
    return this.inTurn(() => this.http.call(getPanelAppGenes, { params: { number } }));
  }

  getGeneGenes(number: number) {
    return this.inTurn(() => this.http.call(getGeneGenes, { params: { number } }));
  }

  private async inTurn<Answer>(send: () => Observable<Answer>): Promise<Answer> {
    if (this.underWay < MOST_AT_ONCE) this.underWay++;
    else await new Promise<void>((begin) => this.waiting.push(begin));
    try {
      return await firstValueFrom(send());
    } finally {
      const next = this.waiting.shift();
      if (next) next();
      else this.underWay--;
    }
  }
}
