// Who makes a notebook final, archives or deletes it, does so for good with what they have read of it: nothing of that
// may have changed since.
import type { WorkspaceHistoryEventType } from '#shared/enumerations';
import { isSame } from '#shared/merged';
import type { ReportSubject, WorkspaceHistoryEvent } from '#shared/workspace';
import { HttpError } from '../http/http-error.ts';
import { nowReads } from '../http/replaced.ts';

const MOST_CHANGES = 5;
const LONGEST_CHANGE = 120;

const SUBJECT_CAPTIONS: [keyof ReportSubject, string][] = [
  ['patientSex', 'Sex'],
  ['primaryDiagnosis', 'Diagnosis'],
  ['hpoTerms', 'Phenotype terms'],
  ['collectionDate', 'Collection date'],
];

/** Where the description alone does not say what was done. */
const EVENT_CAPTIONS: Partial<Record<WorkspaceHistoryEventType, string>> = {
  STATUS_CHANGE: 'Status',
  WORKSPACE_ASSIGNED: 'Assigned to',
  WORKSPACE_UNASSIGNED: 'No longer assigned to',
  COMMENT_ADDED: 'Note on',
  VARIANT_ADDED: 'Added',
  VARIANT_REMOVED: 'Removed',
  PHENOTYPE_UPDATED: 'Phenotype',
  VARIANT_INTEREST_CHANGED: 'Mark of',
  HYPOTHESIS_SET: 'Hypothesis on',
  HYPOTHESIS_REMOVED: 'Removed the hypothesis on',
  REPORT_VARIANT_ADDED: 'Put into the report:',
  REPORT_VARIANT_REMOVED: 'Taken out of the report:',
  REPORT_COMMENT_UPDATED: 'Report comment on',
  REPORT_TEXT_UPDATED: 'Summary:',
};

export function checkNotebookRead(changes: readonly WorkspaceHistoryEvent[], purpose = 'sign'): void {
  if (changes.length === 0) return;
  const names = [...new Set(changes.map(({ actor }) => actor?.displayName || 'Somebody'))];
  const texts = [...new Set(changes.map(changeText))];
  const others = texts.length - MOST_CHANGES;
  const shown = [...texts.slice(-MOST_CHANGES), ...(others > 0 ? [`and ${others} more`] : [])];
  throw new HttpError(
    409,
    `${names.join(' and ')} ${names.length > 1 ? 'have' : 'has'} changed this notebook since you read it: ` +
      `${shown.join('; ')}. Read it again before you ${purpose} it.`,
  );
}

export function checkSubjectRead(stored: ReportSubject, read: ReportSubject): void {
  const changed = SUBJECT_CAPTIONS.filter(([member]) => !isSame(stored[member], read[member]));
  if (changed.length === 0) return;
  const texts = changed.map(([member, caption]) => nowReads(caption, [stored[member]].flat().join(', ')));
  throw new HttpError(
    409,
    `The sample has changed since you read this report: ${texts.join(', ')}. Read it again before you sign it.`,
  );
}

function changeText({ workspaceEventType, description = '' }: WorkspaceHistoryEvent): string {
  const text = [EVENT_CAPTIONS[workspaceEventType], description].filter(Boolean).join(' ').replace(/\.$/, '');
  return text.length > LONGEST_CHANGE ? `${text.slice(0, LONGEST_CHANGE)}…` : text;
}
