/*
 * Turns an audit event into the entry that the log shows: a sentence in words, with the user, the
 * sample and the organization it concerns. `logEntry` puts the entry together and leaves the
 * sentence to `inWords`. Neither reads a store; names come from the lookups that the caller passes
 * in, and an id is taken from the event's subject before its metadata.
 */
import type { Account } from '#shared/account-record';
import type { LogEntry } from '#shared/api/audit-log';
import type { AuditEvent } from '#shared/audit-event';
import type { AuditEventType } from '#shared/enumerations';

/**
 * Each lookup may find nothing. The login kept in the event then stands in for a user's name and
 * the number for a sample's, and an organization is left out.
 */
export interface Names {
  account(id: number): Pick<Account, 'login' | 'name'> | undefined;
  organization(id: number): { name: string } | undefined;
  sample(id: string): string | undefined;
}

/** Where the event's own name would not say it plainly. */
const WORDS: Partial<Record<AuditEventType, string>> = {
  USER_REGISTERED: 'Signed up',
  USER_LOGIN: 'Signed in',
  USER_LOGIN_FAILED: 'Sign-in',
  USER_LOGOUT: 'Signed out',
  USER_ROLE_CHANGED: 'Roles changed',
  EMAIL_CONFIRMED: 'E-mail address confirmed',
  EMAIL_CONFIRMATION_FAILED: 'E-mail confirmation',
  JOB_SUBMISSION_FAILED: 'Job submission',
  DRIVE_IMPORT_FAILED: 'Drive import',
  ADMIN_PASSWORD_CHANGED: 'Password set by an administrator',
  ADMIN_PASSWORD_RESET_LINK_GENERATED: 'Password reset link generated',
  ADMIN_PASSWORD_RESET_LINK_USED: "Password set with an administrator's link",
  ADMIN_IMPERSONATION_STARTED: 'Impersonation started',
  ADMIN_IMPERSONATION_ENDED: 'Impersonation ended',
};

/**
 * The subject wins over the metadata. A number in the metadata becomes a string, so that both ways
 * give the same type; a `sampleId` of another type is ignored.
 */
export function sampleIdOf({ subject, metadata }: AuditEvent): string | undefined {
  if (subject?.type === 'SAMPLE') return subject.id;
  const id = metadata?.['sampleId'];
  return typeof id === 'number' ? String(id) : undefined;
}

/**
 * An audit event as the log tells it. A sample that its reader may not open goes by its number, since a name can be a
 * patient's, and has no id to link to.
 */
export function logEntry(event: AuditEvent, names: Names): LogEntry {
  const { actor, subject, metadata = {} } = event;
  const organizationId = subject?.type === 'ORGANIZATION' ? subject.id : metadata['organizationId'];
  // The computer's own user has no profile to link to.
  const publicId = actor.type === 'USER' ? actor.publicId : undefined;
  const sampleId = sampleIdOf(event);
  // Undefined both without a sample and for a sample whose name is withheld. The entry tells the
  // two apart by `sampleId`: the first shows no sample, the second `#12` without an id.
  const sampleName = sampleId && names.sample(sampleId);
  return {
    body: inWords(event, names),
    user: actor.id
      ? { id: actor.id, publicId, name: names.account(actor.id)?.name ?? actor.userDetails?.login }
      : undefined,
    sampleId: sampleName === undefined ? undefined : sampleId,
    sample: sampleId ? { name: sampleName ?? `#${sampleId}` } : undefined,
    organization: organizationId ? names.organization(Number(organizationId)) : undefined,
    date: event.createdAt,
  };
}

/** "Failed: Sign-in for anna. Wrong password." */
function inWords({ eventType, action, actor, subject, metadata }: AuditEvent, names: Names): string {
  // Subject ids are strings and actor ids numbers, hence the conversion. Someone who changes their
  // own account gets no "for ...".
  const isOther = subject?.type === 'ACCOUNT' && subject.id !== String(actor.id);
  const other = isOther ? names.account(Number(subject.id))?.login : undefined;
  const actingAs = metadata?.['impersonatedLogin'];
  // The first of the three that is present. `flat` lets a single value and a list take the same
  // way: two roles are joined by a comma, and with none present the result is an empty string,
  // which the filter below drops.
  const detail = [metadata?.['email'] ?? metadata?.['newHeadEmail'] ?? metadata?.['newRoles']].flat().join(', ');
  return [
    action.result === 'FAILURE' && 'Failed: ',
    WORDS[eventType] ?? action.operation,
    other && ` for ${other}`,
    detail && ` (${detail})`,
    typeof actingAs === 'string' && eventType !== 'ADMIN_IMPERSONATION_ENDED' && `, while impersonating ${actingAs}`,
    '.',
    action.reason && ` ${action.reason}`,
  ]
    .filter(Boolean)
    .join('');
}
