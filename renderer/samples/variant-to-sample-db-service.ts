/*
 * Each method hands an endpoint definition and one sample's id to `ApiHttp.call` and returns the
 * result as it is; the service keeps no state.
 */
import { inject, Injectable } from '@angular/core';
import { addToPopulation, getImportedStatus, removeFromPopulation, removeSampleVariants } from '#shared/api/population';
import { ApiHttp } from '../frame/api/api-http';

/** The client of a sample's membership in the in-house variant-to-sample database. */
@Injectable({ providedIn: 'root' })
export class VariantToSampleDbService {
  private readonly http = inject(ApiHttp);

  isImported(id: string) {
    return this.http.call(getImportedStatus, { query: { id } });
  }

  removeSample(request: { id: string; forceFullTableScan: boolean }) {
    // The id travels in the body here, beside the flag, while the other three calls put it in the
    // query.
    return this.http.call(removeSampleVariants, { body: request });
  }

  removeSampleFromPopulation(id: string) {
    return this.http.call(removeFromPopulation, { query: { id } });
  }

  addSampleToPopulation(id: string) {
    return this.http.call(addToPopulation, { query: { id }, body: {} });
  }
}
