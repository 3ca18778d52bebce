// Changes of the notebook as a whole: its status, its description and its files.
import { randomUUID } from 'node:crypto';
import type { WorkspaceStatus } from '#shared/enumerations';
import { isSame, merged } from '#shared/merged';
import type { Workspace, WorkspaceActor, WorkspaceFile, WorkspacePhenotype } from '#shared/workspace';
import { found } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { checkEditable, type StoredWorkspace, type WorkspaceEdit } from './workspace-edit.ts';

/** A phenotype is sent as a whole. */
const NO_PHENOTYPE: WorkspacePhenotype = { description: undefined, hpoTerms: undefined };

/**
 * Archiving skips checkEditable, while a move to any other status must pass it. Asking for the
 * present status does nothing, so it neither logs nor renews a date.
 */
export function moveTo({ workspace, now, log }: WorkspaceEdit, status: WorkspaceStatus): void {
  if (workspace.status === status) return;
  if (status !== 'ARCHIVED') checkEditable(workspace);
  // Logged before the assignment, since the text needs the old status, as in "DRAFT → REVIEW".
  log('STATUS_CHANGE', `${workspace.status} → ${status}`);
  workspace.status = status;
  // Back in DRAFT the review date is cleared; the next move to REVIEW sets a new one.
  if (status === 'DRAFT') workspace.reviewAt = undefined;
  if (status === 'REVIEW') workspace.reviewAt = now;
  if (status === 'FINAL') workspace.finalAt = now;
  if (status === 'ARCHIVED') workspace.archivedAt = now;
}

export function rename({ workspace, log }: WorkspaceEdit, wanted: string, seen?: Pick<Workspace, 'name'>): void {
  const { name: before } = workspace;
  const { name } = replaced(workspace, { name: wanted }, seen, () => nowReads('Name', before));
  if (name === before) return;
  log('METADATA_UPDATED', `Renamed from "${before}" to "${name}"`);
  workspace.name = name;
}

/**
 * An undefined actor takes the assignment away. Passing the notebook from one person to another
 * logs only the new assignment.
 */
export function assign(
  { workspace, log }: WorkspaceEdit,
  wanted: WorkspaceActor | undefined,
  seen?: Pick<Workspace, 'assignedTo'>,
): void {
  const { assignedTo: before } = workspace;
  const { assignedTo } = replaced(workspace, { assignedTo: wanted }, seen, () =>
    nowReads('Assignment', before?.displayName),
  );
  if (isSame(assignedTo, before)) return;
  if (assignedTo) log('WORKSPACE_ASSIGNED', assignedTo.displayName);
  else if (before) log('WORKSPACE_UNASSIGNED', before.displayName);
  // Both members hold the same actor and must change together.
  workspace.assignedTo = workspace.assignment = assignedTo;
}

export function describe(edit: WorkspaceEdit, wanted: string, seen?: Pick<WorkspacePhenotype, 'description'>): void {
  const { phenotype = {} } = edit.workspace;
  const described = replaced(phenotype, { description: wanted }, seen, () =>
    nowReads('Description', phenotype.description),
  );
  // changePhenotype stores what it gets as the whole phenotype, so this record must still carry
  // the hpoTerms.
  changePhenotype(edit, described);
}

export function setPhenotype(
  edit: WorkspaceEdit,
  wanted: WorkspacePhenotype,
  seen?: Pick<Workspace, 'phenotype'>,
): void {
  const { phenotype = {} } = edit.workspace;
  // A member missing from the request counts as cleared, not as untouched: { description: 'x' } is
  // merged as { description: 'x', hpoTerms: undefined }. If seen is given but has no phenotype, it
  // becomes an empty record, which differs from not giving seen at all.
  const { record, clashes } = merged(phenotype, { ...NO_PHENOTYPE, ...wanted }, seen && { ...seen.phenotype });
  // The request has one name for both members, and so must its refusal.
  const refuse = () => nowReads('Phenotype', phenotype.description);
  // Has to run before changePhenotype, so that a refusal leaves the notebook and its log as they
  // were.
  if (clashes.length > 0) replaced(edit.workspace, { phenotype: wanted }, seen, refuse);
  changePhenotype(edit, record);
}

/**
 * The shared last step of describe and setPhenotype. An unchanged phenotype is not logged. The log
 * text leaves out empty parts: no description and the terms A and B give "A, B".
 */
function changePhenotype({ workspace, log }: WorkspaceEdit, phenotype: WorkspacePhenotype): void {
  if (isSame(phenotype, workspace.phenotype)) return;
  workspace.phenotype = phenotype;
  log('PHENOTYPE_UPDATED', [phenotype.description, ...(phenotype.hpoTerms ?? [])].filter(Boolean).join(', '));
}

export function setReportText(
  { workspace, log }: WorkspaceEdit,
  wanted: string,
  seen?: Partial<StoredWorkspace['report']>,
): void {
  const { reportText: before } = workspace.report;
  const { reportText } = replaced(workspace.report, { reportText: wanted }, seen, () => nowReads('Summary', before));
  // Saving the same text again leaves no entry in the log.
  if (reportText === before) return;
  workspace.report.reportText = reportText;
  log('REPORT_TEXT_UPDATED', reportText);
}

/** The page attaches a file every time it opens it. */
export function addFile({ workspace, log }: WorkspaceEdit, file: Omit<WorkspaceFile, 'id'>): void {
  if (workspace.files.some(({ fileRef }) => fileRef?.location === file.fileRef?.location)) return;
  workspace.files.push({ id: randomUUID(), ...file });
  log('FILE_ADDED', fileTitle(file));
}

/**
 * Takes the id that addFile gave the entry, not the location of the file. The entry is looked up
 * first because the log needs its title after it has left the list.
 */
export function removeFile({ workspace, log }: WorkspaceEdit, fileId: string): void {
  const file = found(
    workspace.files.find(({ id }) => id === fileId),
    'The file',
  );
  workspace.files = workspace.files.filter((other) => other !== file);
  log('FILE_REMOVED', fileTitle(file));
}

function fileTitle({ label, fileRef }: Omit<WorkspaceFile, 'id'>): string {
  // The label 'no-label' counts as none. An empty label or display name is passed over too, so the
  // title falls back to the location and at last to an empty text.
  return (label !== 'no-label' && label) || fileRef?.displayName || fileRef?.location || '';
}
