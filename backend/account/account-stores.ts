/*
 * Builds the stores for accounts over one database, in order of need: the keys take the accounts,
 * the device codes take the keys, and the connect attempt takes both codes and keys. Route
 * builders receive the whole set and pick out what they use, and its type follows from what is
 * returned here.
 */
import type { Database } from '../database/database.ts';
import { Accounts } from './accounts.ts';
import { ApiKeys } from './keys/api-keys.ts';
import { ApiUse } from './usage/api-use.ts';
import { ConnectAttempt } from './keys/connect-attempt.ts';
import { DeviceCodes } from './keys/device-codes.ts';
import { Links } from './sign-in/links.ts';
import { Organizations } from './organizations/organizations.ts';
import { Outbox } from './outbox.ts';
import { SignIns } from './sign-in/sign-ins.ts';
import { Visits } from './usage/visits.ts';

export type AccountStores = ReturnType<typeof accountStores>;

/** `portalAddress` opens the web door if it is still shut. It ends without a slash, and every link begins with it. */
export function accountStores(database: Database, dataDir: string, portalAddress: () => Promise<string>) {
  const accounts = new Accounts(database);
  const apiKeys = new ApiKeys(database, accounts);
  const deviceCodes = new DeviceCodes(database, apiKeys);
  // The connect attempt keeps its awaited code in memory, so whatever starts, polls or cancels an
  // attempt must share this one object.
  return {
    database,
    accounts,
    organizations: new Organizations(database),
    visits: new Visits(database),
    signIns: new SignIns(database, accounts),
    links: new Links(database, accounts),
    apiKeys,
    deviceCodes,
    connectAttempt: new ConnectAttempt(deviceCodes, apiKeys),
    apiUse: new ApiUse(database),
    outbox: new Outbox(dataDir),
    portalAddress,
  };
}
