import { inject, Injectable } from '@angular/core';
import { getHpoAncestors, getHpoChildren, getHpoTerm, searchHpo } from '#shared/api/terms';
import { ApiHttp } from '../../frame/api/api-http';

/** The client of the Human Phenotype Ontology, whose terms go by the number of their id. */
@Injectable({ providedIn: 'root' })
export class HpoService {
  private readonly http = inject(ApiHttp);

  search(q: string) {
    return this.http.call(searchHpo, { query: { q } });
  }

  loadTermDetails(number: number) {
    return this.http.call(getHpoTerm, { params: { number } });
  }

  getAncestors(number: number) {
    return this.http.call(getHpoAncestors, { params: { number } });
  }

  getChildren(number: number) {
    return this.http.call(getHpoChildren, { params: { number } });
  }
}
