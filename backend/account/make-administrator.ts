import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Account } from '#shared/account-record';
import { Database, DATABASE_FILE } from '../database/database.ts';
import type { Caller } from '../http/caller.ts';
import { Accounts } from './accounts.ts';
import { LOCAL_USER } from './local-user.ts';

/**
 * There is no built-in administrator: the first one is made by whoever can write to the data directory. It is also the way
 * back for the only one, who may have disabled their own account.
 */
export async function makeAdministrator(dataDir: string, login: string): Promise<Account> {
  const unknown = new Error(`There is no account "${login}" in ${dataDir}. Sign up in the portal first.`);
  if (!existsSync(join(dataDir, DATABASE_FILE))) throw unknown;

  const database = await Database.open(dataDir);
  const accounts = new Accounts(database);
  try {
    return database.atomically(() => {
      const account = accounts.findByLogin(login);
      if (!account) throw unknown;
      const operator: Caller = { ...LOCAL_USER, client: { source: 'COMMAND' } };
      return accounts.change(operator, account.id, { enabled: true, roles: [...account.roles, 'ROLE_ADMIN'] });
    });
  } finally {
    database.close();
  }
}
