import type { VariantTier } from '#shared/enumerations';
import type { TextSignal, UnsentTexts } from '../../frame/loading/unsent-texts';
import type { RowId } from '../../query/columns/cell-value';

export interface VariantNote {
  tier?: VariantTier;
  comment?: string;
}

export interface AddToWorkspaceEvent extends VariantNote {
  rowNumber: number;
}

/** The comment that is being written for a row that is not in the notebook yet. */
export function rowComment(texts: UnsentTexts, sampleId = '', databaseId = '', rowNumber: RowId): TextSignal {
  return texts.of('row comment', sampleId, databaseId, String(rowNumber));
}

export type BulkAction = 'workspace_add' | 'workspace_remove';

export interface SelectedRowsAction {
  action: BulkAction;
  rowIds: Set<RowId>;
}
