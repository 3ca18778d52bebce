import { inject, Injectable, InjectionToken } from '@angular/core';
import { WorkspaceRemoteService } from './workspace-remote-service';

/** Keeps workspaces on the server behind `API_BASE_URL`. */
@Injectable({ providedIn: 'root' })
export class WorkspaceRepositoryAdapter extends WorkspaceRemoteService {
  readonly get = this.getWorkspace.bind(this);
  readonly create = this.createWorkspace.bind(this);
  readonly listBySample = this.listWorkspacesBySample.bind(this);
  readonly copy = this.copyWorkspace.bind(this);
  readonly delete = this.deleteWorkspace.bind(this);
}

/** Where workspaces are kept. Every operation yields one answer or one failure. */
export type WorkspaceRepository = Pick<WorkspaceRepositoryAdapter, keyof WorkspaceRepositoryAdapter>;

export const WORKSPACE_REPOSITORY = new InjectionToken<WorkspaceRepository>('WORKSPACE_REPOSITORY', {
  factory: () => inject(WorkspaceRepositoryAdapter),
});
