import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { sql, type Sql } from './sql.ts';

/** The user of this computer, in the table `owners`. Every record names its owner in the column `ownerId`. */
export const LOCAL_OWNER_ID = 1;

/** The one rule of whether a record is the caller's. What fails it is treated as if it did not exist. */
export function ownedBy(caller: Caller): Sql {
  return sql`ownerId = ${caller.id}`;
}

/** The owner of what is saved under a namespace. Refuses one that the caller may not write to. */
export function ownerOfNamespace(caller: Caller, namespace: string | undefined): number {
  if (namespace !== caller.login) throw new HttpError(403, `You cannot change the presets of "${namespace}".`);
  return caller.id;
}
