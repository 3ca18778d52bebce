import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Account } from '#shared/account-record';
import { Database, DATABASE_FILE } from '../database/database.ts';
import { Accounts } from './accounts.ts';
import { accountSubject, audit } from './audit.ts';
import { LOCAL_USER } from './local-user.ts';

/** There is no built-in administrator: the first one is made by whoever can write to the data directory. */
export async function makeAdministrator(dataDir: string, login: string): Promise<Account> {
  const unknown = new Error(`There is no account "${login}" in ${dataDir}. Sign up in the portal first.`);
  if (!existsSync(join(dataDir, DATABASE_FILE))) throw unknown;

  const database = await Database.open(dataDir);
  const accounts = new Accounts(database);
  try {
    return database.atomically(() => {
      const account = accounts.findByLogin(login);
      if (!account) throw unknown;
      if (account.roles.includes('ROLE_ADMIN')) return account;
      const change = { subject: accountSubject(account), metadata: { added: ['ROLE_ADMIN'] } };
      audit(database, { ...LOCAL_USER, client: { source: 'COMMAND' } }, { type: 'USER_ROLE_CHANGED', ...change });
      return accounts.update(account.id, { roles: [...account.roles, 'ROLE_ADMIN'] });
    });
  } finally {
    database.close();
  }
}
