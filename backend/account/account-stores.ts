import type { Database } from '../database/database.ts';
import { Accounts } from './accounts.ts';
import { ApiKeys } from './api-keys.ts';
import { ApiUse } from './api-use.ts';
import { DeviceCodes } from './device-codes.ts';
import { Links } from './links.ts';
import { Organizations } from './organizations.ts';
import { Outbox } from './outbox.ts';
import { SignIns } from './sign-ins.ts';
import { Visits } from './visits.ts';

export type AccountStores = ReturnType<typeof accountStores>;

/** `portalAddress` opens the web door if it is still shut. It ends without a slash, and every link begins with it. */
export function accountStores(database: Database, dataDir: string, portalAddress: () => Promise<string>) {
  const accounts = new Accounts(database);
  const apiKeys = new ApiKeys(database, accounts);
  return {
    database,
    accounts,
    organizations: new Organizations(database),
    visits: new Visits(database),
    signIns: new SignIns(database, accounts),
    links: new Links(database, accounts),
    apiKeys,
    deviceCodes: new DeviceCodes(database, apiKeys),
    apiUse: new ApiUse(database),
    outbox: new Outbox(dataDir),
    portalAddress,
  };
}
