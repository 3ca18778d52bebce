import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { type Account, ACCOUNT_ROLES } from '#shared/account-record';
import type { Database } from '../database/database.ts';
import { LOCAL_LOGIN, newOwner } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import { checkRight, type Caller, type Client, type Membership } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { accountSubject, audit } from './audit.ts';
import { isDisposableAddress } from './disposable-address.ts';

export type NewAccount = Pick<Account, 'login' | 'email' | 'firstName' | 'lastName' | 'newsletter'>;

/** What is undefined stays as it is. A plan of null is taken away. */
export type AccountChanges = Partial<Omit<Account, 'id' | 'publicId' | 'login' | 'createdAt' | 'accountPlan'>> & {
  accountPlan?: Account['accountPlan'] | null;
};

const CAPTIONS: { [Member in keyof AccountChanges]?: string } = {
  name: 'Name',
  email: 'Email',
  firstName: 'First Name',
  lastName: 'Last Name',
  institution: 'Institution',
  accountPlan: 'Account Plan',
  newsletter: 'Newsletter',
  enabled: 'Enabled',
  publiclyVisible: 'Publicly visible',
  bio: 'Bio',
  location: 'Location',
  website: 'Website',
};

/** The people who have signed up. */
export class Accounts {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  find(id: number): Account | undefined {
    return this.select(sql`id = ${id}`);
  }

  findByPublicId(publicId: string): Account | undefined {
    return this.select(sql`publicId = ${publicId}`);
  }

  findByLogin(login: string): Account | undefined {
    return this.select(sql`login = ${login}`);
  }

  findByEmail(email: string): Account | undefined {
    return this.select(sql`email = ${email}`);
  }

  get(id: number): Account {
    return found(this.find(id), 'The account');
  }

  /** By id: a page of those whose login or address holds the text, in any letter case. */
  search(text: string, page: number, size: number): { accounts: Account[]; total: number } {
    const wanted = text.toLowerCase();
    const matching = sql`accounts WHERE instr(lower(login), ${wanted}) OR instr(lower(email), ${wanted})`;
    return {
      accounts: this.database
        .documents`SELECT document FROM ${matching} ORDER BY id LIMIT ${size} OFFSET ${page * size}`,
      total: this.database.get<{ total: number }>`SELECT count(*) AS total FROM ${matching}`?.total ?? 0,
    };
  }

  /** The caller's own account. Naming another is for administrators. */
  ownOrAdministered(caller: Caller, accountId = caller.id): Account {
    checkRight(caller, accountId === caller.id ? 'account' : 'administrator');
    return this.get(accountId);
  }

  /** Why no account can be made with these names, if that is so. */
  objectionTo({ login, email }: NewAccount): string | undefined {
    const refused = this.objectionToEmail(email);
    if (refused) return refused.message;
    return login === LOCAL_LOGIN || this.findByLogin(login) ? 'This login is already taken.' : undefined;
  }

  private objectionToEmail(email: string): HttpError | undefined {
    if (this.findByEmail(email)) return new HttpError(409, 'There is already an account with this e-mail address.');
    return isDisposableAddress(email) ? new HttpError(400, 'Disposable temporary emails are not allowed.') : undefined;
  }

  create({ login, email, firstName, lastName, newsletter }: NewAccount, passwordHash: string): Account {
    return this.database.atomically(() => {
      const account: Account = {
        id: newOwner(this.database, 'account'),
        publicId: randomUUID(),
        login,
        email,
        createdAt: new Date().toISOString(),
        name: `${firstName} ${lastName}`.trim() || login,
        firstName,
        lastName,
        institution: '',
        roles: ['ROLE_USER'],
        enabled: true,
        newsletter,
        affiliations: [],
        publiclyVisible: false,
        bio: '',
        location: '',
        website: '',
      };
      this.database.run`
        INSERT INTO accounts (id, publicId, login, email, createdAt, passwordHash, document)
        VALUES (${account.id}, ${account.publicId}, ${login}, ${email}, ${account.createdAt}, ${passwordHash},
          ${JSON.stringify(account)})`;
      return account;
    });
  }

  /**
   * `seen` are the values that the changes replace, as their sender saw them. The pages send whole records, so the audit
   * trail is told only of what differs afterwards.
   */
  change(caller: Caller, id: number, wanted: AccountChanges, seen?: AccountChanges): Account {
    return this.database.atomically(() => {
      const before = this.get(id);
      const changes = seen ? changesSince(before, wanted, seen) : wanted;
      const after = this.update(id, changes);
      const differs = (field: string) => !isDeepStrictEqual(Reflect.get(before, field), Reflect.get(after, field));
      const subject = accountSubject(after);

      const fields = Object.keys(changes).filter((field) => field !== 'roles' && differs(field));
      if (fields.length > 0) {
        // These decide what a person can reach, so their values are kept too.
        const access = {
          ...(differs('email') && { oldEmail: before.email, newEmail: after.email }),
          ...(differs('enabled') && { enabled: after.enabled }),
        };
        audit(this.database, caller, { type: 'PROFILE_UPDATED', subject, metadata: { fields, ...access } });
      }
      if (differs('roles')) {
        const metadata = { oldRoles: before.roles, newRoles: after.roles };
        audit(this.database, caller, { type: 'USER_ROLE_CHANGED', subject, metadata });
      }
      return after;
    });
  }

  /** As `change`, for whoever writes an audit event of their own. Roles are kept once each, in one order. */
  update(id: number, changes: AccountChanges): Account {
    return this.database.atomically(() => {
      const stored = this.get(id);
      const { email = stored.email, roles = stored.roles } = changes;
      const patch = { ...changes, roles: ACCOUNT_ROLES.filter((role) => roles.includes(role)) };
      const refused = this.findByEmail(email)?.id === id ? undefined : this.objectionToEmail(email);
      if (refused) throw refused;
      this.database.run`
        UPDATE accounts SET email = ${email}, document = json_patch(document, ${JSON.stringify(patch)})
        WHERE id = ${id}`;
      // Anybody can sign up with a colleague's address: one that was never confirmed takes no place along.
      if (stored.roles.includes('ROLE_USER_CONFIRMED') && email !== stored.email) this.movePlaces(stored.email, email);
      return this.get(id);
    });
  }

  /** An organisation knows its people by their addresses. The new one may stand there already. */
  private movePlaces(from: string, to: string): void {
    this.database.run`UPDATE organizations SET headEmail = ${to} WHERE headEmail = ${from}`;
    this.database.run`UPDATE OR REPLACE organization_staff SET email = ${to} WHERE email = ${from}`;
    this.database.run`UPDATE OR REPLACE organization_joins SET email = ${to} WHERE email = ${from}`;
  }

  passwordHashOf(id: number | undefined): string | undefined {
    return this.database.get<{ passwordHash: string }>`SELECT passwordHash FROM accounts WHERE id = ${id}`
      ?.passwordHash;
  }

  setPasswordHash(id: number, passwordHash: string): void {
    this.database.run`UPDATE accounts SET passwordHash = ${passwordHash} WHERE id = ${id}`;
  }

  /**
   * The first is the one whose templates and targets they are offered, so nobody else can put one there: what they
   * founded and still head comes first, and any other in the order in which they joined.
   */
  organizationsOf(accountId: number): Membership[] {
    return this.database.all`
      SELECT id, publicId, shortName AS name FROM organizations JOIN memberships ON organizationId = id
      WHERE accountId = ${accountId}
      ORDER BY isHead AND creatorId = accountId AND joinedAt = createdAt DESC, joinedAt, id`;
  }

  /** The account with the rights and memberships that it has at this moment. */
  asCaller({ id, publicId, login, name, roles }: Account, client: Client): Caller {
    const rights: Caller['rights'][number][] = ['account'];
    if (roles.includes('ROLE_USER_CONFIRMED')) rights.push('confirmed');
    if (roles.includes('ROLE_ADMIN')) rights.push('administrator');
    return {
      id,
      publicId,
      login,
      displayName: name.trim() || login,
      rights,
      roles,
      organizations: this.organizationsOf(id),
      client,
    };
  }

  /** A disabled account is nobody. */
  findCaller(id: number, client: Client): Caller | undefined {
    const account = this.find(id);
    return account?.enabled ? this.asCaller(account, client) : undefined;
  }

  private select(condition: Sql): Account | undefined {
    return this.database.documents<Account>`SELECT document FROM accounts WHERE ${condition}`[0];
  }
}

function changesSince(before: Account, wanted: AccountChanges, seen: AccountChanges): AccountChanges {
  const stored: AccountChanges = before;
  const describe = (member: keyof AccountChanges) => nowReads(CAPTIONS[member] ?? member, stored[member]);
  const after = replaced(stored, wanted, seen, describe);
  const names = Object.keys(wanted);
  // What is null is removed.
  return Object.fromEntries(
    Object.entries(after).flatMap(([name, value]) => (names.includes(name) ? [[name, value ?? null]] : [])),
  );
}
