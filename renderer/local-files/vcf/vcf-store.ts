import { computed, inject, Injectable, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom } from 'rxjs';
import { DEFAULT_PREVIEW_LINES } from '#shared/api/imports';
import type {
  AnnotationCatalogEntry,
  AnnotationJob,
  AnnotationLayer,
  AnnotationSourceSelection,
} from '#shared/annotation';
import type { GenomeBuild, RegionRequest, RegionScope } from '#shared/local-import';
import { PollChain } from '../../frame/api/poll-chain';
import { keepingLast } from '../../frame/loading/keeping-last';
import { DataStore } from '../../notebook/tables/data-store';
import { ImportFollower, type ImportSource } from '../imports/import-follower';
import { SLOW_POLL_MS } from '../imports/import-status';
import { VcfApi } from '../imports/vcf-api';
import { AnnotationApi } from './annotation/annotation-api';

const JOB_POLL_MS = 2000;
/** A small file is annotated before anybody has read that it began. */
const SHORTEST_NOTICE_MS = 5000;

/** Everything that one tab knows about one local VCF. It outlives the tab's editor. */
@Injectable()
export class VcfStore {
  private readonly api = inject(VcfApi);
  private readonly annotationApi = inject(AnnotationApi);
  private readonly table = inject(DataStore);
  private readonly toastr = inject(ToastrService);
  private readonly jobPolling = new PollChain();
  private readonly import = new ImportFollower(this.api, {
    kind: 'VCF',
    onStatus: () => this.loadStats(),
    onOtherGenome: (status) => {
      const sign = status.genomeBuildSource === 'ALLELES' ? 'its reference alleles' : 'the choice in its tab';
      this.toastr.info(`"${status.displayName}" now counts as on ${status.genomeBuild}, by ${sign}.`);
      // Annotations and the region of a gene were looked up on the other one.
      void this.showAnnotatedTable();
    },
    onCacheReady: () => {
      void this.loadAnnotationLayers();
      // A filter set during the preview has seen only the preview's rows.
      if (this.table.activeDatabaseId() === this.table.fileLocation()) void this.table.fetchRecords();
    },
  });

  private readonly state = {
    regionScope: signal<RegionScope | null>(null),
    isHeaderWanted: signal(false),
    wantedLines: signal<{ range: RegionRequest | null; limit?: number } | null>(null),
    annotationJob: signal<AnnotationJob | null>(null),
    annotationLayers: signal<readonly AnnotationLayer[]>([]),
  };
  private readonly importId = computed(() => this.import.importId);
  private readonly isCacheReady = computed(() => this.status()?.cacheReady === true);
  private openStrategyResolved = false;
  private endJobNotice = () => {};

  readonly status = this.import.status;
  readonly regionScope = this.state.regionScope.asReadonly();
  readonly annotationJob = this.state.annotationJob.asReadonly();
  readonly annotationLayers = this.state.annotationLayers.asReadonly();

  /** Of the preview at first, and asked again when the whole file is in. */
  readonly stats = keepingLast(
    rxResource({
      params: () => this.askedOfImport({ isCacheReady: this.isCacheReady() }),
      stream: ({ params }) => this.api.getStats(params.importId),
    }),
  );
  readonly header = rxResource({
    params: () => (this.state.isHeaderWanted() ? this.importId() : undefined),
    stream: ({ params: importId }) => this.api.getHeader(importId),
  });
  readonly headerLines = computed(() => (this.header.hasValue() ? this.header.value().lines : []));
  readonly rawBody = keepingLast(
    rxResource({
      params: () => this.askedOfImport(this.state.wantedLines()),
      stream: ({ params: { importId, range, limit } }) =>
        range ? this.api.loadRawRange(importId, range, limit) : this.api.getBodyPreview(importId, limit),
    }),
  );

  initialize(source: ImportSource): void {
    this.import.start(source);
  }

  dispose(): void {
    this.jobPolling.stop();
    this.endJobNotice();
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

  /** For a file whose header names no genome. */
  async chooseGenome(build: GenomeBuild): Promise<void> {
    this.import.resume(await firstValueFrom(this.api.chooseGenome(this.import.requireImportId(), build)));
  }

  async retryIndexing(): Promise<void> {
    this.import.resume(await firstValueFrom(this.api.retryIndexing(this.import.requireImportId())));
  }

  /** They come with the status: this only repeats a request that failed. */
  loadStats(): void {
    if (this.stats.error()) this.stats.reload();
  }

  loadHeader(): void {
    this.state.isHeaderWanted.set(true);
    if (this.header.error()) this.header.reload();
  }

  /** The first lines of the loaded region, else of the file. */
  loadRawBodyPreview(limit = DEFAULT_PREVIEW_LINES): void {
    const scope = this.regionScope();
    const range = scope && { chromosome: scope.chromosome, start: scope.start, end: scope.end, label: scope.label };
    this.state.wantedLines.set({ range, limit });
  }

  loadRawRange(range: RegionRequest, limit?: number): void {
    this.state.wantedLines.set({ range, limit });
  }

  loadAnnotationCatalog(): Promise<AnnotationCatalogEntry[]> {
    return firstValueFrom(this.annotationApi.getCatalog());
  }

  /** The layers only mark sources as applied, so a failure leaves those that are held. */
  async loadAnnotationLayers(): Promise<void> {
    const { importId } = this.import;
    if (!importId) return;
    try {
      this.state.annotationLayers.set(await firstValueFrom(this.annotationApi.getLayers(importId)));
    } catch (failure) {
      console.error('Error loading annotation layers:', failure);
    }
  }

  async annotate(sources: AnnotationSourceSelection[]): Promise<void> {
    const accepted = await firstValueFrom(this.annotationApi.annotate(this.import.requireImportId(), { sources }));
    if (!this.import.importId) return;
    this.state.annotationJob.set(accepted);
    this.endJobNotice = this.showJobNotice();
    this.jobPolling.start({
      request: () => firstValueFrom(this.annotationApi.getJobStatus(accepted.jobId)),
      onAnswer: (job) => {
        this.state.annotationJob.set(job);
        // A job that ran into the daily limit has still added what it got.
        const addedColumns = job.state === 'READY' || job.state === 'QUOTA_EXCEEDED';
        if (addedColumns) void this.showAnnotatedTable();
        if (!addedColumns && job.state !== 'FAILED') return JOB_POLL_MS;
        this.endJobNotice();
        return null;
      },
      onFailure: (failure) => {
        console.error('Error polling annotation job:', failure);
        return SLOW_POLL_MS;
      },
    });
  }

  /** A job of the sample's adds them behind the tab's back. After a failure they come when it is next shown. */
  async showColumnsAddedMeanwhile(): Promise<void> {
    if (this.isCacheReady() && (await this.table.hasOtherColumns().catch(() => false))) await this.showAnnotatedTable();
  }

  clearAnnotationJob(): void {
    this.state.annotationJob.set(null);
  }

  /** Left to its own time, it would cover the buttons of what is opened next. Returns what ends it. */
  private showJobNotice(): () => void {
    const { toastId } = this.toastr.info('Annotation started. New columns appear when it finishes.');
    const earliestEnd = Date.now() + SHORTEST_NOTICE_MS;
    return () => void setTimeout(() => this.toastr.remove(toastId), earliestEnd - Date.now());
  }

  private async showAnnotatedTable(): Promise<void> {
    await this.loadAnnotationLayers();
    const databaseId = this.status()?.databaseId;
    if (!databaseId || !this.import.importId) return;
    this.state.regionScope.set(null);
    await this.table.switchDatabase(databaseId, true);
  }

  /** Undefined, which keeps a resource idle, until there is both an import and a question. */
  private askedOfImport<Question extends object>(question: Question | null) {
    const importId = this.importId();
    return importId && question ? { importId, ...question } : undefined;
  }
}
