import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { Database } from './database.ts';
import { sql, type Sql } from './sql.ts';

/** The user of this computer, in the table `owners`. A record names its owner in the column `ownerId`, or hangs on one that does. */
export const LOCAL_OWNER_ID = 1;

/** Fixed, so that presets stay their owner's when the data directory moves to another computer. */
export const LOCAL_LOGIN = 'local';

/** Returns the id. */
export function newOwner(database: Database, kind: 'account' | 'organization'): number {
  return Number(database.get<{ id: number }>`INSERT INTO owners (kind) VALUES (${kind}) RETURNING id`?.id);
}

/**
 * The one rule of whether a record is the caller's. What fails it is treated as if it did not exist.
 * Being an administrator gives nobody another's records.
 */
export function ownedBy(caller: Caller): Sql {
  return ownerIn([...namespacesOf(caller).values()]);
}

/** For a sample and what hangs on it: the caller's own, or shared with one of the caller's organisations. */
export function ofReadableSample(caller: Caller, sampleId: Sql): Sql {
  return sql`(${ownedBy(caller)} OR ${isSharedWith(caller, sampleId)})`;
}

export function isSharedWith({ organizations }: Caller, sampleId: Sql): Sql {
  if (organizations.length === 0) return sql`FALSE`;
  const ids = JSON.stringify(organizations.map(({ id }) => id));
  return sql`EXISTS (SELECT 1 FROM sample_shares AS share
    WHERE share.sampleId = ${sampleId} AND share.organizationId IN (SELECT value FROM json_each(${ids})))`;
}

/** Of the caller's records, those of one organisation, or without one the personal ones. */
export function ownedWithin(caller: Caller, organizationId: number | undefined): Sql {
  if (organizationId === undefined) return ownedBy({ ...caller, organizations: [] });
  return ownerIn([ownerWithin(caller, organizationId)]);
}

/** The owner of what the caller makes for an organisation, or without one for themselves. */
export function ownerWithin(caller: Caller, organizationId: number | undefined): number {
  if (organizationId === undefined) return caller.id;
  if (caller.organizations.some(({ id }) => id === organizationId)) return organizationId;
  throw new HttpError(403, 'You are not a member of this organisation.');
}

/** The owner of what is saved under a namespace. Refuses one that the caller may not write to. */
export function ownerOfNamespace(caller: Caller, namespace = ''): number {
  const ownerId = namespacesOf(caller).get(namespace);
  if (!ownerId) throw new HttpError(403, `You cannot change the presets of "${namespace}".`);
  return ownerId;
}

export function actsForNamespace(caller: Caller, namespace = ''): boolean {
  return namespacesOf(caller).has(namespace);
}

/** Everybody for whom the caller acts. A desktop that was connected to an account keeps what the local user made. */
function namespacesOf({ id, login, organizations, rights }: Caller): Map<string, number> {
  const owners = new Map(organizations.map(({ name, id }) => [`@${name}`, id])).set(login, id);
  return rights.includes('desktop') ? owners.set(LOCAL_LOGIN, LOCAL_OWNER_ID) : owners;
}

function ownerIn(ids: number[]): Sql {
  return sql`ownerId IN (SELECT value FROM json_each(${JSON.stringify(ids)}))`;
}
