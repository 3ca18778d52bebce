/*
 * Adds the VCF calls to the shared import ones: region and cache loading, reindexing, the choice
 * of genome, and reads of statistics, header and raw lines. Each method fills in a shared endpoint
 * description and hands it to the base class's api.
 */
import { Injectable } from '@angular/core';
import {
  chooseGenome,
  DEFAULT_PREVIEW_LINES,
  DEFAULT_RANGE_LINES,
  getVcfBodyPreview,
  getVcfHeader,
  getVcfStats,
  loadRegion,
  loadVcfRawRange,
  materializeImport,
  reindexImport,
} from '#shared/api/imports';
import type { GenomeBuild, RegionRequest } from '#shared/local-import';
import { ImportApi } from './import-api';

@Injectable({ providedIn: 'root' })
export class VcfApi extends ImportApi {
  protected readonly kind = 'vcf';

  /**
   * The inner loadRegion is the imported endpoint builder, not this method. The region is sent as
   * given, with no conversion of coordinates.
   */
  loadRegion(id: string, region: RegionRequest) {
    return this.api.call(loadRegion(this.kind), { params: { id }, body: region });
  }

  materializeFullCache(id: string) {
    return this.api.call(materializeImport(this.kind), { params: { id } });
  }

  retryIndexing(id: string) {
    return this.api.call(reindexImport(this.kind), { params: { id } });
  }

  chooseGenome(id: string, genomeBuild: GenomeBuild) {
    return this.api.call(chooseGenome, { params: { id }, body: { genomeBuild } });
  }

  getStats(id: string) {
    return this.api.call(getVcfStats, { params: { id } });
  }

  getHeader(id: string) {
    return this.api.call(getVcfHeader, { params: { id } });
  }

  getBodyPreview(id: string, limit = DEFAULT_PREVIEW_LINES) {
    return this.api.call(getVcfBodyPreview, { params: { id }, query: { limit } });
  }

  /**
   * The limit travels in the query and the region in the body; leaving the limit out applies the
   * shared default.
   */
  loadRawRange(id: string, range: RegionRequest, limit = DEFAULT_RANGE_LINES) {
    return this.api.call(loadVcfRawRange, { params: { id }, query: { limit }, body: range });
  }
}
