import { inject, Injectable, signal, type WritableSignal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { DEFAULT_PREVIEW_LINES } from '#shared/api/imports';
import type {
  AnnotationCatalogEntry,
  AnnotationJob,
  AnnotationLayer,
  AnnotationSourceSelection,
} from '#shared/annotation';
import type { RegionRequest, RegionScope, VcfHeader, VcfRawBody, VcfStats } from '#shared/local-import';
import { PollChain } from '../../frame/api/poll-chain';
import { DataStore } from '../../notebook/tables/data-store';
import { ImportFollower, type ImportSource } from '../imports/import-follower';
import { SLOW_POLL_MS } from '../imports/import-status';
import { VcfApi } from '../imports/vcf-api';
import { AnnotationApi } from './annotation/annotation-api';

const JOB_POLL_MS = 2000;

/** Everything that one tab knows about one local VCF. It outlives the tab's editor. */
@Injectable()
export class VcfStore {
  private readonly api = inject(VcfApi);
  private readonly annotationApi = inject(AnnotationApi);
  private readonly table = inject(DataStore);
  private readonly jobPolling = new PollChain();
  private readonly import = new ImportFollower(this.api, {
    kind: 'VCF',
    onStatus: () => void this.loadStats(),
    onCacheReady: () => {
      void this.loadAnnotationLayers();
      // A filter set during the preview has seen only the preview's rows.
      if (this.table.activeDatabaseId() === this.table.fileLocation()) void this.table.fetchRecords();
    },
  });

  private readonly state = {
    regionScope: signal<RegionScope | null>(null),
    stats: signal<VcfStats | null>(null),
    statsLoading: signal(false),
    header: signal<VcfHeader | null>(null),
    headerLoading: signal(false),
    rawBody: signal<VcfRawBody | null>(null),
    rawBodyLoading: signal(false),
    annotationJob: signal<AnnotationJob | null>(null),
    annotationLayers: signal<readonly AnnotationLayer[]>([]),
  };
  /** What the held statistics were asked of. */
  private statsBasis: 'preview' | 'cache' | null = null;
  private openStrategyResolved = false;

  readonly status = this.import.status;
  readonly regionScope = this.state.regionScope.asReadonly();
  readonly stats = this.state.stats.asReadonly();
  readonly statsLoading = this.state.statsLoading.asReadonly();
  readonly header = this.state.header.asReadonly();
  readonly headerLoading = this.state.headerLoading.asReadonly();
  readonly rawBody = this.state.rawBody.asReadonly();
  readonly rawBodyLoading = this.state.rawBodyLoading.asReadonly();
  readonly annotationJob = this.state.annotationJob.asReadonly();
  readonly annotationLayers = this.state.annotationLayers.asReadonly();

  initialize(source: ImportSource): void {
    this.state.stats.set(null);
    this.state.header.set(null);
    this.state.rawBody.set(null);
    this.statsBasis = null;
    this.import.start(source);
  }

  dispose(): void {
    this.jobPolling.stop();
    this.import.dispose();
  }

  /** True once: how a large file is opened is decided for the tab, not each time that it is shown. */
  claimOpenStrategyDecision(): boolean {
    if (this.openStrategyResolved) return false;
    this.openStrategyResolved = true;
    return true;
  }

  async loadRegion(region: RegionRequest): Promise<void> {
    const importId = this.import.requireImportId('Indexed access is not available for this VCF.');
    const isWanted = this.import.claimTable();
    const scope = await firstValueFrom(this.api.loadRegion(importId, region));
    if (!isWanted()) return;
    this.state.regionScope.set(scope);
    await this.table.switchDatabase(scope.databaseId);
  }

  async materializeFullCache(): Promise<void> {
    const isWanted = this.import.claimTable();
    this.import.resume(await firstValueFrom(this.api.materializeFullCache(this.import.requireImportId())));
    if (!isWanted()) return;
    this.state.regionScope.set(null);
    await this.table.restoreSourceDatabase();
  }

  async retryIndexing(): Promise<void> {
    this.import.resume(await firstValueFrom(this.api.retryIndexing(this.import.requireImportId())));
  }

  /** Asks unless the held figures already describe what the backend holds. */
  async loadStats(): Promise<void> {
    const basis = this.currentBasis();
    if (basis === this.statsBasis || this.statsLoading()) return;
    const { stats, statsLoading } = this.state;
    if (await this.load('VCF stats', (id) => this.api.getStats(id), stats, statsLoading)) this.statsBasis = basis;
    // The cache became ready while the preview's figures were on their way.
    if (this.currentBasis() !== basis) await this.loadStats();
  }

  async loadHeader(): Promise<void> {
    if (this.header() || this.headerLoading()) return;
    await this.load('VCF header', (id) => this.api.getHeader(id), this.state.header, this.state.headerLoading);
  }

  /** The first lines of the loaded region, else of the file. */
  async loadRawBodyPreview(limit = DEFAULT_PREVIEW_LINES): Promise<void> {
    if (this.rawBodyLoading()) return;
    const request = (importId: string) => {
      const scope = this.regionScope();
      if (!scope) return this.api.getBodyPreview(importId, limit);
      const { chromosome, start, end, label } = scope;
      return this.api.loadRawRange(importId, { chromosome, start, end, label }, limit);
    };
    await this.load('VCF raw body preview', request, this.state.rawBody, this.state.rawBodyLoading);
  }

  async loadRawRange(range: RegionRequest, limit?: number): Promise<void> {
    const importId = this.import.requireImportId();
    this.state.rawBodyLoading.set(true);
    try {
      this.state.rawBody.set(await firstValueFrom(this.api.loadRawRange(importId, range, limit)));
    } finally {
      this.state.rawBodyLoading.set(false);
    }
  }

  loadAnnotationCatalog(): Promise<AnnotationCatalogEntry[]> {
    return firstValueFrom(this.annotationApi.getCatalog());
  }

  async loadAnnotationLayers(): Promise<void> {
    await this.load('annotation layers', (id) => this.annotationApi.getLayers(id), this.state.annotationLayers);
  }

  async annotate(sources: AnnotationSourceSelection[]): Promise<void> {
    const accepted = await firstValueFrom(this.annotationApi.annotate(this.import.requireImportId(), { sources }));
    if (!this.import.importId) return;
    this.state.annotationJob.set(accepted);
    this.jobPolling.start({
      request: () => firstValueFrom(this.annotationApi.getJobStatus(accepted.jobId)),
      onAnswer: (job) => {
        this.state.annotationJob.set(job);
        // A job that ran into the daily limit has still added what it got.
        const addedColumns = job.state === 'READY' || job.state === 'QUOTA_EXCEEDED';
        if (addedColumns) void this.showAnnotatedTable();
        return addedColumns || job.state === 'FAILED' ? null : JOB_POLL_MS;
      },
      onFailure: (failure) => {
        console.error('Error polling annotation job:', failure);
        return SLOW_POLL_MS;
      },
    });
  }

  clearAnnotationJob(): void {
    this.state.annotationJob.set(null);
  }

  private async showAnnotatedTable(): Promise<void> {
    await this.loadAnnotationLayers();
    const databaseId = this.status()?.databaseId;
    if (!databaseId || !this.import.importId) return;
    this.state.regionScope.set(null);
    await this.table.switchDatabase(databaseId, true);
  }

  private currentBasis(): 'preview' | 'cache' {
    return this.status()?.cacheReady ? 'cache' : 'preview';
  }

  /** A load in the background: a failure is logged and leaves what was held. True when the answer arrived. */
  private async load<Value>(
    subject: string,
    request: (importId: string) => Observable<NoInfer<Value>>,
    target: WritableSignal<Value>,
    loading?: WritableSignal<boolean>,
  ): Promise<boolean> {
    const { importId } = this.import;
    if (!importId) return false;
    loading?.set(true);
    try {
      const answer = await firstValueFrom(request(importId));
      if (this.import.importId) target.set(answer);
      return true;
    } catch (failure) {
      console.error(`Error loading ${subject}:`, failure);
      return false;
    } finally {
      loading?.set(false);
    }
  }
}
