import { randomUUID } from 'node:crypto';
import type { WorkspaceActor, WorkspaceHistoryEvent } from '#shared/workspace';
import { LOCAL_ACTOR } from '../account/local-user.ts';
import { found, HttpError } from '../http/http-error.ts';
import type { Collection, Records } from '../records/records.ts';
import type { StoredWorkspace, WorkspaceEdit } from './workspace-edit.ts';

interface SampleName {
  publicId: string;
  name: string;
}

/** The notebooks and their audit trail. A change and its history are stored together or not at all. */
export class Workspaces {
  private readonly records: Records;
  private readonly workspaces: Collection<StoredWorkspace>;
  /** Kept by sample, so that they outlive a deleted notebook. */
  private readonly events: Collection<WorkspaceHistoryEvent>;

  constructor(records: Records) {
    this.records = records;
    this.workspaces = records.collection('workspace');
    this.events = records.collection('workspace-event');
  }

  get(id: string): StoredWorkspace {
    return found(this.workspaces.get(id), 'The notebook');
  }

  /** Newest first. */
  ofSample(samplePublicId: string): StoredWorkspace[] {
    return this.workspaces.list(samplePublicId).toReversed();
  }

  /** Oldest first. */
  historyOfSample(samplePublicId: string): WorkspaceHistoryEvent[] {
    return this.events.list(samplePublicId);
  }

  history(id: string): WorkspaceHistoryEvent[] {
    return this.historyOfSample(this.get(id).samplePublicId).filter(({ workspaceId }) => workspaceId === id);
  }

  create(sample: SampleName, actor: WorkspaceActor, name?: string, description = ''): StoredWorkspace {
    const workspace: StoredWorkspace = {
      ...newDraft(actor, name),
      samplePublicId: sample.publicId,
      sampleName: sample.name,
      phenotype: { description, hpoTerms: [] },
      files: [],
      variants: [],
      report: { variants: [], reportText: '' },
    };
    return this.apply(workspace, actor, ({ log }) => log('WORKSPACE_CREATED', ''));
  }

  /** The notebook that a file of the sample opens in. */
  draftOf(sample: SampleName): StoredWorkspace {
    return this.ofSample(sample.publicId).find(({ status }) => status === 'DRAFT') ?? this.create(sample, LOCAL_ACTOR);
  }

  copy(id: string, actor: WorkspaceActor): StoredWorkspace {
    const { name, samplePublicId, sampleName, phenotype, files, variants, report } = this.get(id);
    const copy = {
      ...newDraft(actor, `Copy of ${name}`),
      samplePublicId,
      sampleName,
      phenotype,
      files,
      variants,
      report,
    };
    return this.apply(copy, actor, ({ log }) => log('WORKSPACE_CLONED', `From "${name}"`));
  }

  edit(id: string, actor: WorkspaceActor, change: (edit: WorkspaceEdit) => void): StoredWorkspace {
    return this.apply(this.get(id), actor, change);
  }

  delete(id: string, actor: WorkspaceActor): void {
    this.records.atomically(() => {
      this.edit(id, actor, ({ workspace, log }) => {
        if (workspace.status !== 'DRAFT') throw new HttpError(409, 'Only a draft can be deleted. Archive it instead.');
        log('STATUS_CHANGE', 'Deleted');
      });
      this.workspaces.delete(id);
    });
  }

  private apply(workspace: StoredWorkspace, actor: WorkspaceActor, change: (edit: WorkspaceEdit) => void) {
    const now = new Date().toISOString();
    const log: WorkspaceEdit['log'] = (workspaceEventType, description) => {
      const { id: workspaceId, name: workspaceName, samplePublicId } = workspace;
      const event = { workspaceId, workspaceName, workspaceEventType, description, date: now, actor };
      this.events.put(randomUUID(), event, samplePublicId);
    };
    return this.records.atomically(() => {
      change({ workspace, actor, now, log });
      this.workspaces.put(workspace.id, workspace, workspace.samplePublicId);
      return workspace;
    });
  }
}

function newDraft(createdBy: WorkspaceActor, name?: string) {
  const createdAt = new Date().toISOString();
  const defaultName = `Workspace ${createdAt.slice(0, 19).replace('T', ' ')}`;
  return { id: randomUUID(), name: name?.trim() || defaultName, status: 'DRAFT', createdAt, createdBy } as const;
}
