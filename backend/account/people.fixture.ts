// People for tests, made beside a running service as the `accounts` command does: through its data directory.
import assert from 'node:assert/strict';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Account } from '#shared/account-record';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { Database } from '../database/database.ts';
import { newOwner } from '../database/owners.ts';
import { testClient } from '../http/client.fixture.ts';
import { SIGN_IN_COOKIE } from '../http/web-door.ts';
import { accountStores } from './account-stores.ts';
import type { AccountChanges } from './accounts.ts';
import { hashPassword } from './sign-in/passwords.ts';

export const TEST_PASSWORD = 'Correct-horse-7';

export type People = Awaited<ReturnType<typeof peopleOf>>;
export type Person = ReturnType<People['user']>;

let testPasswordHash: Promise<string> | undefined;

/** `portal` is the web door's address. */
export async function peopleOf(dataDir: string, portal: string) {
  const passwordHash = await (testPasswordHash ??= hashPassword(TEST_PASSWORD));
  const stores = accountStores(await Database.open(dataDir), dataDir, async () => portal);
  const { database, accounts, signIns, apiKeys } = stores;
  const url = (path: string) => portal + BACKEND_BASE_PATH + path;
  const newKey = (account: Account, name: string) =>
    apiKeys.create(accounts.asCaller(account, { source: 'WEB' }), name);

  /** A confirmed account, LOGIN@clinic.example, whose `call` and `attempt` go signed in through the web door. */
  function user(login: string, changes: AccountChanges = {}) {
    const names = { login, email: `${login}@clinic.example`, firstName: '', lastName: '', newsletter: false };
    const { id } = accounts.create(names, passwordHash);
    const account = accounts.update(id, { roles: ['ROLE_USER', 'ROLE_USER_CONFIRMED'], ...changes });
    const cookie = signIns.start(id);
    const headers = { Cookie: `${SIGN_IN_COOKIE}=${cookie}` };
    return { ...account, cookie, headers, ...testClient(url, headers) };
  }

  /** The mails to an address, oldest first. */
  function mailsTo(email: string): string[] {
    const folder = join(dataDir, 'outbox');
    const names = existsSync(folder) ? readdirSync(folder).sort() : [];
    const mails = names.map((name) => readFileSync(join(folder, name), 'utf8'));
    return mails.filter((mail) => mail.startsWith(`To: ${email}\n`));
  }

  return {
    stores,
    portal,
    /** Of a path of the API, at the web door. */
    url,
    nobody: { headers: {}, ...testClient(url) },
    user,
    unconfirmed: (login: string) => user(login, { roles: ['ROLE_USER'] }),
    administrator: (login = 'admin') => user(login, { roles: ['ROLE_USER', 'ROLE_USER_CONFIRMED', 'ROLE_ADMIN'] }),
    /** A program that asks with a new API key of the account. */
    keyOf(account: Account, name = 'Script') {
      const made = newKey(account, name);
      const headers = { Authorization: `Basic ${btoa(`${account.email}:${made.key}`)}` };
      return { ...made, headers, ...testClient(url, headers) };
    },
    /** From now on the desktop door acts for the account. Returns the id of its key. */
    connectDesktop(account: Account): string {
      const { keyId } = newKey(account, 'Desktop');
      apiKeys.connectDesktop(keyId);
      return keyId;
    },
    /** From now on the administrator's cookie acts as the account. */
    impersonate({ cookie }: { cookie: string }, account: Account): void {
      signIns.impersonate(signIns.findCaller(cookie, { source: 'WEB' }) ?? assert.fail('Not signed in.'), account.id);
    },
    /** Returns its id. */
    organization(shortName: string, head: Account, ...staff: { email: string }[]): number {
      const id = newOwner(database, 'organization');
      database.run`
        INSERT INTO organizations (id, publicId, name, shortName, headEmail, creatorId, createdAt)
        VALUES (${id}, ${`org-${id}`}, ${shortName}, ${shortName}, ${head.email}, ${head.id}, ${head.createdAt})`;
      for (const { email } of staff) {
        database.run`INSERT INTO organization_staff (organizationId, email) VALUES (${id}, ${email})`;
      }
      return id;
    },
    mailsTo,
    /** The link in the newest mail to an address. */
    linkMailedTo(email: string): URL {
      const link = mailsTo(email)
        .at(-1)
        ?.match(/^http\S+$/m)?.[0];
      return new URL(link ?? assert.fail(`No link was mailed to ${email}.`));
    },
    close: () => database.close(),
  };
}
