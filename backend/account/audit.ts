import type { AuditEvent } from '#shared/audit-event';
import type { AuditEventType } from '#shared/enumerations';
import type { Database } from '../database/database.ts';
import type { Caller, Client } from '../http/caller.ts';

export interface Happening {
  type: AuditEventType;
  /** An account is `accountSubject(account)`. */
  subject?: { type: string; id: string | number };
  /** Never a password, a key, a link, or a login as it was typed: people type passwords there. */
  metadata?: Record<string, unknown>;
  /** Why it was refused. A refusal that is thrown inside a transaction takes its event with it. */
  failure?: string;
}

/** The first that fits. */
const CATEGORIES: [RegExp, string][] = [
  [/^ADMIN_|^USER_ROLE_/, 'ADMIN'],
  [/^USER_LOG|^PASSWORD_|^API_KEY_/, 'SECURITY'],
  [/^ORGANIZATION_/, 'ORGANIZATION'],
  [/^SAMPLE_/, 'SAMPLE'],
  [/^JOB_/, 'JOB'],
  [/DRIVE_/, 'INTEGRATION'],
  [/^FILE_|^DATA_|^VARIANTS_LIST_/, 'DATA'],
];

export const accountSubject = ({ id }: { id: number }) => ({ type: 'ACCOUNT', id });

/** Call it in the transaction of the change. `by` is only a client where nobody is signed in. */
export function audit(database: Database, by: Caller | Client, { type, subject, metadata, failure }: Happening): void {
  const caller = 'client' in by ? by : undefined;
  const event: Omit<AuditEvent, 'id'> = {
    createdAt: new Date().toISOString(),
    eventCategory: CATEGORIES.find(([types]) => types.test(type))?.[1] ?? 'ACCOUNT',
    eventType: type,
    action: { result: failure ? 'FAILURE' : 'SUCCESS', operation: inWords(type), reason: failure },
    actor: actorOf(caller?.impersonator ?? caller),
    subject: subject && { type: subject.type, id: String(subject.id) },
    context: 'client' in by ? by.client : by,
    metadata: caller?.impersonator ? { ...metadata, impersonatedLogin: caller.login } : metadata,
  };
  database.run`
    INSERT INTO audit_events (createdAt, eventType, result, actorId, subjectId, document)
    VALUES (${event.createdAt}, ${type}, ${event.action.result}, ${event.actor.id}, ${event.subject?.id},
      ${JSON.stringify(event)})`;
}

function actorOf(caller: Caller | undefined): AuditEvent['actor'] {
  if (!caller) return { id: 0, type: 'ANONYMOUS', roles: [] };
  const { id, publicId, login, rights, roles } = caller;
  const type = rights.includes('account') ? 'USER' : 'LOCAL_USER';
  return { id, publicId, type, roles: [...roles], userDetails: { login } };
}

function inWords(type: AuditEventType): string {
  return (type.charAt(0) + type.slice(1).toLowerCase()).replaceAll('_', ' ').replace(/^Api/, 'API');
}
