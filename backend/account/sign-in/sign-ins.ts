/*
 * Stores the sign-ins of browsers and turns a cookie's value back into a caller at each request.
 * The table holds only a hash of the value, so `start` is the one moment at which the value itself
 * can be handed out. Rights are not stored but looked up again through `Accounts`, so a change to
 * an account takes effect at the next request.
 */
import type { Database } from '../../database/database.ts';
import type { Caller, Client } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import type { Accounts } from '../accounts.ts';
import { accountSubject, audit } from '../audit.ts';
import { newSecret, secretHash } from '../secrets.ts';

const HOUR_MS = 3_600_000;
const IDLE_LIMIT_MS = 30 * 24 * HOUR_MS;

interface SignIn {
  id: number;
  accountId: number;
  impersonatedId?: number;
  lastUsedAt: number;
}

/** The browsers that are signed in, each known by its cookie's value. */
export class SignIns {
  private readonly database: Database;
  private readonly accounts: Accounts;

  constructor(database: Database, accounts: Accounts) {
    this.database = database;
    this.accounts = accounts;
  }

  /** Returns the cookie's value. */
  start(accountId: number): string {
    const secret = newSecret();
    // Clears out expired rows of all accounts. `findCaller` ignores them anyway, so this only
    // keeps the table small.
    this.database.run`DELETE FROM sign_ins WHERE lastUsedAt < ${Date.now() - IDLE_LIMIT_MS}`;
    this.database.run`
      INSERT INTO sign_ins (secretHash, accountId, lastUsedAt)
      VALUES (${secretHash(secret)}, ${accountId}, ${Date.now()})`;
    return secret;
  }

  findCaller(secret: string, client: Client): Caller | undefined {
    const now = Date.now();
    const signIn = this.database.get<SignIn>`
      SELECT id, accountId, impersonatedId, lastUsedAt FROM sign_ins
      WHERE secretHash = ${secretHash(secret)} AND lastUsedAt >= ${now - IDLE_LIMIT_MS}`;
    if (!signIn) return undefined;

    const caller = this.callerOf(signIn, client);
    // The row is deleted for good: enabling the account again later does not revive the sign-in.
    if (!caller) this.database.run`DELETE FROM sign_ins WHERE id = ${signIn.id}`;
    // Not at every request: a write waits for the disk.
    else if (now - signIn.lastUsedAt > HOUR_MS) {
      // The stored time may be up to an hour behind the last use, so a sign-in can end up to an
      // hour before its thirty idle days are full.
      this.database.run`UPDATE sign_ins SET lastUsedAt = ${now} WHERE id = ${signIn.id}`;
    }
    // During an impersonation `id` is the impersonated account's, but `signInId` is still the
    // administrator's own row, which is what `end` deletes.
    return caller && { ...caller, signInId: signIn.id };
  }

  /** From the next request on, the caller's browser acts as that account. */
  impersonate({ signInId, impersonator }: Caller, accountId: number): void {
    if (!signInId) throw new HttpError(501, 'To impersonate somebody, sign in to the web portal with a password.');
    if (impersonator) throw new HttpError(403, 'You are already impersonating somebody. Stop that first.');
    this.database.run`UPDATE sign_ins SET impersonatedId = ${accountId} WHERE id = ${signInId}`;
  }

  /** Does nothing for a caller without a sign-in, such as a key. */
  end(caller: Caller | undefined): void {
    if (!caller?.signInId) return;
    this.database.atomically(() => {
      this.database.run`DELETE FROM sign_ins WHERE id = ${caller.signInId}`;
      // Ending an impersonation deletes the row as well, so the administrator has to sign in
      // again.
      const type = caller.impersonator ? 'ADMIN_IMPERSONATION_ENDED' : 'USER_LOGOUT';
      audit(this.database, caller, { type, subject: accountSubject(caller) });
    });
  }

  endAll(accountId: number): void {
    // Also ends sign-ins of administrators who are acting as this account. Where `impersonatedId`
    // is NULL, only `accountId` can match.
    this.database.run`DELETE FROM sign_ins WHERE ${accountId} IN (accountId, impersonatedId)`;
  }

  /**
   * The administrator's right is checked at each request, not just when the impersonation begins.
   * Without it the result is undefined, and `findCaller` then deletes the sign-in.
   */
  private callerOf({ accountId, impersonatedId }: SignIn, client: Client): Caller | undefined {
    const person = this.accounts.findCaller(accountId, client);
    if (!impersonatedId) return person;
    if (!person?.rights.includes('administrator')) return undefined;
    const user = this.accounts.findCaller(impersonatedId, client);
    return user && { ...user, displayName: `${person.displayName} as ${user.displayName}`, impersonator: person };
  }
}
