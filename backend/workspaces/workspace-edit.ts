import type { WorkspaceHistoryEventType, WorkspaceStatus } from '#shared/enumerations';
import type { Workspace, WorkspaceActor, WorkspaceReport } from '#shared/workspace';
import { HttpError } from '../http/http-error.ts';

/** Unlike a cloud's answer, a stored workspace always has its lists. */
export type StoredWorkspace = Workspace &
  Required<Pick<Workspace, 'samplePublicId' | 'variants' | 'files'>> & { report: Required<WorkspaceReport> };

/** One change under way. An edit alters `workspace` in place and tells the history what it did. */
export interface WorkspaceEdit {
  workspace: StoredWorkspace;
  actor: WorkspaceActor;
  now: string;
  log: (type: WorkspaceHistoryEventType, description: string) => void;
}

/** A signed report must stay what was signed. */
export function checkEditable({ status }: Workspace): void {
  if (isSigned(status)) {
    throw new HttpError(409, `This notebook is ${status.toLowerCase()} and can no longer be changed.`);
  }
}

export function isSigned(status: WorkspaceStatus): boolean {
  return status === 'FINAL' || status === 'ARCHIVED';
}
