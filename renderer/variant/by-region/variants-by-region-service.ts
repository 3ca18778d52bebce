/*
 * Asks the server which variants the samples carry in a range.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { listVariantsInSamples } from '#shared/api/cnv';
import type { GenomicRange } from '#shared/genome-records';
import { ApiHttp } from '../../frame/api/api-http';

@Injectable({ providedIn: 'root' })
export class VariantsByRegionService {
  private readonly http = inject(ApiHttp);

  find({ chr, start, end }: GenomicRange) {
    // Rounds outwards, so a fractional range loses no base at its edges: 10.4 to 20.2 becomes 10
    // to 21. The start never falls below 0.
    const query = { chr, start: Math.max(0, Math.floor(start)), end: Math.ceil(end) };
    return firstValueFrom(this.http.call(listVariantsInSamples, { query }));
  }
}
