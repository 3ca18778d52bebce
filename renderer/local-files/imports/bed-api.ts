import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { BigBedWindowRequest, LocalImportStatus, RegionRequest, RegionScope } from '#shared/local-import';
import { ImportApi } from './import-api';

@Injectable({ providedIn: 'root' })
export class BedApi extends ImportApi {
  protected readonly resource = 'local-beds';
  protected readonly databasePrefix = 'local-bed:';

  loadRegion(importId: string, region: RegionRequest): Observable<RegionScope> {
    return this.api.post(`${this.importPath(importId)}/regions`, region);
  }

  loadBigBedWindow(importId: string, window: BigBedWindowRequest): Observable<RegionScope> {
    return this.api.post(`${this.importPath(importId)}/windows`, window);
  }

  materializeFullCache(importId: string): Observable<LocalImportStatus> {
    return this.api.post(`${this.importPath(importId)}/materialize`, {});
  }
}
