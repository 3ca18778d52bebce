import type { WorkspaceHistoryEventType } from '#shared/enumerations';
import { closedNotice } from '#shared/signed-notebook';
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

export function checkEditable({ status }: Workspace): void {
  const refusal = closedNotice(status);
  if (refusal) throw new HttpError(409, refusal);
}
