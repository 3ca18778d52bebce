// Who may read and who may change a genes list or a variants list.
import type { Database } from '../database/database.ts';
import { LOCAL_LOGIN, LOCAL_OWNER_ID, ownedBy, ownerWithin } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { Caller, Membership } from '../http/caller.ts';

export type ListOwner = { kind: 'user'; id: number; login: string } | ({ kind: 'organization' } & Membership);

/** The owner, and the members of an owning organisation. */
export function changeableBy(caller: Caller | undefined): Sql {
  return caller ? ownedBy(caller) : sql`false`;
}

/** What the local user made stays on the desktop, public or not. */
export function readableBy(caller: Caller | undefined): Sql {
  return sql`(${changeableBy(caller)} OR (publiclyAvailable AND ownerId <> ${LOCAL_OWNER_ID}))`;
}

/** A personal list keeps its owner: an edit on a connected desktop must not move the local user's into the portal. */
export function ownerAfterSave(caller: Caller, organizationId: number | undefined, before?: ListOwner): number {
  return organizationId === undefined && before?.kind === 'user' ? before.id : ownerWithin(caller, organizationId);
}

export function listOwner(database: Database, id: number): ListOwner {
  const organization = database.get<Membership>`
    SELECT id, publicId, shortName AS name FROM organizations WHERE id = ${id}`;
  if (organization) return { kind: 'organization', ...organization };
  const account = database.get<{ login: string }>`SELECT login FROM accounts WHERE id = ${id}`;
  return { kind: 'user', id, login: account?.login ?? LOCAL_LOGIN };
}
