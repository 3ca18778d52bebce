import type { WorkspaceHistoryEventType } from '#shared/enumerations';

const MILESTONES: readonly WorkspaceHistoryEventType[] = [
  'WORKSPACE_CREATED',
  'WORKSPACE_CLONED',
  'STATUS_CHANGE',
  'WORKSPACE_ASSIGNED',
  'WORKSPACE_UNASSIGNED',
];

/** True for the everyday edits that a reader of the history may hide. */
export function isWorkspaceEventDetail(type: WorkspaceHistoryEventType): boolean {
  return !MILESTONES.includes(type);
}
