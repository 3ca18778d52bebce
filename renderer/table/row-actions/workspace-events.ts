import type { VariantTier } from '#shared/enumerations';
import type { RowId } from '../../query/columns/cell-value';

export interface VariantNote {
  tier?: VariantTier;
  comment?: string;
}

export interface AddToWorkspaceEvent extends VariantNote {
  rowNumber: number;
}

export type BulkAction = 'workspace_add' | 'workspace_remove';

export interface SelectedRowsAction {
  action: BulkAction;
  rowIds: Set<RowId>;
}
