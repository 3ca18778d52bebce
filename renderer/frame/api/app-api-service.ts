import { inject, Injectable } from '@angular/core';
import type { GenomeVersion, ParsedQueryType } from '#shared/enumerations';
import { HttpClientWrapperService } from './http-client-wrapper-service';

/** What the server made of a search text. A recognised one has the `url` of the page that shows it. */
export interface ParsedQuery {
  type: ParsedQueryType;
  normalizedQuery?: string;
  errorMsg?: string;
  url?: string;
}

@Injectable({ providedIn: 'root' })
export class AppApiService {
  private readonly http = inject(HttpClientWrapperService);

  search(q: string, genome: GenomeVersion = 'hg38') {
    return this.http.get<{ parsedQueries?: ParsedQuery[] } | null>({
      endpoint: 'api-x/search',
      params: { q, genome },
      options: { withCredentials: true },
    });
  }
}
