// Who makes a notebook final, archives or deletes it, or takes a variant out, does so with what they have read of it:
// nothing of that may have changed since.
import type { WorkspaceHistoryEventType } from '#shared/enumerations';
import { isSame } from '#shared/merged';
import type { ReportSubject, Workspace, WorkspaceHistoryEvent } from '#shared/workspace';
import { authorId, type Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { nowReads } from '../http/replaced.ts';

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
  FILE_REMOVED: 'File removed:',
  VARIANT_INTEREST_CHANGED: 'Mark of',
  HYPOTHESIS_SET: 'Hypothesis on',
  HYPOTHESIS_REMOVED: 'Removed the hypothesis on',
  REPORT_VARIANT_ADDED: 'Put into the report:',
  REPORT_VARIANT_REMOVED: 'Taken out of the report:',
  REPORT_COMMENT_UPDATED: 'Report comment on',
  REPORT_TEXT_UPDATED: 'Summary:',
};

/** What is read again before each. */
const SUBJECTS = { sign: 'report', delete: 'report', remove: 'variant' };

interface Unread {
  /** Those that the caller's page has not made itself. */
  changes: readonly WorkspaceHistoryEvent[];
  /** What the sample says by now. */
  facts?: readonly string[];
  purpose?: keyof typeof SUBJECTS;
}

export function checkSigner({ login, impersonator }: Caller): void {
  if (!impersonator) return;
  throw new HttpError(403, `You are acting as "${login}". Nobody can sign or archive a report for somebody else.`);
}

/** Refuses what the caller has not read, and names all of it: the next signature takes it for read. */
export function checkRead(
  caller: Caller,
  { revision }: Workspace,
  { changes, facts = [], purpose = 'sign' }: Unread,
): void {
  const others = changes.filter(({ actor }) => actor?.userPublicId !== authorId(caller));
  const [lead, named] =
    others.length > 0
      ? [`Others have changed this ${SUBJECTS[purpose]}.`, others]
      : [`You have changed this ${SUBJECTS[purpose]} in another window.`, changes];
  const [first, ...more] = [
    ...(named.length > 0 ? [lead, ...new Set(named.map(changeText))] : []),
    ...(facts.length > 0 ? [`The sample has changed since you read this report: ${facts.join(', ')}.`] : []),
  ];
  if (!first) return;
  const text = [`${first} Read it again before you ${purpose} it.`, ...more].join('\n');
  throw new HttpError(409, text, { now: { revision } });
}

export function changedFacts(stored: ReportSubject, read: ReportSubject): string[] {
  return SUBJECT_CAPTIONS.filter(([member]) => !isSame(stored[member], read[member])).map(([member, caption]) =>
    nowReads(caption, [stored[member]].flat().join(', ')),
  );
}

function changeText({ actor, workspaceEventType, description = '' }: WorkspaceHistoryEvent): string {
  const text = [EVENT_CAPTIONS[workspaceEventType], description].filter(Boolean).join(' ').replace(/\.$/, '');
  const short = text.length > LONGEST_CHANGE ? `${text.slice(0, LONGEST_CHANGE)}…` : text;
  return `${actor?.displayName || 'Somebody'}: ${short}.`;
}
