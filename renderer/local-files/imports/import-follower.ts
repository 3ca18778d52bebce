import { inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { LocalImportStatus } from '#shared/local-import';
import { failureText } from '../../frame/api/failure-text';
import { PollChain } from '../../frame/api/poll-chain';
import { onReturn } from '../../frame/loading/on-return';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import type { ImportApi } from './import-api';
import { goneStatus, isGone, nextPollDelay, SLOW_POLL_MS } from './import-status';

/** How a tab names its import. */
export interface ImportSource {
  sourceDatabaseId: string;
  statusUrl: string | null;
  /** The tab's title. The import knows only the bare name of its file, which a family can have several times. */
  title?: string;
}

interface ImportHooks {
  /** Names the kind of file in the console. */
  kind: 'VCF' | 'BED' | 'Parquet';
  onStatus?(): void;
  /** The file counts as on another build than before: its alleles have shown it, or somebody has said so. */
  onOtherGenome?(status: LocalImportStatus): void;
  /** The whole file has just become queryable. */
  onCacheReady(): void;
}

/** One tab's hold on an import: keeps its status current and published, and lets go of it when the tab closes. */
export class ImportFollower {
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly workspace = inject(WorkspaceStore, { optional: true });
  private readonly polling = new PollChain();
  private readonly latest = signal<LocalImportStatus | null>(null);
  private statusUrl: string | null = null;
  private sourceDatabaseId = '';
  private title: string | undefined;
  private wasCacheReady = false;
  private tableClaims = 0;

  readonly status = this.latest.asReadonly();

  constructor(
    private readonly api: ImportApi,
    private readonly hooks: ImportHooks,
  ) {
    onReturn(() => {
      const { genomeBuildAssumed, genomeBuildSource } = this.latest() ?? {};
      // A colleague may have said meanwhile which genome the file is on.
      if (genomeBuildAssumed || genomeBuildSource === 'USER') this.poll();
    });
  }

  /** Absent before the first status and after `dispose`, when nothing may be asked of the backend. */
  get importId(): string | undefined {
    return this.statusUrl ? this.latest()?.importId : undefined;
  }

  requireImportId(message = `Local ${this.hooks.kind} import status is not available.`): string {
    if (!this.importId) throw new Error(message);
    return this.importId;
  }

  /**
   * Begins work that ends in showing other rows. The returned check fails once the tab has closed or has asked for
   * yet other rows: a slow region must not take the table from the whole file that was asked for after it.
   */
  claimTable(): () => boolean {
    const claim = ++this.tableClaims;
    return () => claim === this.tableClaims && this.importId !== undefined;
  }

  start({ sourceDatabaseId, statusUrl, title }: ImportSource): void {
    this.title = title;
    this.sourceDatabaseId = sourceDatabaseId;
    this.statusUrl = statusUrl ?? this.api.statusUrlOf(sourceDatabaseId);
    this.latest.set(null);
    this.wasCacheReady = false;
    this.poll();
  }

  /** Takes the status with which the backend accepted new work, and follows that work. */
  resume(status: LocalImportStatus): void {
    if (!this.statusUrl) return;
    this.publish(status);
    this.poll();
  }

  dispose(): void {
    const { importId } = this;
    this.statusUrl = null;
    this.polling.stop();
    this.viewStore.stopAwaiting(this.sourceDatabaseId);
    if (!importId) return;
    // The backend clears whatever is left over when it stops.
    this.api.deleteImport(importId).subscribe({ error: () => undefined });
    this.viewStore.removeLocalImportStatus(importId);
  }

  private poll(): void {
    const { statusUrl, hooks } = this;
    if (!statusUrl) return this.polling.stop();
    this.polling.start({
      request: () => firstValueFrom(this.api.getStatus(statusUrl)),
      onAnswer: (status) => {
        this.publish(status);
        hooks.onStatus?.();
        if (status.cacheReady && !this.wasCacheReady) hooks.onCacheReady();
        this.wasCacheReady = status.cacheReady === true;
        return nextPollDelay(status);
      },
      onFailure: (failure) => {
        console.error(`Error polling local ${hooks.kind} import status:`, failure);
        if (!isGone(failure)) return SLOW_POLL_MS;
        // Also its first status can be refused, and it must still be deleted when the tab closes.
        const last = this.latest() ?? { importId: statusUrl.split('/').at(-2) ?? '', rowsMaterialized: 0 };
        this.publish(goneStatus(last, failureText(failure, 'Close this tab and open the file again.')));
        return null;
      },
    });
  }

  private publish(answer: LocalImportStatus): void {
    const previous = this.latest();
    const status = { ...answer, displayName: this.title ?? answer.displayName };
    this.latest.set(status);
    this.viewStore.upsertLocalImportStatus(status);
    if (!previous?.genomeBuild || !status.genomeBuild) return;
    const isOtherBuild = previous.genomeBuild !== status.genomeBuild;
    // The notebook's variants have followed their file.
    if (isOtherBuild || previous.genomeBuildAssumed !== status.genomeBuildAssumed) void this.workspace?.refresh();
    if (isOtherBuild) this.hooks.onOtherGenome?.(status);
  }
}
