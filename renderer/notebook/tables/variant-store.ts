import { computed, inject, Injectable } from '@angular/core';
import type { VariantTier, WorkspaceVariantType } from '#shared/enumerations';
import type { TableRecord } from '#shared/table-database';
import type { VariantKey, VariantSnapshot } from '#shared/workspace';
import type { RowId, RowValues } from '../../query/columns/cell-value';
import { EMPTY_VARIANT_KEY, variantKeyOf } from '../../table/rows/variant-key';
import { toWorkspaceVariantType } from '../../table/rows/variant-type';
import { WorkspaceStore } from '../record/workspace-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore, type ListedRow } from './data-store';
import { variantSnapshotOf } from './variant-snapshot';

/** Puts rows of one table into the open workspace and takes them out, one after another. What fails, rejects. */
@Injectable()
export class VariantStore {
  private readonly data = inject(DataStore);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private lastChange: Promise<unknown> = Promise.resolve();

  /** The build of the tab's import, where there is one and it is known. */
  readonly genome = computed(() => this.viewStore.genomeOf(this.data.fileLocation()));

  /** A variant that the workspace already holds stays as it is. */
  addVariantToWorkspace(rowId: RowId, tier?: VariantTier, comment?: string): Promise<void> {
    // A tab that is closed while its adds still wait takes its import's status with it.
    const genome = this.genome();
    return this.change(rowId, async (row, key, checkWorkspace) => {
      if (this.workspaceStore.findVariant(this.data.sourceId(), key)) return;
      const snapshot = this.buildVariantSnapshot(await this.fullRecordOf(row), genome);
      checkWorkspace();
      await this.workspaceStore.addVariant(this.data.sourceId(), key, snapshot, this.tableType(), tier, comment);
    });
  }

  removeVariantFromWorkspace(rowId: RowId): Promise<void> {
    return this.change(rowId, async (_row, key) => {
      const held = this.workspaceStore.findVariant(this.data.sourceId(), key);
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
    return variantKeyOf(row, this.data.identifierColumnIds());
  }

  buildVariantSnapshot(row: RowValues, genome = this.genome()): VariantSnapshot {
    const facts = variantSnapshotOf(this.data.columnsAvailable(), row, this.data.sampleId());
    return { variantType: this.tableType(), genome, ...facts };
  }

  tableType(): WorkspaceVariantType {
    return toWorkspaceVariantType(this.data.columnConfig()?.tableVariantType);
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
    const done = this.lastChange.then(async () => {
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
    this.lastChange = done.catch(() => undefined);
    return done;
  }
}
