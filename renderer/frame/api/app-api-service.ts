/*
 * Sends the app's search through the HTTP wrapper, and words the message for one that failed.
 */
import { inject, Injectable } from '@angular/core';
import { searchEverything } from '#shared/api/variants';
import type { GenomeVersion } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import { HttpClientWrapperService } from './http-client-wrapper-service';

@Injectable({ providedIn: 'root' })
export class AppApiService {
  private readonly http = inject(HttpClientWrapperService);

  search(q: string, genome: GenomeVersion = 'hg38') {
    return this.http.call(searchEverything, { query: { q, genome } });
  }
}

/** Of a search that failed with this body. */
export function contactFailureText(body: unknown): string {
  // An `Error` has a `message` of its own, so it is ruled out here; just a string `message` in
  // another record is added on a second line.
  const reason = isRecord(body) && !(body instanceof Error) && body['message'];
  return 'Error while contacting backend, try again.' + (typeof reason === 'string' ? `\n${reason}` : '');
}
