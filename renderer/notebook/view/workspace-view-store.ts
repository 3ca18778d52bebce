import { computed, inject, Injectable, signal } from '@angular/core';
import type { GenomeVersion, WorkspaceVariantType } from '#shared/enumerations';
import type { GenomeBuild, LocalImportStatus } from '#shared/local-import';
import { AppConsole } from '../../frame/session/app-console';
import { type DetailLine, detailLines } from './detail-lines';
import { importConsoleLines, importLogEntries, type LocalImportLogEntry } from './import-log';

interface DetailsRequest {
  variantId: string;
  lines: readonly DetailLine[];
  type?: WorkspaceVariantType;
  genome?: GenomeVersion;
  genomeAssumed?: boolean;
  /** The import that is still to say which genome the variant is on. */
  awaited?: string;
}

const KEPT_LOG_ENTRIES = 500;

/** What the panels around the editors show. The counters let a repeated request open its panel again. */
@Injectable()
export class WorkspaceViewStore {
  private readonly appConsole = inject(AppConsole);

  private readonly details = signal<DetailsRequest | undefined>(undefined);
  private readonly detailsRequests = signal(0);
  private readonly locus = signal<string | undefined>(undefined);
  private readonly igvRequests = signal(0);
  private readonly statuses = signal<ReadonlyMap<string, LocalImportStatus>>(new Map());
  private readonly selectedImport = signal<string | undefined>(undefined);
  private readonly log = signal<readonly LocalImportLogEntry[]>([]);

  readonly selectedDetailsVariantId = computed(() => this.details()?.variantId);
  readonly selectedDetailsProperties = computed(() => this.details()?.lines ?? []);
  readonly selectedDetailsVariantType = computed(() => this.details()?.type);
  /** Undefined while it is still to come: on another genome another gene lies there. */
  readonly selectedDetailsGenome = computed(() => {
    const { genome = 'hg38', awaited } = this.details() ?? {};
    return awaited ? undefined : genome;
  });
  readonly isDetailsGenomeAssumed = computed(() => this.details()?.genomeAssumed === true);
  readonly detailsRequestId = this.detailsRequests.asReadonly();
  readonly selectedIgvVariantId = this.locus.asReadonly();
  readonly igvRequestId = this.igvRequests.asReadonly();
  readonly localImportStatuses = this.statuses.asReadonly();
  readonly localImportStatusList = computed(() => [...this.statuses().values()]);
  readonly selectedLocalImportId = this.selectedImport.asReadonly();
  readonly selectedLocalImportStatus = computed(
    () => this.statuses().get(this.selectedImport() ?? '') ?? this.localImportStatusList()[0],
  );
  readonly localImportLogEntries = this.log.asReadonly();

  openDetails(
    variantId: string,
    lines: readonly DetailLine[] = [],
    type?: WorkspaceVariantType,
    genome?: GenomeVersion,
    genomeAssumed?: boolean,
    awaited?: string,
  ): void {
    console.debug('Opening details for variant ID:', variantId);
    this.details.set(this.located({ variantId, lines, type, genome, genomeAssumed, awaited }));
    this.detailsRequests.update((count) => count + 1);
  }

  /** Leaves a closed panel closed. It shows this variant when it is next opened. */
  followDetails(
    variantId: string,
    record: Readonly<Record<string, unknown>>,
    type?: WorkspaceVariantType,
    genome?: GenomeVersion,
    genomeAssumed?: boolean,
    awaited?: string,
  ): void {
    this.details.set(this.located({ variantId, lines: detailLines(record), type, genome, genomeAssumed, awaited }));
  }

  openDetailsWithRecord(
    variantId: string,
    record: Readonly<Record<string, unknown>>,
    type?: WorkspaceVariantType,
    genome?: GenomeVersion,
    genomeAssumed?: boolean,
    awaited?: string,
  ): void {
    this.openDetails(variantId, detailLines(record), type, genome, genomeAssumed, awaited);
  }

  openIgv(locus: string): void {
    console.debug('Opening IGV for variant ID:', locus);
    this.locus.set(locus);
    this.igvRequests.update((count) => count + 1);
  }

  /** Of the open import whose source database this is. */
  statusOf(databaseId: string | undefined): LocalImportStatus | undefined {
    return this.localImportStatusList().find((status) => databaseId && status.databaseId === databaseId);
  }

  genomeOf(databaseId: string | undefined): GenomeBuild | undefined {
    return this.statusOf(databaseId)?.genomeBuild;
  }

  /** Only these imports name a genome, each with its first status. */
  awaitsGenomeOf(databaseId: string | undefined): boolean {
    return /^local-(vcf|bed):/.test(databaseId ?? '') && !this.statusOf(databaseId);
  }

  upsertLocalImportStatus(status: LocalImportStatus): void {
    const previous = this.statuses().get(status.importId);
    // What the details say of a row holds for the build that its file had then.
    if (status.genomeBuild && previous?.genomeBuild && previous.genomeBuild !== status.genomeBuild) {
      this.details.set(undefined);
    }
    this.statuses.update((statuses) => new Map(statuses).set(status.importId, status));
    this.details.update((details) => details && this.located(details));
    this.selectedImport.update((selected) => selected ?? status.importId);

    const entries = importLogEntries(previous, status);
    if (entries.length > 0) this.log.update((log) => [...log, ...entries].slice(-KEPT_LOG_ENTRIES));
    for (const [level, message] of importConsoleLines(previous, status)) {
      this.appConsole.log('import', 'Local Import', message, level);
    }
  }

  selectLocalImport(importId: string): void {
    if (this.statuses().has(importId)) this.selectedImport.set(importId);
  }

  removeLocalImportStatus(importId: string): void {
    this.statuses.update((statuses) => new Map([...statuses].filter(([id]) => id !== importId)));
    if (this.selectedImport() === importId) this.selectedImport.set(this.localImportStatusList()[0]?.importId);
  }

  /** Its tab has closed: what it has not said by now will never come. */
  stopAwaiting(databaseId: string): void {
    this.details.update((details) => (details?.awaited === databaseId ? undefined : details));
  }

  /** Forgets what the panels showed of the workspace before. */
  clear(): void {
    this.details.set(undefined);
    this.locus.set(undefined);
    this.log.set([]);
  }

  /** With what the import has said by now. That stays when its tab closes. */
  private located(details: DetailsRequest): DetailsRequest {
    const { awaited, genome, genomeAssumed } = details;
    if (!awaited || this.awaitsGenomeOf(awaited)) return details;
    const status = this.statusOf(awaited);
    return {
      ...details,
      genome: genome ?? status?.genomeBuild,
      genomeAssumed: genomeAssumed ?? status?.genomeBuildAssumed,
      awaited: undefined,
    };
  }
}
