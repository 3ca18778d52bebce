/*
 * Sends a variant search and the record of a visit through the shared HTTP wrapper. The search
 * renames the caller's query to the endpoint's q and fills in hg38 and germline where genome or
 * mode is undefined.
 */
import { inject, Injectable } from '@angular/core';
import type { BodyOf, QueryOf } from '#shared/api/outgoing';
import { searchVariant } from '#shared/api/variants';
import { markVisit } from '#shared/api/visits';
import { HttpClientWrapperService } from './http-client-wrapper-service';

export type VariantSearchRequest = Omit<QueryOf<typeof searchVariant>, 'q'> & { query: string };

@Injectable({ providedIn: 'root' })
export class PageVariantService {
  private readonly http = inject(HttpClientWrapperService);

  search({ query, genome = 'hg38', mode = 'germline', ...request }: VariantSearchRequest) {
    // Fields are copied by name, so a new one in the request type reaches the server only once it
    // is added here. An empty classificationTree or classificationVersion becomes undefined.
    return this.http.call(searchVariant, {
      query: {
        q: query,
        genome,
        transcript: request.transcript,
        annotator: request.annotator,
        mode,
        variantsListsToCheck: request.variantsListsToCheck,
        genesListsToCheck: request.genesListsToCheck,
        classificationTree: request.classificationTree || undefined,
        classificationVersion: request.classificationVersion || undefined,
      },
    });
  }

  markVisit(visit: BodyOf<typeof markVisit>) {
    return this.http.call(markVisit, { body: visit });
  }
}
