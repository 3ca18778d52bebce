/*
 * Adds to the shared import calls those for loading regions, bigBed windows and the full cache of
 * a BED import.
 */
import { Injectable } from '@angular/core';
import { loadBigBedWindow, loadRegion, materializeImport } from '#shared/api/imports';
import type { BedFieldDescriptor, BigBedRow, RegionRequest } from '#shared/local-import';
import { ImportApi } from './import-api';

export interface BigBedWindowRequest extends RegionRequest {
  fields: BedFieldDescriptor[];
  rows: BigBedRow[];
}

@Injectable({ providedIn: 'root' })
export class BedApi extends ImportApi {
  /**
   * The base class reads this only inside its methods, because its own fields are initialised
   * before this one.
   */
  protected readonly kind = 'bed';

  loadRegion(id: string, region: RegionRequest) {
    return this.api.call(loadRegion(this.kind), { params: { id }, body: region });
  }

  loadBigBedWindow(id: string, window: BigBedWindowRequest) {
    return this.api.call(loadBigBedWindow, { params: { id }, body: window });
  }

  materializeFullCache(id: string) {
    return this.api.call(materializeImport(this.kind), { params: { id } });
  }
}
