import { computed, inject, Injectable } from '@angular/core';
import type { VariantTier, WorkspaceVariantType } from '#shared/enumerations';
import { inTurn } from '#shared/in-turn';
import type { TableRecord } from '#shared/table-database';
import type { VariantKey, VariantSnapshot, WorkspaceVariant } from '#shared/workspace';
import { DialogService } from '../../frame/dialogs/dialog-service';
import type { RowId, RowValues } from '../../query/columns/cell-value';
import { EMPTY_VARIANT_KEY, heldKeyOf, markingKeysOf, variantKeyOf } from '../../table/rows/variant-key';
import { toWorkspaceVariantType } from '../../table/rows/variant-type';
import { listArtifacts } from '../layout/artifact-item';
import { originOfFile } from '../record/variant-origins';
import { WorkspaceStore } from '../record/workspace-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore, type ListedRow } from './data-store';
import { OtherSampleDialog } from './other-sample-dialog';
import { variantSnapshotOf } from './variant-snapshot';

/** Puts rows of one table into the open workspace and takes them out, one after another. What fails, rejects. */
@Injectable()
export class VariantStore {
  private readonly data = inject(DataStore);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly dialogs = inject(DialogService);
  private readonly artifacts = computed(() =>
    listArtifacts(this.workspaceStore.analysisRuns(), this.workspaceStore.workspaceFiles(), []),
  );
  private readonly inTurn = inTurn();
  private isAccepted = false;
  private refusals = 0;

  /** The build of the tab's import, where there is one and it is known. */
  readonly genome = computed(() => this.viewStore.genomeOf(this.data.fileLocation()));

  /** The workspace's variants from this table, by the key that marks their row. */
  readonly held = computed(() => {
    const own = this.workspaceStore
      .heldVariants()
      .filter(({ variantRef }) => variantRef.sourceId === this.data.sourceId());
    return new Map(own.map((variant) => [heldKeyOf(variant, this.data.rowIdentity()), variant]));
  });

  /** A variant that the workspace already holds takes the tier and the comment. */
  addVariantToWorkspace(rowId: RowId, tier?: VariantTier, comment?: string): Promise<void> {
    // A tab that is closed while its adds still wait takes its import's status with it.
    const file = this.file();
    const refusals = this.refusals;
    return this.change(rowId, async (row, key, checkWorkspace) => {
      const held = this.heldAs(row);
      if (held) return this.workspaceStore.amendVariant(held, tier, comment);
      // One "Cancel" answers for all rows of a bulk add.
      if (refusals !== this.refusals || !(await this.mayAdd(file.fileName))) return;
      const snapshot = this.buildVariantSnapshot(await this.fullRecordOf(row), file);
      checkWorkspace();
      const type = snapshot.variantType ?? this.tableType();
      await this.workspaceStore.addVariant(this.data.sourceId(), key, snapshot, type, tier, comment);
    });
  }

  removeVariantFromWorkspace(rowId: RowId): Promise<void> {
    return this.change(rowId, async (row) => {
      const held = this.heldAs(row);
      if (held) await this.workspaceStore.removeVariant(held.id);
    });
  }

  /** Refuses an answer that is not the row the user saw. */
  async fullRecordOf(row: ListedRow): Promise<TableRecord> {
    const record = await this.data.getFullRecord(row);
    if (!record) {
      console.error('Could not fetch full record for row ID:', row.rowId);
      throw new Error('The row is no longer in the table.');
    }
    if (this.buildVariantKey(record) !== this.buildVariantKey(row.identifiers)) {
      throw new Error('The table has changed since the row was shown.');
    }
    return record;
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

  file(): Pick<VariantSnapshot, 'genome' | 'genomeAssumed' | 'otherGenome' | 'fileName'> {
    const imported = this.viewStore.statusOf(this.data.fileLocation());
    const listed = this.artifacts().find(({ sourceId }) => sourceId === this.data.sourceId());
    return {
      ...originOfFile(imported),
      fileName: imported?.displayName ?? listed?.displayName,
    };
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
    const inputs = { fileName, sampleId: this.data.sampleId(), notebook: this.workspaceStore.workspace() };
    this.isAccepted = (await this.dialogs.open(OtherSampleDialog, undefined, inputs)) === true;
    if (!this.isAccepted) this.refusals++;
    return this.isAccepted;
  }

  private heldAs({ identifiers }: ListedRow): WorkspaceVariant | undefined {
    return markingKeysOf(identifiers, this.data.rowIdentity()).flatMap((key) => this.held().get(key) ?? [])[0];
  }

  /** The row and the workspace are those of the moment of the click, however long the change has to wait. */
  private change(
    rowId: RowId,
    apply: (row: ListedRow, key: VariantKey, checkWorkspace: () => void) => Promise<void>,
  ): Promise<void> {
    const row = this.data.listedRow(rowId);
    const workspaceId = this.workspaceStore.workspaceId();
    const checkWorkspace = () => {
      // Without the record nobody can tell what it holds, and a saved change would not show.
      if (this.workspaceStore.workspace()?.id !== workspaceId) throw new Error('The notebook is not open.');
    };
    return this.inTurn(async () => {
      if (!row) throw new Error('The row is no longer in the table.');
      const key = this.buildVariantKey(row.identifiers);
      if (key === EMPTY_VARIANT_KEY) {
        console.error(
          'buildVariantKey: identifierColumnIds is empty/missing on column config — cannot build a stable variant key.',
        );
        console.error('addVariantToWorkspace: aborting, could not build a valid variant key for row', rowId);
        throw new Error('This table has no columns that identify a variant.');
      }
      await this.workspaceStore.settled();
      checkWorkspace();
      await apply(row, key, checkWorkspace);
    });
  }
}
