import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  LocalImportStatus,
  RegionRequest,
  RegionScope,
  VcfHeader,
  VcfRawBody,
  VcfStats,
} from '#shared/local-import';
import { ImportApi } from './import-api';

export const DEFAULT_PREVIEW_LINES = 200;
export const DEFAULT_RANGE_LINES = 500;

@Injectable({ providedIn: 'root' })
export class VcfApi extends ImportApi {
  protected readonly resource = 'local-files';
  protected readonly databasePrefix = 'local-vcf:';

  loadRegion(importId: string, region: RegionRequest): Observable<RegionScope> {
    return this.api.post(`${this.importPath(importId)}/regions`, region);
  }

  materializeFullCache(importId: string): Observable<LocalImportStatus> {
    return this.api.post(`${this.importPath(importId)}/materialize`, {});
  }

  retryIndexing(importId: string): Observable<LocalImportStatus> {
    return this.api.post(`${this.importPath(importId)}/reindex`, {});
  }

  getStats(importId: string): Observable<VcfStats> {
    return this.api.get(`${this.importPath(importId)}/stats`);
  }

  getHeader(importId: string): Observable<VcfHeader> {
    return this.api.get(`${this.importPath(importId)}/header`);
  }

  getBodyPreview(importId: string, limit = DEFAULT_PREVIEW_LINES): Observable<VcfRawBody> {
    return this.api.get(`${this.importPath(importId)}/body-preview`, { params: { limit } });
  }

  loadRawRange(importId: string, range: RegionRequest, limit = DEFAULT_RANGE_LINES): Observable<VcfRawBody> {
    return this.api.post(`${this.importPath(importId)}/regions/raw`, range, { params: { limit } });
  }
}
