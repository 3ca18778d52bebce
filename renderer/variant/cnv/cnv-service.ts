/*
 * Sends the three CNV requests: the calls at a range, the annotations of a range and the CNVs that
 * overlap it. Each method picks its query fields from the range and returns a promise.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { annotateCnv, findCnvs, findOverlappingCnvs } from '#shared/api/cnv';
import type { CnvRange } from '#shared/cnv-record';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';

/** Only `annotate` sends the genome: the others take their range for one on hg38. */
@Injectable({ providedIn: 'root' })
export class CnvService {
  private readonly http = inject(HttpClientWrapperService);

  find({ chr, start, end, svtype }: CnvRange) {
    // Subscribing is what sends the request, and a failed one rejects the promise, so callers can
    // use try and catch.
    return firstValueFrom(this.http.call(findCnvs, { query: { chr, start, end, svtype } }));
  }

  annotate({ chr, start, end, genome, svtype }: CnvRange) {
    return firstValueFrom(this.http.call(annotateCnv, { query: { chr, start, end, genome, svtype } }));
  }

  findOverlapping({ chr, start, end, svtype }: CnvRange) {
    return firstValueFrom(this.http.call(findOverlappingCnvs, { query: { chr, start, end, svtype } }));
  }
}
