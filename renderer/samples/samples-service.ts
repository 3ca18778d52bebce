/*
 * Turns searches and ids into the query strings that the shared endpoint definitions take, and
 * returns the answers as observables. The list and the details go through `ApiHttp`, and the QC
 * reports through `ApiService`. Nothing is cached here.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { QueryOf } from '#shared/api/outgoing';
import { getAnalysis, listAnalyses } from '#shared/api/samples';
import type { AnalysesListPage, SampleDetails } from '#shared/sample';
import { ApiHttp } from '../frame/api/api-http';
import { ApiService } from '../frame/api/api-service';

type LabelFilter = 'labels' | 'labelsExcluded';
type DateFilter = 'createdBefore' | 'createdAfter';

/**
 * Callers pass labels as arrays and dates as `Date` objects; the endpoint's own types for these
 * four fields are taken out and replaced, and `listAnalyses` converts the values back.
 */
export type AnalysesListQuery = Omit<QueryOf<typeof listAnalyses>, LabelFilter | DateFilter> &
  Partial<Record<LabelFilter, readonly string[]> & Record<DateFilter, Date>>;

/** The client of the samples that the user may see. */
@Injectable({ providedIn: 'root' })
export class SamplesService {
  private readonly http = inject(ApiHttp);
  private readonly api = inject(ApiService);

  listAnalyses(search: AnalysesListQuery): Observable<AnalysesListPage> {
    // The spread must come first, so that the converted fields replace the raw ones. Labels ['a',
    // 'b'] become 'a,b', and an empty array joins to '' and so becomes undefined. `toISOString`
    // writes UTC and throws on an invalid date.
    const query = {
      ...search,
      labels: search.labels?.join(',') || undefined,
      labelsExcluded: search.labelsExcluded?.join(',') || undefined,
      createdBefore: search.createdBefore?.toISOString(),
      createdAfter: search.createdAfter?.toISOString(),
    };
    return this.http.call(listAnalyses, { query });
  }

  getAnalysisDetails(id: string | number): Observable<SampleDetails> {
    return this.http.call(getAnalysis, { query: { id: String(id) } });
  }

  getQcReports(id: string | number) {
    return this.api.getQcReportsForSample(String(id));
  }
}
