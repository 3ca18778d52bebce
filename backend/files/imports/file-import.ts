import { randomUUID } from 'node:crypto';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { chromosomeKey } from '#shared/chromosome-key';
import { errorMessage } from '#shared/error-message';
import type { GenomicRange } from '#shared/genome-records';
import type { GenomeBuild, LocalImportStatus, RegionRequest, RegionScope } from '#shared/local-import';
import type { ColumnConfig, ColumnConfigEntry } from '#shared/table-database';
import type { Caller } from '../../http/caller.ts';
import { found, HttpError } from '../../http/http-error.ts';
import { DISK_FULL, plainFailure } from '../../http/plain-failure.ts';
import { loadRows, type RowBatches } from '../../tables/load-rows.ts';
import { warningTexts, type Findings } from '../../tables/row-writer.ts';
import { Table, type TableDefinition } from '../../tables/table.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import type { Span } from '../compression/region-index.ts';
import { FileFault } from '../compression/source-file.ts';
import type { AnnotatedFiles } from './annotated-files.ts';
import { hasCurrentCounts, INDEX_FILE, type LayerRecord } from './cache-folder.ts';
import { CachedTable, type LayerSelect } from './cached-table.ts';
import { copyRegion } from './copy-region.ts';
import type { OpenedFile, RegionReader, RowsInPlace, RowSource } from './file-format.ts';
import { hasUnnamedGenome, type FileGenomes } from './file-genomes.ts';
import { copyOwner, databaseIdOf } from './file-identity.ts';
import { fillCache, recount } from './fill-cache.ts';
import { describeProgress, sizeTierOf, type ImportProgress, type TierBytes } from './import-status.ts';

/** Each region numbers its rows from a multiple of this, far above the file's own rows. */
const REGION_ROW_NUMBERS = 10_000_000_000;

/** The engine gives no error code, only its own words and the system's. */
const CACHE_DAMAGE = /^((IO|Data Corruption|Serialization|Invalid) Error|Invalid Input Error: .*(read file|Parquet))/;

/** One open file: its preview, its cache, its index and its regions, shared by every tab that shows it. */
export class FileImport {
  readonly fileId: string;
  readonly databaseId: string;
  readonly opened: OpenedFile;
  askedAt = Date.now();
  readonly #engine: TableEngine;
  readonly #folder: string;
  readonly #ending = new AbortController();
  readonly #jobs = new Set<Promise<unknown>>();
  /** The preview, or a file in place, under the source's id; the regions under theirs. */
  readonly #tables = new Map<string, Table>();
  readonly #regions: RegionScope[] = [];
  readonly #memoryTables: string[] = [];
  readonly #progress: ImportProgress;
  readonly #genomes: FileGenomes | undefined;
  readonly #annotated: AnnotatedFiles | undefined;
  #counts: Findings['counts'] = new Map();
  #warnings: string[] = [];
  /** A warning, once it has happened. */
  #lostLayers: string | undefined;
  #previewRows = 0;
  #cached: CachedTable | undefined;
  #index: RegionReader | undefined;
  #regionCount = 0;
  #recounting: Promise<void> | undefined;
  readonly #startedAt = new Date().toISOString();
  /** They are in no cache. */
  get holdsRegions(): boolean {
    return this.#regions.length > 0;
  }

  /** Told when the cache has come to harm under the open file. Opened again, the file gets a new one. */
  onCacheDamaged: () => void = () => {};

  private constructor(
    engine: TableEngine,
    fileId: string,
    opened: OpenedFile,
    folder: string,
    genomes: FileGenomes | undefined,
    annotated: AnnotatedFiles | undefined,
  ) {
    this.fileId = fileId;
    this.databaseId = databaseIdOf(opened.kind, fileId);
    this.opened = opened;
    this.#engine = engine;
    this.#folder = folder;
    this.#genomes = genomes;
    this.#annotated = annotated;
    const [caching, indexing] = [{ state: 'idle' }, { state: 'idle' }] as const;
    this.#progress = {
      kind: opened.kind,
      caching,
      indexing,
      rows: 0,
      estimatedRows: 0,
      estimatedBytes: 0,
      sizeTier: undefined,
    };
  }

  /** Answers once rows can be queried. */
  static async start(
    engine: TableEngine,
    fileId: string,
    opened: OpenedFile,
    folder: string,
    tiers: TierBytes,
    genomes?: FileGenomes,
    annotated?: AnnotatedFiles,
  ): Promise<FileImport> {
    const started = new FileImport(engine, fileId, opened, folder, genomes, annotated);
    try {
      await ('relation' in opened.rows
        ? started.#startInPlace(opened.rows)
        : started.#startReading(opened.rows, tiers));
      return started;
    } catch (error) {
      await started.end();
      throw error;
    }
  }

  /** Aborted when the import ends. */
  get signal(): AbortSignal {
    return this.#ending.signal;
  }

  /** The format's counts over the whole file once it is cached, and over the preview until then. */
  get tally(): { counts: ReadonlyMap<string, number>; rows: number; partial: boolean } {
    const marker = this.#cached?.marker;
    return { counts: this.#counts, rows: marker?.rows ?? this.#previewRows, partial: !marker };
  }

  /** Why the last attempt to read the whole file failed. */
  get loadFailure(): string | undefined {
    const { caching } = this.#progress;
    return caching.state === 'failed' ? caching.message : undefined;
  }

  get estimatedRows(): number {
    return this.#progress.estimatedRows;
  }

  get layers(): readonly LayerRecord[] {
    return this.#cached?.marker.layers ?? [];
  }

  status(importId: string): LocalImportStatus {
    const { file, format, details } = this.opened;
    return {
      importId,
      displayName: file.name,
      path: copyOwner(file.path) === undefined ? file.path : undefined,
      databaseId: this.databaseId,
      format,
      warnings: [...(this.#lostLayers ? [this.#lostLayers] : []), ...this.#warnings],
      startedAt: this.#startedAt,
      updatedAt: new Date().toISOString(),
      ...details,
      ...describeProgress(this.#progress),
    };
  }

  table(databaseId = this.databaseId): Table {
    this.signal.throwIfAborted();
    const cached = databaseId === this.databaseId ? this.#cached?.table : undefined;
    return found(cached ?? this.#tables.get(databaseId), 'The table');
  }

  /** Where a row at this place can be read now: in the whole file, or until that is loaded in its first rows and regions. */
  tablesAt({ chr, start, end }: GenomicRange): Table[] {
    const near = this.#regions.filter(
      (region) => chromosomeKey(region.chromosome) === chromosomeKey(chr) && region.start <= end && region.end >= start,
    );
    return [this.table(), ...(this.#cached ? [] : near.map(({ databaseId }) => this.table(databaseId)))];
  }

  /** Settles when nothing runs any more. */
  async idle(): Promise<void> {
    while (this.#jobs.size > 0) await Promise.allSettled(this.#jobs);
  }

  materialize(): void {
    const { rows: source } = this.opened;
    if ('relation' in source) return;
    this.#startWork('caching', async (onProgress) => {
      const onLoaded = (rows: number, estimatedRows: number) => {
        Object.assign(this.#progress, { rows, estimatedRows });
        onProgress(rows / estimatedRows);
      };
      try {
        const options = { folder: this.#folder, signal: this.signal, onLoaded };
        const cached = await fillCache(this.#engine, this.opened, source, options);
        await this.#judgeGenome(cached);
        this.#useCache(cached);
      } catch (error) {
        this.#progress.rows = 0;
        throw error;
      }
    });
  }

  /** Brings the counts of a cache that an earlier version made up to date. Undefined when they are. */
  recount(): Promise<void> | undefined {
    const [cached, { rows: source }] = [this.#cached, this.opened];
    if (!cached || hasCurrentCounts(cached.marker) || 'relation' in source) return undefined;
    return (this.#recounting ??= this.#track(
      recount(cached, this.opened, source, this.signal).then(() => this.#useCache(cached)),
    ));
  }

  reindex(): void {
    const { rows: source } = this.opened;
    if ('relation' in source) return;
    this.#startWork('indexing', async (onProgress) => {
      const path = join(this.#folder, INDEX_FILE);
      this.#index = await source.findIndex(path);
      if (!this.#index) await source.buildIndex?.(path, onProgress, this.signal);
      this.#index ??= await source.findIndex(path);
      if (!this.#index) throw new Error('The index was written but cannot be read.');
    });
  }

  /** From the cache when there is one, so that a region has the annotation columns too. */
  loadRegion(request: RegionRequest, span: Span): Promise<RegionScope> {
    const { rows: source, config } = this.opened;
    const cached = this.#cached;
    if (cached && 'spanSql' in source) {
      return this.#addRegion(request, cached.table.config, (table, firstRowNumber) =>
        copyRegion(this.#engine, cached, source.spanSql, span, { table, firstRowNumber, signal: this.signal }),
      );
    }
    if (!this.#index) throw new HttpError(409, 'This file has no index yet. Build one, or load the full file.');
    return this.addRegionOf(request, config, this.#index.rows(span));
  }

  /** A region's table made of the given rows. It lives until the import ends. */
  addRegionOf(request: RegionRequest, config: ColumnConfig, rows: RowBatches): Promise<RegionScope> {
    return this.#addRegion(request, config, (table, firstRowNumber) =>
      loadRows(this.#engine, table, config.columns, rows, { firstRowNumber, signal: this.signal }),
    );
  }

  /** Adds columns to the cached table for good, in place of an earlier layer with the same id. */
  async addLayer(id: string, columns: ColumnConfigEntry[], select: LayerSelect, signal: AbortSignal): Promise<void> {
    if (!this.#cached) throw new HttpError(409, 'The full file must be loaded first.');
    await this.#cached.addLayer(id, columns, select, AbortSignal.any([this.signal, signal]));
    this.#annotated?.keep(this.fileId, this.#folder, this.opened.file);
    this.#lostLayers = undefined;
  }

  /** For a file whose header names no genome, and whose alleles do not show it. */
  async chooseGenome(caller: Caller, chosen: GenomeBuild): Promise<void> {
    const { opened } = this;
    if (!this.#genomes || !hasUnnamedGenome(opened) || opened.details?.genomeBuildSource === 'ALLELES') {
      throw new HttpError(409, 'The file itself shows which genome it is on.');
    }
    this.#genomes.keep(this.fileId, opened, { chosen }, caller);
    if (this.#cached) await this.#dropForeignLayers(this.#cached);
  }

  /** Stops all work and frees the memory. The cache stays for the next time. */
  async end(): Promise<void> {
    this.#ending.abort(new HttpError(410, 'The file was closed.'));
    await this.idle();
    for (const table of this.#tables.values()) await table.release();
    for (const table of this.#memoryTables) await this.#engine.query(`DROP TABLE IF EXISTS ${table}`);
    await this.#cached?.close();
  }

  async #startInPlace({ engine, ...rows }: RowsInPlace): Promise<void> {
    const table = new Table(engine, { config: this.opened.config, ...rows });
    this.#tables.set(this.databaseId, table);
    this.#progress.rows = await table.count(undefined);
    this.#progress.caching = { state: 'done' };
  }

  async #startReading(source: RowSource, tiers: TierBytes): Promise<void> {
    const { config, kind, file } = this.opened;
    this.#index = await source.findIndex(join(this.#folder, INDEX_FILE));
    if (this.#index) this.#progress.indexing = { state: 'done' };

    const cached = await CachedTable.open(this.#engine, this.#folder, config);
    if (!cached?.marker.layers.length && this.opened.details?.genomeBuild === 'hg38') {
      this.#lostLayers = this.#annotated?.lossOf(this.fileId, this.#folder, file);
    }
    if (cached) {
      await this.#judgeGenome(cached);
      await this.#dropForeignLayers(cached);
      return this.#useCache(cached);
    }

    const { batch, estimatedRows, estimatedBytes } = await source.preview();
    const relation = this.#newMemoryTable();
    this.#previewRows = await loadRows(this.#engine, relation, config.columns, [batch]);
    const preview = { config, relation, firstRows: this.#previewRows, advice: this.#advice };
    this.#tables.set(this.databaseId, new Table(this.#engine, preview));
    this.#counts = batch.counts;
    this.#warnings = warningTexts(batch);
    const sizeTier = sizeTierOf(estimatedBytes, tiers);
    Object.assign(this.#progress, { estimatedRows, estimatedBytes, sizeTier });

    if (!sizeTier) this.materialize();
    // For a large VCF the user is asked first.
    else if (kind === 'bed' && file.compression === 'bgzf') this.reindex();
  }

  /** Once for each version of a file. Without an answer its build stays an assumption. */
  async #judgeGenome(cached: CachedTable): Promise<void> {
    const [genomes, { opened, fileId }] = [this.#genomes, this];
    if (!genomes || !opened.judgeGenome || !hasUnnamedGenome(opened) || genomes.isJudged(fileId, opened)) return;
    try {
      const byAlleles = (await opened.judgeGenome(this.#engine, cached.relation, this.signal)) ?? 'unclear';
      genomes.keep(fileId, opened, { byAlleles });
    } catch (error) {
      if (!this.signal.aborted) console.error("The alleles could not be compared with the builds' bases:", error);
    }
  }

  /** What was looked up at hg38's places says nothing true of a file on another build. */
  async #dropForeignLayers(cached: CachedTable): Promise<void> {
    const { genomeBuild } = this.opened.details ?? {};
    if (cached.marker.layers.length === 0 || genomeBuild === 'hg38') return;
    await cached.removeLayers();
    this.#annotated?.forget(this.fileId);
    this.#lostLayers = `The annotations that had been added are gone: they were looked up on hg38, and this file is on ${genomeBuild}.`;
  }

  #useCache(cached: CachedTable): void {
    const { rows, counts, warnings } = cached.marker;
    this.#cached = cached;
    cached.advice = this.#advice;
    cached.guard = (read) => read().catch((error: unknown) => this.#explainDamage(error));
    this.#counts = new Map(counts);
    this.#warnings = warnings;
    this.#progress.rows = rows;
    this.#progress.caching = { state: 'done' };
  }

  /** On facts that an annotation adds. Ours has the genes alone, and those of hg38. */
  readonly #advice: TableDefinition['advice'] = (fact) => {
    const { kind, details = {} } = this.opened;
    if (kind !== 'vcf') return undefined;
    const isOnOther = details.otherGenome !== undefined || details.genomeBuild === 'hg19';
    return isOnOther || fact !== 'GENE_SYMBOL' ? 'Annotate it first, for example with VEP.' : '"Annotate" adds them.';
  };

  #explainDamage(error: unknown): never {
    const message = errorMessage(error);
    if (!CACHE_DAMAGE.test(message) || DISK_FULL.test(message)) throw error;
    this.onCacheDamaged();
    throw new HttpError(410, cacheDamageText(this.opened.file.name));
  }

  /** Does nothing when the work is running or done. */
  #startWork(kind: 'caching' | 'indexing', work: (onProgress: (share: number) => void) => Promise<void>): void {
    const progress = this.#progress;
    if (this.signal.aborted || ['running', 'done'].includes(progress[kind].state)) return;
    const startedAt = new Date().toISOString();
    const onProgress = (share: number) => void (progress[kind] = { state: 'running', share, startedAt });
    onProgress(0);

    // Somebody may have emptied the cache directory since.
    const folder = mkdir(this.#folder, { recursive: true, mode: 0o700 });
    const job = folder
      .then(() => work(onProgress))
      .then(
        () => void (progress[kind] = { state: 'done' }),
        (error: unknown) => {
          const expected = error instanceof FileFault || this.signal.aborted;
          if (!expected) console.error(`${kind} failed:`, error);
          progress[kind] = {
            state: 'failed',
            message: expected ? errorMessage(error) : unexpectedFailureText(error, this.#folder),
          };
        },
      );
    void this.#track(job);
  }

  async #addRegion(
    request: RegionRequest,
    config: ColumnConfig,
    fill: (table: string, firstRowNumber: number) => Promise<number>,
  ): Promise<RegionScope> {
    this.signal.throwIfAborted();
    const relation = this.#newMemoryTable();
    const rowsLoaded = await this.#track(fill(relation, ++this.#regionCount * REGION_ROW_NUMBERS + 1));
    const databaseId = `${this.databaseId}:${randomUUID()}`;
    this.#tables.set(databaseId, new Table(this.#engine, { config, relation, advice: this.#advice }));
    const { chromosome, start, end, label = `${chromosome}:${start}-${end}` } = request;
    const scope = { databaseId, chromosome, start, end, label, rowsLoaded };
    this.#regions.push(scope);
    return scope;
  }

  #newMemoryTable(): string {
    const table = this.#engine.newName('rows');
    this.#memoryTables.push(table);
    return table;
  }

  #track<Result>(job: Promise<Result>): Promise<Result> {
    this.#jobs.add(job);
    return job.finally(() => this.#jobs.delete(job));
  }
}

export function cacheDamageText(name: string): string {
  return `The cache of "${name}" was damaged. Close this tab and open the file again.`;
}

function unexpectedFailureText(error: unknown, cacheFolder: string): string {
  const message = errorMessage(error);
  if (!DISK_FULL.test(message)) return `The file could not be loaded. ${plainFailure(error).message}`;
  const disk = message.includes(cacheFolder) ? 'that holds the cache' : 'for temporary files, or that of the cache,';
  return `The disk ${disk} is full. Free some space and try again.`;
}
