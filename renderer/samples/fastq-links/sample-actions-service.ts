/*
 * Asks the API for a link to a sample's FASTQ files; the shared endpoint definition also gives the
 * type of the body, so the two cannot drift apart.
 */
import { inject, Injectable } from '@angular/core';
import type { BodyOf } from '#shared/api/outgoing';
import { generateFastqLink } from '#shared/api/sample-files';
import { ApiHttp } from '../../frame/api/api-http';

export type FastqLinkRequest = BodyOf<typeof generateFastqLink>;

@Injectable({ providedIn: 'root' })
export class SampleActionsService {
  private readonly http = inject(ApiHttp);

  generateFastqLink(sampleId: string, body: FastqLinkRequest) {
    return this.http.call(generateFastqLink, { params: { sampleId }, body });
  }
}
