// Changes of the notebook as a whole: its status, its description and its files.
import { randomUUID } from 'node:crypto';
import type { WorkspaceStatus } from '#shared/enumerations';
import type { WorkspaceActor, WorkspaceFile, WorkspacePhenotype } from '#shared/workspace';
import { found } from '../http/http-error.ts';
import { checkEditable, type WorkspaceEdit } from './workspace-edit.ts';

export function moveTo({ workspace, now, log }: WorkspaceEdit, status: WorkspaceStatus): void {
  if (workspace.status === status) return;
  if (status !== 'ARCHIVED') checkEditable(workspace);
  log('STATUS_CHANGE', `${workspace.status} → ${status}`);
  workspace.status = status;
  if (status === 'DRAFT') workspace.reviewAt = undefined;
  if (status === 'REVIEW') workspace.reviewAt = now;
  if (status === 'FINAL') workspace.finalAt = now;
  if (status === 'ARCHIVED') workspace.archivedAt = now;
}

export function rename({ workspace, log }: WorkspaceEdit, name: string): void {
  log('METADATA_UPDATED', `Renamed from "${workspace.name}" to "${name}"`);
  workspace.name = name;
}

export function assign({ workspace, log }: WorkspaceEdit, assignee: WorkspaceActor | undefined): void {
  if (assignee) log('WORKSPACE_ASSIGNED', assignee.displayName);
  else if (workspace.assignedTo) log('WORKSPACE_UNASSIGNED', workspace.assignedTo.displayName);
  workspace.assignedTo = workspace.assignment = assignee;
}

export function setPhenotype({ workspace, log }: WorkspaceEdit, phenotype: WorkspacePhenotype): void {
  workspace.phenotype = phenotype;
  log('PHENOTYPE_UPDATED', [phenotype.description, ...(phenotype.hpoTerms ?? [])].filter(Boolean).join(', '));
}

export function setReportText({ workspace, log }: WorkspaceEdit, reportText: string): void {
  if (workspace.report.reportText === reportText) return;
  workspace.report.reportText = reportText;
  log('REPORT_TEXT_UPDATED', reportText);
}

/** The page attaches a file every time it opens it. */
export function addFile({ workspace, log }: WorkspaceEdit, file: Omit<WorkspaceFile, 'id'>): void {
  if (workspace.files.some(({ fileRef }) => fileRef?.location === file.fileRef?.location)) return;
  workspace.files.push({ id: randomUUID(), ...file });
  log('FILE_ADDED', fileTitle(file));
}

export function removeFile({ workspace, log }: WorkspaceEdit, fileId: string): void {
  const file = found(
    workspace.files.find(({ id }) => id === fileId),
    'The file',
  );
  workspace.files = workspace.files.filter((other) => other !== file);
  log('FILE_REMOVED', fileTitle(file));
}

function fileTitle({ label, fileRef }: Omit<WorkspaceFile, 'id'>): string {
  return (label !== 'no-label' && label) || fileRef?.displayName || fileRef?.location || '';
}
