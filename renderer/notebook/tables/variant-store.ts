import { computed, inject, Injectable } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { filter, firstValueFrom, map } from 'rxjs';
import { MAX_FULL_ROWS } from '#shared/api/tables';
import type { VariantTier, WorkspaceVariantType } from '#shared/enumerations';
import { inTurn } from '#shared/in-turn';
import type { TableRecord } from '#shared/table-database';
import type { VariantKey, VariantSnapshot, WorkspaceVariant } from '#shared/workspace';
import { LeaveGuard } from '../../frame/browser/leave-guard';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LASTING } from '../../frame/dialogs/toast-service';
import type { RowId, RowValues } from '../../query/columns/cell-value';
import { EMPTY_VARIANT_KEY, heldKeyOf, markingKeysOf, variantKeyOf } from '../../table/rows/variant-key';
import { toWorkspaceVariantType } from '../../table/rows/variant-type';
import { listArtifacts } from '../layout/artifact-item';
import { originOfFile } from '../record/variant-origins';
import { type AddedVariant, WorkspaceStore } from '../record/workspace-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore, type ListedRow } from './data-store';
import { OtherSampleDialog } from './other-sample-dialog';
import { variantSnapshotOf } from './variant-snapshot';

/** A row on its way into the workspace, and whoever waits for it. */
interface Addition {
  row: ListedRow;
  key: VariantKey;
  tier?: VariantTier;
  comment?: string;
  outcome: PromiseWithResolvers<void>;
}

type TableFile = Pick<VariantSnapshot, 'genome' | 'genomeAssumed' | 'otherGenome' | 'fileName'>;

/** Puts rows of one table into the open workspace and takes them out, one command after another. What fails, rejects. */
@Injectable()
export class VariantStore {
  private readonly data = inject(DataStore);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly dialogs = inject(DialogService);
  private readonly toastr = inject(ToastrService);
  private readonly leaveGuard = inject(LeaveGuard);
  private readonly artifacts = computed(() =>
    listArtifacts(this.workspaceStore.analysisRuns(), this.workspaceStore.workspaceFiles(), []),
  );
  private readonly inTurn = inTurn();
  private isAccepted = false;
  private gathered?: Addition[];

  /** The build of the tab's import, where there is one and it is known. */
  readonly genome = computed(() => this.viewStore.genomeOf(this.data.fileLocation()));
  private readonly awaitsGenome = toObservable(computed(() => this.viewStore.awaitsGenomeOf(this.data.fileLocation())));

  /** The workspace's variants from this table, by the key that marks their row. */
  readonly held = computed(() => {
    const own = this.workspaceStore
      .heldVariants()
      .filter(({ variantRef }) => variantRef.sourceId === this.data.sourceId());
    return new Map(own.map((variant) => [heldKeyOf(variant, this.data.rowIdentity()), variant]));
  });

  /**
   * A variant that the workspace already holds takes the tier and the comment. A bulk command arrives as one call for
   * each row, all in one go: these are read and stored together.
   */
  async addVariantToWorkspace(rowId: RowId, tier?: VariantTier, comment?: string): Promise<void> {
    const outcome = Promise.withResolvers<void>();
    const addition = { ...this.shownRow(rowId), tier, comment, outcome };
    this.gathered ??= this.gather();
    this.gathered.push(addition);
    return outcome.promise;
  }

  /** Whether the workspace held it. */
  async removeVariantFromWorkspace(rowId: RowId): Promise<boolean> {
    const { row } = this.shownRow(rowId);
    const revision = this.workspaceStore.workspace()?.revision;
    const checkWorkspace = this.workspaceCheck();
    const removal = this.inTurn(async () => {
      await this.workspaceStore.settled();
      checkWorkspace();
      const held = this.heldAs(row);
      if (held) await this.workspaceStore.removeVariant(held.id, revision);
      return held !== undefined;
    });
    return this.leaveGuard.during(removal);
  }

  async fullRecordOf(row: ListedRow): Promise<TableRecord> {
    return this.asListed(row, await this.data.getFullRecord(row));
  }

  buildVariantKey(row: RowValues): VariantKey {
    return variantKeyOf(row, this.data.rowIdentity());
  }

  buildVariantSnapshot(row: RowValues, file = this.file()): VariantSnapshot {
    const samples = this.data.columnConfig()?.samples;
    const isOneOfSeveral = samples && this.artifacts().filter(({ fileType }) => fileType === 'VCF').length > 1;
    return variantSnapshotOf(this.data.columnsAvailable(), row, {
      ...file,
      tableType: this.tableType(),
      sampleId: this.data.sampleId(),
      samples,
      mayBeAnothers: isOneOfSeveral || this.isOtherSample(),
    });
  }

  tableType(): WorkspaceVariantType {
    return toWorkspaceVariantType(this.data.columnConfig()?.tableVariantType);
  }

  file(): TableFile {
    const imported = this.viewStore.statusOf(this.data.fileLocation());
    const listed = this.artifacts().find(({ sourceId }) => sourceId === this.data.sourceId());
    return {
      ...originOfFile(imported),
      fileName: listed?.displayName ?? imported?.displayName,
    };
  }

  /** Once its import has named the genome. Nothing when the tab closes before. */
  async locatedFile(): Promise<TableFile | undefined> {
    const isLocated = this.awaitsGenome.pipe(map((awaits) => !awaits));
    return (await firstValueFrom(isLocated.pipe(filter(Boolean)), { defaultValue: false })) ? this.file() : undefined;
  }

  private gather(): Addition[] {
    const additions: Addition[] = [];
    const checkWorkspace = this.workspaceCheck();
    // A tab that is closed while its adds still wait takes its import's status with it.
    const file = this.file();
    queueMicrotask(() => {
      this.gathered = undefined;
      void this.leaveGuard.during(this.inTurn(() => this.addAll(additions, file, checkWorkspace)));
    });
    return additions;
  }

  /** Never fails: each addition is told its outcome. */
  private async addAll(additions: Addition[], file: TableFile, checkWorkspace: () => void): Promise<void> {
    try {
      await this.workspaceStore.settled();
      checkWorkspace();
      const fresh = new Map<VariantKey, Addition>();
      for (const addition of additions)
        if (!fresh.has(addition.key) && !this.heldAs(addition.row)) fresh.set(addition.key, addition);

      const waiting = fresh.size > 0 && (await this.mayAdd(file.fileName)) ? [...fresh.values()] : [];
      while (waiting.length > 0) await this.addRows(waiting.splice(0, MAX_FULL_ROWS), file, checkWorkspace);

      for (const { row, key, tier, comment, outcome } of additions) {
        const held = fresh.get(key)?.outcome === outcome ? undefined : this.heldAs(row);
        outcome.resolve(held && this.workspaceStore.amendVariant(held, tier, comment));
      }
    } catch (failure) {
      for (const { outcome } of additions) outcome.reject(failure);
    }
  }

  private async addRows(additions: Addition[], file: TableFile, checkWorkspace: () => void): Promise<void> {
    const notice = additions.length > 1 ? `Adding ${additions.length} variants to the notebook…` : undefined;
    const toast = notice && this.toastr.info(notice, undefined, LASTING);
    try {
      const records = await this.data.getFullRecords(additions.map(({ row }) => row));
      checkWorkspace();
      const found = additions.flatMap(({ row, key, tier, comment, outcome }, index) => {
        try {
          const snapshot = this.buildVariantSnapshot(this.asListed(row, records[index]), file);
          return { key, snapshot, type: snapshot.variantType ?? this.tableType(), tier, comment, outcome };
        } catch (failure) {
          outcome.reject(failure);
          return [];
        }
      });
      if (found.length > 0) await this.workspaceStore.addVariants(this.data.sourceId(), found);
      this.tellOfOtherTiers(found);
      for (const { outcome } of found) outcome.resolve();
    } finally {
      if (toast) this.toastr.remove(toast.toastId);
    }
  }

  /** A colleague was quicker: the variant has the comment of this add, and their tier. */
  private tellOfOtherTiers(added: readonly AddedVariant[]): void {
    const names = added
      .filter(({ key, tier = 'TIER_NA' }) => tier !== 'TIER_NA' && (this.held().get(key)?.currentTier ?? tier) !== tier)
      .map(({ snapshot }) => snapshot.variantDisplay);
    if (names.length > 0)
      this.toastr.info(`${names.join(', ')}: a colleague has already given another tier, which stays.`);
  }

  /** Refuses an answer that is not the row the user saw. */
  private asListed(row: ListedRow, record: TableRecord | null | undefined): TableRecord {
    if (!record) {
      console.error('Could not fetch full record for row ID:', row.rowId);
      throw new Error('The row is no longer in the table.');
    }
    if (this.buildVariantKey(record) !== this.buildVariantKey(row.identifiers)) {
      throw new Error('The table has changed since the row was shown.');
    }
    return record;
  }

  private isOtherSample(): boolean {
    const own = this.workspaceStore.workspace()?.samplePublicId;
    return own !== undefined && own !== this.data.sampleId();
  }

  /** The next patient's file opens in the workspace on screen, so its first add has to be meant. */
  private async mayAdd(fileName: string | undefined): Promise<boolean> {
    const sourceId = this.data.sourceId();
    const isKnown = this.workspaceStore.heldVariants().some(({ variantRef }) => variantRef.sourceId === sourceId);
    if (this.isAccepted || isKnown || !this.isOtherSample()) return true;
    const inputs = {
      fileName,
      filePath: this.viewStore.statusOf(this.data.fileLocation())?.path,
      sampleId: this.data.sampleId(),
      notebook: this.workspaceStore.workspace(),
      notebookPath: this.workspaceStore.analyzedSample()?.path,
    };
    this.isAccepted = (await this.dialogs.open(OtherSampleDialog, undefined, inputs)) === true;
    return this.isAccepted;
  }

  private heldAs({ identifiers }: ListedRow): WorkspaceVariant | undefined {
    return markingKeysOf(identifiers, this.data.rowIdentity()).flatMap((key) => this.held().get(key) ?? [])[0];
  }

  /** The row of the moment of the click, however long the change has to wait. */
  private shownRow(rowId: RowId): { row: ListedRow; key: VariantKey } {
    const row = this.data.listedRow(rowId);
    if (!row) throw new Error('The row is no longer in the table.');
    const key = this.buildVariantKey(row.identifiers);
    if (key === EMPTY_VARIANT_KEY) {
      console.error(
        'buildVariantKey: identifierColumnIds is empty/missing on column config — cannot build a stable variant key.',
      );
      console.error('addVariantToWorkspace: aborting, could not build a valid variant key for row', rowId);
      throw new Error('This table has no columns that identify a variant.');
    }
    return { row, key };
  }

  /** Refuses to go on in another workspace than that of the click. */
  private workspaceCheck(): () => void {
    const workspaceId = this.workspaceStore.workspaceId();
    return () => {
      // Without the record nobody can tell what it holds, and a saved change would not show.
      if (this.workspaceStore.workspace()?.id !== workspaceId) throw new Error('The notebook is not open.');
      const refusal = this.workspaceStore.closedNotice();
      if (refusal) throw new Error(refusal);
    };
  }
}
